#pragma once

#include "kit/controls/star_views.h"
#include "kit/labels/style_label.h"
#include "ui/scrolling/scroll_view.h"

// A ground, a line or a frame.
class CMSPlainView : public ui::View {
public:
    using View::View;

    void addShadowFrame(); // Just outside its bounds.
};

// One line of runs that sits on the bottom edge.
class CMSStyleLabel : public ui::View {
public:
    CMSStyleLabel(QRectF frame, const QList<VLStyleLabel::Run> &runs, Qt::Alignment alignment);
};

// A long text to read, which scrolls.
class CMSTextView : public ui::ScrollView {
public:
    CMSTextView(QRectF frame, const Ref<ui::Label> &text);
};

// A shop's rating, as five stars in the top left corner.
class CMSStarView : public ui::View {
public:
    static constexpr double NoRating = -1; // Shows nothing.

    explicit CMSStarView(QRectF frame, double starPoint = NoRating);

    void setStarPoint(double rating);

private:
    const Ref<VLStarView> stars_;
};

// A white dashed line from the top left to the bottom right corner.
class CMSSpecialLineView : public ui::View {
public:
    using View::View;

private:
    void paint(QPainter &painter, QSizeF size) override;
};

void drawDashedDiagonal(QPainter &painter, QSizeF size, QColor color);
