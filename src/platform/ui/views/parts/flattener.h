#pragma once

#include "ui/views/parts/item.h"
#include "ui/views/parts/motion.h"

namespace ui {

// What painting remembers of a view. Its kept pictures go with it.
struct PaintState {
    enum Slot { Content, Rounded, Faded, Flat, Turned, After, Mixed, SlotCount };

    PaintState();
    ~PaintState();

    void invalidate();
    quint64 slot(Slot slot);

    const quint64 id;
    quint64 stamp = 0; // Rises with each requestPaint().
    std::optional<Painting> painting;
    uint usedSlots = 0;
};

// Walks a view tree, as it is shown at this moment, into a flat list of fills and pictures.
// A branch that is faded, turned or clipped round becomes one picture, which is kept while it only moves.
class Flattener {
public:
    explicit Flattener(double scale)
        : scale_(scale)
    {
    }

    // The view itself counts as plain: at 0, 0, opaque and not turned.
    QSize pixelSize(const View &view) const;
    Items items(View &view) const;
    QImage picture(View &view) const;

    static void noteEmptyPaint(); // By View::paint(), which is how a class without one shows itself.

private:
    // A view at its place. The corner isn't rounded, so that neighbours round a common edge alike.
    struct Placed {
        View &view;
        const Pose &pose;
        QPointF corner;
        QRect box;
    };

    Placed place(View &view, const Pose &pose, QPointF corner) const;
    QRect around(QRect clip) const;

    void addView(Items &items, QRect clip, View &view, QPointF origin) const;
    void addTurned(Items &items, QRect clip, const Placed &placed) const;
    void addUnfaded(Items &items, QRect clip, const Placed &placed) const;
    void addTransition(Items &items, QRect clip, const Placed &placed, const Motion::Change &change) const;
    void addBox(Items &items, QRect clip, const Placed &placed) const;
    void addInsides(Items &items, QRect clip, const Placed &placed) const;
    void addContent(Items &items, QRect clip, const Placed &placed) const;

    QTransform pixelMatrix(const Transform &transform, QPointF from, QPointF to) const;
    static PaintState &stateOf(View &view);
    static Painting paintingOf(View &view);

    double scale_;
};

}
