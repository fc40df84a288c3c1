#pragma once

#include "ui/views/label.h"

// A label for an old price: it can strike its text through, in the text's colour.
class StrikeThroughLabel : public ui::Label {
public:
    using Label::Label;

    bool strikeThroughEnabled() const { return strikeThroughEnabled_; } // Spare.
    void setStrikeThroughEnabled(bool enabled);

private:
    ui::Painting painting() const override;
    void paint(QPainter &painter, QSizeF size) override;

    bool strikeThroughEnabled_ = false;
};

using VLStrikeLabel = StrikeThroughLabel;

// A caption with lines that fill the room beside its text, in the text's colour.
class VLSpecialLabel : public ui::Label {
public:
    using Label::Label;

    void setLineSize(double thickness); // 0 at first: no lines.

private:
    ui::Painting painting() const override;
    void paint(QPainter &painter, QSizeF size) override;

    double lineSize_ = 0;
};

// Lays a red line over the present text of any label, and gives it. A second call fits the same line anew.
ui::View &striketThrough(ui::Label &label);
