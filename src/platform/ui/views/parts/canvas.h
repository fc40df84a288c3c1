#pragma once

#include "ui/views/frame.h"
#include "ui/views/parts/item.h"

namespace ui {

// What the window shows. Nobody tells it what has changed: it compares each list of items with the last one. It has no
// pixels of its own, since copying them to the window would cost half as much again as painting them.
class Canvas {
public:
    void letGo(); // Of its pictures, so that the next list can draw into their memory. show() must follow.
    Frame::Change show(QSize size, Items items);
    void forget(); // The next change is of everything.

    QSize size() const { return size_; }
    void paint(QPainter &painter, const QRegion &region) const;

private:
    QSize size_;
    Items items_;
    bool isShown_ = false;
};

}
