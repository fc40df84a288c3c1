#pragma once

#include "ui/screens/view_controller.h"

// A screen of the gallery that shows widgets in their states. Defining one at file level is all it takes:
//
//     const GalleryPage stars("controls/stars", [](ui::ViewController &screen) { screen.view().add(…); });
struct GalleryPage {
    using Fill = void (*)(ui::ViewController &screen); // Runs once the screen has appeared, 320 points wide.

    GalleryPage(const char *name, Fill fill);

    static QList<const GalleryPage *> all(const QString &prefix = {}); // Those whose names begin so, by name.
    Ref<ui::ViewController> makeScreen() const;

    const QString name;
    const Fill fill;
};

// Puts a view below what the page holds so far, under a small caption. The view keeps its x and its size.
void addSample(ui::ViewController &screen, const QString &caption, const Ref<ui::View> &view);

int saveSheet(const QString &file, const QString &prefix); // The pages side by side. Gives the exit status.
