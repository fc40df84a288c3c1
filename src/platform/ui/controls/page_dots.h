#pragma once

#include "ui/controls/control.h"

namespace ui {

// A dot for each page of a pager. A tap moves one page to its side, and says Changed.
class PageDots : public Control {
public:
    explicit PageDots(QRectF frame = {});

    int current() const { return current_; }
    void setCurrent(int page); // Kept among the pages, so set their count first.
    int count() const { return dots_.size(); }
    void setCount(int pages);
    void setHidesForOnePage(bool hides);
    void setColors(QColor other, QColor current); // Pale and full white at first.
    static QSizeF sizeFor(int pages);

    View *hitTest(QPointF point) override;

protected:
    void layout() override;
    void didTap(QPointF point) override;

private:
    bool showsDots() const { return count() > (hidesForOnePage_ ? 1 : 0); }
    void colorDots();

    QList<Ref<View>> dots_; // A view each: many may stick out on both sides, and only those in sight cost anything.
    int current_ = 0;
    QColor otherColor_ { 255, 255, 255, 128 };
    QColor currentColor_ = Qt::white;
    bool hidesForOnePage_ = false;
};

}
