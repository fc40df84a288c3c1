#pragma once

#include "ui/views/parts/item.h"

#include <QRegion>

namespace ui {

// The pixels of the window. Nobody tells it what has changed: it compares each list of items with the last one.
class Canvas {
public:
    QRegion show(QSize size, Items items); // Says where it has painted.
    void forget(); // The next call paints everything.
    const QImage &pixels() const { return pixels_; }

private:
    struct Trace {
        quint64 signature;
        QRect visible;
    };

    static std::vector<QRect> damageBetween(const std::vector<Trace> &before, const std::vector<Trace> &now);

    QImage pixels_;
    std::vector<Trace> shown_;
};

}
