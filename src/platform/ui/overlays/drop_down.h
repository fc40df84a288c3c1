#pragma once

#include "ui/controls/button.h"

namespace ui {

// Shows one of a few titles. A tap drops all of them below it, over the host; picking one says Changed.
class DropDown : public Button {
public:
    DropDown(QRectF frame, const QStringList &titles, View &host);

    int chosen() const { return chosen_; } // The first at first.

private:
    void didTap(QPointF) override;
    void choose(int index);
    void close();

    const QStringList titles_;
    const Weak<View> host_;
    Weak<View> backdrop_;
    int chosen_ = 0;
};

}
