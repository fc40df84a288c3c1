#pragma once

#include "kit/palette.h"
#include "ui/screens/view_controller.h"

// Stands in for a screen that a test isn't about.
inline Ref<ui::ViewController> blankScreen(const QString &title)
{
    class Blank : public ui::ViewController {
        void viewDidLoad() override { view().setBackground(Palette::page); }
    };
    const auto screen = make<Blank>();
    screen->setTitle(title);
    return screen;
}
