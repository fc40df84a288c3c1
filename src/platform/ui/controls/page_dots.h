#pragma once

#include "ui/controls/control.h"

namespace ui {

// A dot for each page of a pager. A tap moves one page to its side, and says Changed.
class PageDots : public Control {
public:
    explicit PageDots(QRectF frame = {});

    int current() const { return current_; }
    void setCurrent(int page); // Kept among the pages, so set their count first.
    int count() const { return count_; }
    void setCount(int pages);
    void setHidesForOnePage(bool hides);
    void setColors(QColor other, QColor current); // Pale and full white at first.
    static QSizeF sizeFor(int pages);

    View *hitTest(QPointF point) override;

protected:
    Painting painting() const override;
    void didResize(QSizeF oldSize) override;
    void didTap(QPointF point) override;

private:
    void paint(QPainter &painter, QSizeF size) override;
    bool showsDots() const { return count_ > (hidesForOnePage_ ? 1 : 0); }

    int count_ = 0;
    int current_ = 0;
    QColor otherColor_ { 255, 255, 255, 128 };
    QColor currentColor_ = Qt::white;
    bool hidesForOnePage_ = false;
};

}
