#pragma once

#include "ui/views/image_view.h"

// A toast in the form of a pale bar below the status bar, as wide as the window. Its owner shows and removes it.
class VLToastBar : public ui::View {
public:
    enum class Type { Text = 0, Waiting = 1, Warning = 2, Success = 3, Failure = 4 };

    static ui::Image toastImageForType(Type type); // For the last three. They are white.

    VLToastBar(Type type, const QString &text);

    ui::ImageView *imageView() const { return imageView_.get(); } // Spare. Of the last three types. Blank at first.

private:
    Ref<ui::ImageView> imageView_;
};
