// Where a view lies: its frame, how it follows its superview, coordinates, and what a point hits.

#include "ui/views/view.h"

#include "ui/views/parts/flattener.h"
#include "ui/views/parts/motion.h"

#include <QTransform>

#include <cmath>

namespace ui {

// Sizes are often worked out from what a server sent.
static QRectF sane(QRectF frame)
{
    // NaN never equals itself, so a pose that held one would count as changed at each call of
    // changePose().
    const auto finite = [](double number) { return std::isfinite(number) ? number : 0; };
    return { finite(frame.x()), finite(frame.y()), std::max(0.0, finite(frame.width())),
        std::max(0.0, finite(frame.height())) };
}

QTransform Transform::matrix() const
{
    // Where the two axes of the flat picture point after the turns about X and Y, and how deep they reach.
    const QPointF right(std::cos(turnY), 0);
    // Turning about Y comes first, then about X, which is why the down axis also has a sideways
    // part once both angles are set.
    const QPointF down(std::sin(turnX) * std::sin(turnY), std::cos(turnX));
    const double rightDepth = -std::sin(turnY) * scale * perspective;
    const double downDepth = std::sin(turnX) * std::cos(turnY) * scale * perspective;

    // Each row holds the image of one axis, with its depth in the third column, where it makes
    // distant parts smaller. The depths already include the scale, because the scaling that
    // follows only reaches the flat columns.
    const QTransform tilt(right.x(), right.y(), rightDepth, down.x(), down.y(), downDepth, 0, 0, 1);
    // QTransform applies the call made last first: turn, then scale, then shift. The shift is thus
    // not scaled: with scale 2 and shift 10, x = 1 lands on 12.
    return tilt * QTransform().translate(shift.x(), shift.y()).scale(scale, scale).rotateRadians(turn);
}

View::View(QRectF frame)
    : pose_ { sane(frame) }
{
}

void View::setFrame(QRectF frame)
{
    const Ref<View> keep = this;
    const QSizeF oldSize = size();
    Pose pose = pose_;
    pose.frame = sane(frame);
    changePose(pose);

    // Subviews follow before didResize() is called, so an override sees them in their new places,
    // while layout() comes later.
    if (const QSizeF newSize = size(); newSize != oldSize) {
        requestLayout();
        for (const auto &child : children())
            child->resizeWithSuperview(oldSize, newSize);
        didResize(oldSize);
    }
    announceResize();
}

namespace {

// One direction of a frame in its superview: the margin before it, its length, the margin behind it.
struct Span {
    double before, length, behind;

    // Splits the change among the parts that give, in proportion to their lengths. Take 20, 60 and
    // 20 in a superview that grows from 100 to 150: if all give, they become 30, 90 and 30; if
    // only length and the margin behind do, 20, 97.5 and 32.5.
    Span grown(double change, bool beforeGives, bool lengthGives, bool behindGives) const
    {
        const int givers = beforeGives + lengthGives + behindGives;
        const double total = beforeGives * std::abs(before) + lengthGives * length + behindGives * std::abs(behind);
        const auto share = [&](double part, bool gives) {
            // Margins are negative where a view sticks out, so shares use absolute lengths. If all
            // givers are 0 long, they share equally; without givers, the first case keeps the
            // division from being reached.
            return !gives ? 0 : total > 0 ? change * std::abs(part) / total : change / givers;
        };
        return { before + share(before, beforeGives), length + share(length, lengthGives),
            behind + share(behind, behindGives) };
    }
};

}

void View::resizeWithSuperview(QSizeF oldSize, QSizeF newSize)
{
    if (!resizing_)
        return;
    const QSizeF change = newSize - oldSize;
    const auto gives = [this](Flexible part) { return resizing_.testFlag(part); };
    const Span across = Span { x(), width(), oldSize.width() - frame().right() }.grown(
        change.width(), gives(FlexibleLeft), gives(FlexibleWidth), gives(FlexibleRight));
    const Span down = Span { y(), height(), oldSize.height() - frame().bottom() }.grown(
        change.height(), gives(FlexibleTop), gives(FlexibleHeight), gives(FlexibleBottom));
    // Going through setFrame() passes the change on to this view's own subviews, and raises a
    // length that shrank below 0 to 0.
    setFrame({ across.before, down.before, across.length, down.length });
}

void View::announceResize()
{
    for (const auto &view : subviews())
        view->superviewDidResize();
}

void View::announceScroll()
{
    for (const auto &view : subviews())
        view->superviewDidScroll();
}

void View::setX(double x)
{
    setFrame({ x, y(), width(), height() });
}

void View::setY(double y)
{
    setFrame({ x(), y, width(), height() });
}

void View::setWidth(double width)
{
    setSize({ width, height() });
}

void View::setHeight(double height)
{
    setSize({ width(), height });
}

void View::setSize(QSizeF size)
{
    setFrame({ frame().topLeft(), size });
}

QPointF View::anchorIn(QSizeF size) const
{
    return { anchor_.x() * size.width(), anchor_.y() * size.height() };
}

QPointF View::position() const
{
    return frame().topLeft() + anchorIn(size());
}

void View::setPosition(QPointF position)
{
    setFrame({ position - anchorIn(size()), size() });
}

void View::setAnchor(QPointF anchor)
{
    // Read with the old anchor and set with the new one, so the frame moves instead. A view 100
    // wide at x = 0 has its position at 50; with an anchor of 0 its frame then starts at 50.
    const QPointF place = position();
    anchor_ = anchor;
    setPosition(place);
    requestFrame();
}

void View::setScroll(QPointF offset)
{
    Pose pose = pose_;
    // Only the check for finite numbers matters here; a negative offset stays as it is.
    pose.scroll = sane({ offset, QSizeF() }).topLeft();
    changePose(pose);
}

QTransform View::toSuperview() const
{
    // Moves the anchor to 0, 0, transforms, then moves it to its position. With frame 10, 20, 200
    // x 400, a centred anchor and scroll 0, 100, the point 0, 100 becomes -100, -200 and lands on
    // 10, 20. It reads the model, so during an animation coordinates already belong to the end.
    const QPointF fromAnchor = -pose_.scroll - anchorIn(size());
    return QTransform::fromTranslate(fromAnchor.x(), fromAnchor.y()) * transform().matrix()
        * QTransform::fromTranslate(position().x(), position().y());
}

QTransform View::toWindow() const
{
    return superview_ ? toSuperview() * superview_->toWindow() : toSuperview();
}

QPointF View::convert(QPointF point, const View *to) const
{
    const QPointF inWindow = toWindow().map(point);
    return to ? to->fromWindow(inWindow) : inWindow;
}

QRectF View::convert(QRectF rect, const View *to) const
{
    // One combined matrix, since mapRect() returns the upright box around the result: mapping
    // twice would enlarge a turned rectangle twice.
    return (to ? toWindow() * to->toWindow().inverted() : toWindow()).mapRect(rect);
}

QPointF View::fromWindow(QPointF point) const
{
    return toWindow().inverted().map(point);
}

View *View::hitTest(QPointF point)
{
    const QRectF area = visibleContent();
    // The far edges don't count, unlike in QRectF::contains(), so a point on the seam of two
    // adjoining views belongs to just one.
    const bool isWithin
        = point.x() >= area.left() && point.x() < area.right() && point.y() >= area.top() && point.y() < area.bottom();
    if (isHidden_ || alpha() < 0.01 || !isInteractive_ || !isWithin)
        return nullptr;

    const auto views = subviews();
    // From the topmost down. As the bounds were checked first, parts of subviews that stick out
    // get no touches, even when they are drawn.
    for (auto view = views.rbegin(); view != views.rend(); ++view) {
        bool hasArea = false;
        // A subview scaled to 0 has no inverse, and can't be hit.
        const QTransform inwards = (*view)->toSuperview().inverted(&hasArea);
        if (View *hit = hasArea ? (*view)->hitTest(inwards.map(point)) : nullptr)
            return hit;
    }
    return this;
}

}
