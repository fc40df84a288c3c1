#pragma once

#include "ui/controls/button.h"

// A button of a sort bar. It shows the direction marked in its title as a small arrow, red while it is chosen.
class VLArrowButton : public ui::Button {
public:
    using Button::Button;

    void setMarkedTitle(const QString &title); // May hold "⇅", "↓" or "↑".
    void setTitleFont(const ui::Font &font);

private:
    void didResize(QSizeF oldSize) override;
    void placeArrow();
};
