#pragma once

#include "ui/views/view.h"

// Below a board of tiles: a spinner, the same with words, or words between two lines that say that all has come.
class TilesFooter : public ui::View {
public:
    enum Style { Plain, Loading, End };
    static constexpr double Height = 40;

    explicit TilesFooter(double width);
    void setStyle(Style style);

private:
    QRectF addWords(const QString &text, double shift); // Gives their frame: so far right of the middle.
    void addSpinner(QRectF frame);
};
