/*
 * Turns a tree of views into a flat list of items in pixels, from back to front. Each view passes
 * from addView() through addUnfaded() and addBox() to addInsides(), which calls addView() again
 * for the views inside. Views that are faded, turned, rounded or in transition gather their parts
 * in a list of their own, which is merged into one picture. Pictures are kept under a slot, which
 * says whose they are, and a look, which says what they show: whatever changes the pixels must
 * change the look.
 */
#include "ui/views/parts/flattener.h"

#include "ui/views/parts/kept_pictures.h"
#include "ui/views/parts/shapes.h"

#include <QPainter>

#include <cmath>
#include <numbers>
#include <typeindex>
#include <unordered_map>

namespace ui {

namespace {

constexpr double Reach = 600; // Points beyond the visible part that a kept picture covers.
constexpr int Tile = 512; // Pixels.
constexpr double Farthest = 1e8; // Pixels; keeps all sums within an int.
constexpr double FlipPerspective = -0.0012;

// Raised by noteEmptyPaint() while paintingOf() tries a class, and lowered before and after each
// trial.
bool didPaintNothing = false;

int pixel(double place)
{
    // Halves go up on both sides of zero: 0.5 gives 1 and -0.5 gives 0. So a shift by whole pixels
    // doesn't change how an edge is rounded.
    return int(std::floor(qBound(-Farthest, place, Farthest) + 0.5));
}

// Grown to whole tiles, counted from a corner above and left of it.
QRect onTiles(QRect rect, QPoint corner)
{
    // The division rounds towards zero, hence the corner above and left. Counted from 0, a span
    // from 700 to 1100 grows to 512 to 1535.
    rect.translate(-corner);
    const QPoint first(rect.left() / Tile * Tile, rect.top() / Tile * Tile);
    const QPoint last((rect.right() / Tile + 1) * Tile - 1, (rect.bottom() / Tile + 1) * Tile - 1);
    return QRect(first, last).translated(corner);
}

QRect boundsOf(const Items &items)
{
    QRect bounds;
    for (const Item &item : items)
        bounds |= item.visible;
    return bounds;
}

void addClipped(Items &items, QRect clip, Item item)
{
    // Only the visible part is cut. The place stays, so the picture doesn't slide along with the
    // edge of the clip.
    item.visible &= clip;
    if (!item.visible.isEmpty())
        items.push_back(std::move(item));
}

// The items as one picture. With a radius, the corners of `box` are cut off.
Item merged(quint64 slot, const Items &items, QRect bounds, QRect box = {}, double radius = 0)
{
    // The empty item that comes back is dropped by addClipped().
    if (bounds.isEmpty())
        return {};
    // Box and signatures count from the corner of the bounds, so a group that moves as a whole
    // keeps its look.
    Key look(bounds.size(), radius > 0 ? box.translated(-bounds.topLeft()) : QRect(), radius);
    for (const Item &item : items)
        look.add(item.signature(bounds.topLeft()));

    const QImage picture = KeptPictures::get(slot, look, bounds.size(), [&](QPainter &painter) {
        painter.translate(-bounds.topLeft());
        paintItems(painter, items, bounds);
        if (radius > 0)
            Shapes::cutCorners(painter, box, radius);
    });
    return { bounds, 0, picture, bounds.topLeft(), look };
}

// Drawn whole into a picture of its own: repainted in part, a turned picture would come out with other pixels.
Item turned(quint64 slot, const Item &flat, const QTransform &matrix, QRect clip)
{
    // No larger than what is in sight, however far the perspective stretches the view, and rounded
    // outwards to whole pixels.
    const QRect bounds = (matrix.mapRect(QRectF(flat.visible)) & QRectF(clip)).toAlignedRect();
    // A view seen exactly edge on has no inverse matrix and leaves nothing to draw.
    if (flat.visible.isEmpty() || bounds.isEmpty() || !matrix.isInvertible())
        return {};
    // Leads from the pixels of the flat picture to its place in the list, and from there to the
    // pixels of the new picture.
    const QTransform m = QTransform::fromTranslate(flat.place.x(), flat.place.y()) * matrix
        * QTransform::fromTranslate(-bounds.x(), -bounds.y());
    const quint64 look = Key(
        flat.look, bounds.size(), m.m11(), m.m12(), m.m13(), m.m21(), m.m22(), m.m23(), m.m31(), m.m32(), m.m33());

    const QImage picture = KeptPictures::get(slot, look, bounds.size(), [&](QPainter &painter) {
        painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        painter.setTransform(m);
        painter.drawImage(0, 0, flat.picture);
    });
    return { bounds, 0, picture, bounds.topLeft(), look };
}

Item shifted(Item item, int distance)
{
    // Both have to move, or another part of the picture would show.
    item.visible.translate(distance, 0);
    item.place.rx() += distance;
    return item;
}

// The side that shows is never seen from behind: at half time the other one takes over, edge on.
Transform flipAt(Transition kind, double progress)
{
    // At a progress of 0.25 the old side is turned by 45 degrees. At 0.5 the angle jumps from 90
    // to -90, and at 0.75 the new side is at -45, on its way to 0.
    const double angle = (progress < 0.5 ? progress : progress - 1) * std::numbers::pi;
    if (kind == Transition::FlipFromBottom)
        return { .turnX = angle, .perspective = FlipPerspective };
    return { .turnY = kind == Transition::FlipFromLeft ? angle : -angle, .perspective = FlipPerspective };
}

}

PaintState::PaintState()
    : id([] {
        // Counted and never given twice, unlike an address: a new view can't come upon the
        // pictures of one that has gone.
        static quint64 last = 0;
        return ++last;
    }())
{
}

PaintState::~PaintState()
{
    // Drops just the slots that slot() has handed out. Pictures under a shared key aren't among
    // them, as other views may show them.
    for (int index = 0; index < SlotCount; ++index) {
        if (usedSlots & 1 << index)
            KeptPictures::drop(slot(Slot(index)));
    }
}

void PaintState::invalidate()
{
    // The stamp gives unshared content a new look. Content with a shared key is painted anew only
    // if painting() now answers with another key.
    ++stamp;
    painting.reset();
}

quint64 PaintState::slot(Slot slot)
{
    usedSlots |= 1 << slot;
    return Key(id, int(slot));
}

PaintState &Flattener::stateOf(View &view)
{
    if (!view.paintState_)
        view.paintState_ = std::make_unique<PaintState>();
    return *view.paintState_;
}

void Flattener::noteEmptyPaint()
{
    didPaintNothing = true;
}

Painting Flattener::paintingOf(View &view)
{
    // Most views are plain boxes and need no picture. Each class is tried once, on a single pixel.
    static auto &classPaints = *new std::unordered_map<std::type_index, bool>;

    std::optional<Painting> &painting = stateOf(view).painting;
    // Holds until invalidate(), so painting() isn't asked in each frame.
    if (painting)
        return *painting;
    Painting answer = view.painting();
    // A blank view proves nothing about its class, so the trial waits for one that has something
    // to paint.
    if (!answer.isBlank && !classPaints.contains(typeid(view))) {
        QImage scrap(1, 1, QImage::Format_ARGB32_Premultiplied);
        QPainter painter(&scrap);
        didPaintNothing = false;
        view.paint(painter, view.size());
        // This verdict is for the whole class and for good: a view that is empty only at times has
        // to say so by isBlank.
        classPaints[typeid(view)] = !std::exchange(didPaintNothing, false);
    }
    // The order matters: for a blank view of an untried class, the lookup would insert false and
    // the class would never be tried.
    answer.isBlank = answer.isBlank || !classPaints[typeid(view)];
    return painting.emplace(answer);
}

QSize Flattener::pixelSize(const View &view) const
{
    return { pixel(view.width() * scale_), pixel(view.height() * scale_) };
}

Items Flattener::items(View &view) const
{
    Items items;
    items.reserve(128);
    const Pose pose = view.shown();
    // The topmost view skips addView(), so its own position, alpha, transform and hiding don't
    // count: picture() shows even a hidden view in full.
    addUnfaded(items, { QPoint(), pixelSize(view) }, place(view, pose, {}));
    return items;
}

QImage Flattener::picture(View &view) const
{
    QImage picture(pixelSize(view), QImage::Format_ARGB32_Premultiplied);
    // A view without an area gives a null image, which can't be painted on. Otherwise the new
    // pixels need no clearing, since paintItems() begins by overwriting them all.
    if (!picture.isNull()) {
        QPainter painter(&picture);
        paintItems(painter, items(view), picture.rect());
    }
    return picture;
}

// Edges lie on whole pixels, and nothing is thinner than one: half-point lines stay crisp at every scale.
Flattener::Placed Flattener::place(View &view, const Pose &pose, QPointF corner) const
{
    const auto span = [this](double start, double points) -> std::pair<int, int> {
        // The length is the distance between rounded edges, so neighbours meet without gap or
        // overlap. At scale 1, two views of 1.5 points side by side from 0 get 2 pixels and 1
        // pixel.
        const int length = pixel(start + points * scale_) - pixel(start);
        // At scale 1, half a point from 10.5 has both edges rounded to 11. Its middle is 10.75, so
        // it gets pixel 10.
        if (points > 0 && length == 0)
            return { pixel(start + points * scale_ / 2 - 0.5), 1 }; // The pixel that its middle lies in.
        return { pixel(start), std::max(0, length) };
    };
    const auto [left, width] = span(corner.x(), pose.frame.width());
    const auto [top, height] = span(corner.y(), pose.frame.height());
    const QRect box(left, top, width, height);
    return { view, pose, corner, box };
}

// Wide enough that a picture cut to it stays the same while it slides in and out of sight.
QRect Flattener::around(QRect clip) const
{
    const int reach = pixel(Reach * scale_);
    return clip.adjusted(-reach, -reach, reach, reach);
}

QTransform Flattener::pixelMatrix(const Transform &transform, QPointF from, QPointF to) const
{
    // In each chain the last call acts first. A pixel is measured from `from`, turned into points,
    // transformed, turned back into pixels and set down at `to`. The transform thus works in
    // points, and perspective looks the same at every scale.
    return QTransform().scale(1 / scale_, 1 / scale_).translate(-from.x(), -from.y()) * transform.matrix()
        * QTransform().translate(to.x(), to.y()).scale(scale_, scale_);
}

void Flattener::addView(Items &items, QRect clip, View &view, QPointF origin) const
{
    if (view.isHidden_)
        return;
    const Pose pose = view.shown();
    const int alpha = qRound(pose.alpha * 255);
    if (alpha == 0)
        return;

    const QPointF corner = origin + pose.frame.topLeft() * scale_;
    const size_t first = items.size();
    if (!pose.transform.onlyShifts()) {
        addTurned(items, clip, place(view, pose, corner));
    } else if (const Placed placed = place(view, pose, corner + pose.transform.shift * scale_); alpha == 255) {
        // Returns here, as an opaque view may add many items and needs no alpha.
        return addUnfaded(items, clip, placed);
    } else {
        // Faded one by one, its parts would shine through each other.
        Items parts;
        // Gathered beyond the clip and cut afterwards, so the merged picture stays the same while
        // the view slides.
        addUnfaded(parts, around(clip), placed);
        // A single part has nothing behind it to shine through, so it is spared the extra picture.
        if (parts.size() == 1)
            addClipped(items, clip, parts.front());
        else if (const QRect bounds = boundsOf(parts); bounds.intersects(clip))
            addClipped(items, clip, merged(stateOf(view).slot(PaintState::Faded), parts, bounds));
    }
    // Both ways that lead here add one item at most, so the last is the whole view. Alphas
    // multiply: a part at 128 in a view at 128 ends at 64.
    if (items.size() > first)
        items.back().alpha = items.back().alpha * alpha / 255;
}

void Flattener::addTurned(Items &items, QRect clip, const Placed &placed) const
{
    // Laid out at the origin, so the flat picture stays the same while the view moves or turns,
    // and only the matrix changes.
    const Placed upright = place(placed.view, placed.pose, {});
    const QPointF anchor = placed.view.anchorIn(placed.pose.frame.size()) * scale_;
    // The anchor is the point that a turn leaves in place.
    const QTransform matrix = pixelMatrix(placed.pose.transform, anchor, placed.corner + anchor);

    Items parts;
    addUnfaded(parts, around(upright.box), upright);
    if (parts.empty())
        return;
    const QRect bounds = boundsOf(parts).adjusted(-1, -1, 1, 1); // The empty rim smooths the edges.
    PaintState &state = stateOf(placed.view);
    const Item flat = merged(state.slot(PaintState::Flat), parts, bounds);
    addClipped(items, clip, turned(state.slot(PaintState::Turned), flat, matrix, clip));
}

void Flattener::addUnfaded(Items &items, QRect clip, const Placed &placed) const
{
    const Motion *motion = Motion::ifAny(placed.view);
    if (const Motion::Change *change = motion ? motion->transition() : nullptr)
        addTransition(items, clip, placed, *change);
    else
        addBox(items, clip, placed);
}

void Flattener::addTransition(Items &items, QRect clip, const Placed &placed, const Motion::Change &change) const
{
    const QRect box = placed.box;
    if (!box.intersects(clip))
        return;
    PaintState &state = stateOf(placed.view);
    Items parts;
    // Clipped to the box and not to what is in sight, to match the picture of the old state, which
    // is laid on the same corner.
    addBox(parts, box, placed);
    Item after = merged(state.slot(PaintState::After), parts, box);
    Item before { { box.topLeft(), change.before.size() }, 0, change.before, box.topLeft(),
        Key(change.before.cacheKey()) };

    const double progress = change.run->progress();
    if (change.kind == Transition::Fade) {
        // Mixed, not laid over each other: what both pictures share must not dim on the way.
        const int alpha = qRound(255 * progress);
        // The alpha belongs to the look, so each step of the fade is mixed anew.
        after.look = Key(before.look, after.look, alpha);
        after.picture
            = KeptPictures::get(state.slot(PaintState::Mixed), after.look, box.size(), [&](QPainter &painter) {
                  painter.drawImage(0, 0, before.picture);
                  // With an opacity this mode weighs old against new, transparency included: at a
                  // progress of 0.25 about a quarter comes from the new picture.
                  painter.setCompositionMode(QPainter::CompositionMode_Source);
                  painter.setOpacity(alpha / 255.0);
                  painter.drawImage(0, 0, after.picture);
              });
        addClipped(items, clip, after);
    } else if (change.kind == Transition::PushFromRight) {
        // Rounded once for both pictures, so they stay edge to edge. With a box of 750 pixels at
        // 0.4, the old one lies at -300 and the new one at 450.
        const int moved = pixel(box.width() * progress);
        addClipped(items, clip & box, shifted(before, -moved));
        addClipped(items, clip & box, shifted(after, box.width() - moved));
    } else {
        const QPointF middle = QRectF(box).center();
        const QTransform matrix = pixelMatrix(flipAt(change.kind, progress), middle, middle);
        addClipped(items, clip, turned(state.slot(PaintState::Mixed), progress < 0.5 ? before : after, matrix, clip));
    }
}

void Flattener::addBox(Items &items, QRect clip, const Placed &placed) const
{
    static const View::Decoration plain;
    const View &view = placed.view;
    const View::Decoration &decoration = view.decoration_ ? *view.decoration_ : plain;
    const QRect box = placed.box;
    const double radius = decoration.radius * scale_;

    if (const Shadow &shadow = decoration.shadow; shadow.opacity > 0) {
        const QRect cast = box.translated((shadow.offset * scale_).toPoint());
        Shapes::addShadow(items, clip, cast, shadow.opacity, shadow.radius * scale_, radius);
    }
    // Tested only after the shadow, which can be in sight when the box isn't.
    if (view.clips_ && !box.intersects(clip))
        return;

    // A view that doesn't clip lets its insides stick out, so they keep the full clip. Rounded
    // ones are gathered further than in sight, since they become a picture that should last while
    // scrolling.
    const QRect inside = !view.clips_ ? clip : radius > 0 ? box & around(clip) : box & clip;
    if (view.clips_ && radius > 0) {
        Items parts;
        // Filled square: merged() cuts the corners of the fill and all insides together.
        Shapes::addFill(parts, inside, box, placed.pose.background);
        addInsides(parts, inside, placed);
        const quint64 slot = stateOf(placed.view).slot(PaintState::Rounded);
        addClipped(items, clip, merged(slot, parts, boundsOf(parts), box, radius));
    } else {
        Shapes::addFill(items, inside, box, placed.pose.background, radius);
        addInsides(items, inside, placed);
    }

    // Comes last, over the insides and uncut by the rounding. Even the thinnest border gets one
    // pixel.
    if (decoration.borderWidth > 0) {
        const int width = std::max(1, pixel(decoration.borderWidth * scale_));
        Shapes::addBorder(items, clip, box, decoration.borderColor, width, radius);
    }
}

void Flattener::addInsides(Items &items, QRect clip, const Placed &placed) const
{
    addContent(items, clip, placed);

    // Scrolled by whole pixels, so that nothing inside changes its rounding.
    const QPointF scroll = placed.pose.scroll * scale_;
    const QPointF origin = placed.corner - QPoint(pixel(scroll.x()), pixel(scroll.y()));
    const auto addAll = [&](const QList<Ref<View>> &views, QPointF from) {
        for (const auto &view : views)
            addView(items, clip, *view, from);
    };
    const auto &decoration = placed.view.decoration_;
    if (decoration)
        addAll(decoration->underSubviews, origin);
    addAll(placed.view.subviews_, origin);
    // These start from the view's own corner and so stay put while the rest scrolls.
    if (decoration)
        addAll(decoration->overBounds, placed.corner);
}

void Flattener::addContent(Items &items, QRect clip, const Placed &placed) const
{
    View &view = placed.view;
    if (placed.box.isEmpty())
        return;
    const Painting painting = paintingOf(view);
    if (painting.isBlank)
        return;
    const int overhang = int(std::ceil(painting.overhang * scale_));
    const QRect whole = placed.box.adjusted(-overhang, -overhang, overhang, overhang);
    if (!whole.intersects(clip))
        return;

    // In tiles, or a long view would be painted anew at each step of scrolling.
    const QRect kept = whole & onTiles(whole & around(clip), whole.topLeft());
    // Counted from the view's own corner, so moving the view alone doesn't change the look;
    // needing other tiles does.
    const QRect part = kept.translated(-placed.box.topLeft());
    const QSizeF size = placed.pose.frame.size();
    PaintState &state = stateOf(view);
    Key look(part, size.width(), size.height(), scale_);
    // The class is added because two classes may come up with the same key. A key of 0 means that
    // nothing is shared, and the view's id and stamp stand in.
    if (painting.sharedKey)
        look.add(quintptr(&typeid(view))).add(painting.sharedKey);
    else
        look.add(state.id).add(state.stamp);

    // A shared picture has its look for a slot, so all views that look alike find the same one.
    const quint64 slot = painting.sharedKey ? quint64(look) : state.slot(PaintState::Content);
    const QImage picture = KeptPictures::get(slot, look, kept.size(), [&](QPainter &painter) {
        painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        // Moved before scaling, since part is in pixels while paint() draws in points.
        painter.translate(-part.topLeft());
        painter.scale(scale_, scale_);
        view.paint(painter, size);
    });
    // Needs no addClipped(): kept holds all of the view that lies in the clip, and that was found
    // not to be empty.
    items.push_back({ kept & clip, 0, picture, kept.topLeft(), look });
}

}
