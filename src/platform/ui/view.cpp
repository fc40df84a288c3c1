#include "ui/view.h"

#include "ui/focus.h"
#include "ui/frame.h"
#include "ui/painting/flattener.h"
#include "ui/painting/motion.h"
#include "ui/painting/settler.h"

#include <QTransform>

#include <cmath>

namespace ui {

// Sizes are often worked out from what a server sent.
static QRectF sane(QRectF frame)
{
    const auto finite = [](double number) { return std::isfinite(number) ? number : 0; };
    return { finite(frame.x()), finite(frame.y()), std::max(0.0, finite(frame.width())),
        std::max(0.0, finite(frame.height())) };
}

QTransform Transform::matrix() const
{
    // Where the two axes of the flat picture point after the turns about X and Y, and how deep they reach.
    const QPointF right(std::cos(turnY), 0);
    const QPointF down(std::sin(turnX) * std::sin(turnY), std::cos(turnX));
    const double rightDepth = -std::sin(turnY) * scale * perspective;
    const double downDepth = std::sin(turnX) * std::cos(turnY) * scale * perspective;

    const QTransform tilt(right.x(), right.y(), rightDepth, down.x(), down.y(), downDepth, 0, 0, 1);
    return tilt * QTransform().translate(shift.x(), shift.y()).scale(scale, scale).rotateRadians(turn);
}

View::View(QRectF frame)
    : pose_ { sane(frame) }
{
}

View::~View()
{
    for (const auto &child : children())
        child->superview_ = nullptr;
}

QList<Ref<View>> View::children() const
{
    if (!decoration_ || (decoration_->underSubviews.isEmpty() && decoration_->overBounds.isEmpty()))
        return subviews_;
    return decoration_->underSubviews + subviews_ + decoration_->overBounds;
}

void View::insert(const Ref<View> &viewOfCaller, int index)
{
    const Ref<View> view = viewOfCaller; // The caller's may lie in a list that changes here.
    if (!view)
        return;
    Q_ASSERT_X(!isInside(*view), "View::insert", "a view can't hold itself");
    const Ref<View> keep = this;

    if (view->superview_ != this) {
        view->willMoveTo(this);
        if (view->isInWindow_ != isInWindow_)
            view->announceWindowChange(isInWindow_);
    }
    view->detach();
    subviews_.insert(std::clamp<qsizetype>(index, 0, subviews_.size()), view);
    view->superview_ = this;
    if (isInWindow_)
        Settler::flag();
    if (view->isInWindow_ != isInWindow_) {
        view->markInWindow(isInWindow_);
        view->confirmWindowChange();
    }
}

void View::addOrnament(const Ref<View> &view, Ornament place)
{
    add(view);
    subviews_.removeOne(view);
    Decoration &decoration = changeDecoration();
    (place == Ornament::UnderSubviews ? decoration.underSubviews : decoration.overBounds).append(view);
}

void View::removeFromSuperview()
{
    if (!superview_)
        return;
    const Ref<View> keep = this;
    willMoveTo(nullptr);
    if (isInWindow_)
        announceWindowChange(false);
    detach();
    if (isInWindow_) {
        markInWindow(false);
        confirmWindowChange();
    }
}

void View::detach()
{
    View *const old = std::exchange(superview_, nullptr);
    if (!old)
        return;
    old->requestFrame();
    if (!old->subviews_.removeOne(this) && !old->decoration_->underSubviews.removeOne(this))
        old->decoration_->overBounds.removeOne(this);
}

void View::announceWindowChange(bool enters)
{
    const auto known = children(); // A view that is added by the call needn't hear it.
    willChangeWindow(enters);
    for (const auto &child : known) {
        if (child->superview_ == this && child->isInWindow_ != enters)
            child->announceWindowChange(enters);
    }
}

// Calls nobody, so the whole branch is right before anybody hears of it.
void View::markInWindow(bool isInWindow)
{
    isInWindow_ = isInWindow;
    if (motion_ && !isInWindow)
        motion_->interrupt();
    for (const auto &child : children())
        child->markInWindow(isInWindow);
}

void View::confirmWindowChange()
{
    const auto known = children();
    if (!isInWindow_ && Focus::view() == this)
        Focus::clear();
    didChangeWindow();
    for (const auto &child : known) {
        if (child->superview_ == this)
            child->confirmWindowChange();
    }
}

void View::removeSubviews()
{
    const Ref<View> keep = this;
    for (const auto &view : subviews()) {
        if (view->superview_ == this)
            view->removeFromSuperview();
    }
}

void View::swapSubviews(int one, int other)
{
    if (std::min(one, other) < 0 || std::max(one, other) >= subviews_.size())
        return;
    subviews_.swapItemsAt(one, other);
    requestFrame();
}

void View::bringToFront()
{
    if (superview_)
        superview_->add(Ref<View>(this));
}

bool View::isInside(const View &view) const
{
    return this == &view || (superview_ && superview_->isInside(view));
}

bool View::isShowing() const
{
    return isInWindow_ && !isHidden_ && (!superview_ || superview_->isShowing());
}

View *View::find(int tag)
{
    if (tag_ == tag)
        return this;
    for (const auto &view : std::as_const(subviews_)) {
        if (View *found = view->find(tag))
            return found;
    }
    return nullptr;
}

void View::changePose(const Pose &pose)
{
    if (pose == pose_)
        return;
    Motion::poseWillChange(*this, pose);
    pose_ = pose;
    requestFrame();
}

Pose View::shown() const
{
    return motion_ ? motion_->shown() : pose_;
}

void View::setFrame(QRectF frame)
{
    const Ref<View> keep = this;
    const QSizeF oldSize = size();
    Pose pose = pose_;
    pose.frame = sane(frame);
    changePose(pose);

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

    Span grown(double change, bool beforeGives, bool lengthGives, bool behindGives) const
    {
        const int givers = beforeGives + lengthGives + behindGives;
        const double total = beforeGives * std::abs(before) + lengthGives * length + behindGives * std::abs(behind);
        const auto share = [&](double part, bool gives) {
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
    const QPointF place = position();
    anchor_ = anchor;
    setPosition(place);
    requestFrame();
}

QTransform View::toSuperview() const
{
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
    return (to ? toWindow() * to->toWindow().inverted() : toWindow()).mapRect(rect);
}

QPointF View::fromWindow(QPointF point) const
{
    return toWindow().inverted().map(point);
}

View *View::hitTest(QPointF point)
{
    const QRectF area = visibleContent();
    const bool isWithin
        = point.x() >= area.left() && point.x() < area.right() && point.y() >= area.top() && point.y() < area.bottom();
    if (isHidden_ || alpha() < 0.01 || !isInteractive_ || !isWithin)
        return nullptr;

    const auto views = subviews();
    for (auto view = views.rbegin(); view != views.rend(); ++view) {
        bool hasArea = false;
        const QTransform inwards = (*view)->toSuperview().inverted(&hasArea);
        if (View *hit = hasArea ? (*view)->hitTest(inwards.map(point)) : nullptr)
            return hit;
    }
    return this;
}

void View::setAlpha(double alpha)
{
    Pose pose = pose_;
    pose.alpha = qBound(0.0, alpha, 1.0);
    changePose(pose);
}

void View::setBackground(QColor color)
{
    Pose pose = pose_;
    pose.background = color.isValid() ? color.toRgb() : QColor(Qt::transparent);
    changePose(pose);
}

void View::setTransform(const Transform &transform)
{
    Pose pose = pose_;
    pose.transform = transform;
    changePose(pose);
}

void View::setScroll(QPointF offset)
{
    Pose pose = pose_;
    pose.scroll = sane({ offset, QSizeF() }).topLeft();
    changePose(pose);
}

void View::setHidden(bool hidden)
{
    if (std::exchange(isHidden_, hidden) != hidden && isInWindow_)
        Settler::flag();
}

void View::setClips(bool clips)
{
    clips_ = clips;
    requestFrame();
}

View::Decoration &View::changeDecoration()
{
    if (!decoration_)
        decoration_ = std::make_unique<Decoration>();
    requestFrame();
    return *decoration_;
}

void View::setRadius(double radius)
{
    changeDecoration().radius = std::max(0.0, radius);
}

void View::setBorder(double width, QColor color)
{
    Decoration &decoration = changeDecoration();
    decoration.borderWidth = color.isValid() ? std::max(0.0, width) : 0;
    decoration.borderColor = color;
}

void View::setShadow(const Shadow &shadow)
{
    changeDecoration().shadow = shadow;
}

void View::endEditing()
{
    const auto isHere = [this](const View *view) { return view && view->isInside(*this); };
    if (isHere(Focus::view()) || isHere(Focus::target()->standsInFor()))
        Focus::clear();
}

void View::requestFrame() const
{
    if (isInWindow_)
        Frame::request();
}

void View::requestLayout()
{
    needsLayout_ = true;
    if (isInWindow_)
        Settler::flag();
}

void View::requestDisplay()
{
    if (Settler::isDisplaying(*this))
        return Frame::atNextStart({ this, &View::requestDisplay });
    needsDisplay_ = true;
    if (isInWindow_)
        Settler::flag();
}

void View::requestPaint()
{
    if (paintState_)
        paintState_->invalidate();
    requestFrame();
}

void View::paint(QPainter &, QSizeF)
{
    Flattener::noteEmptyPaint();
}

void View::layoutNow()
{
    Settler::layOut(*this);
}

Image View::snapshot() const
{
    const Ref<View> self = const_cast<View *>(this); // Settling changes nothing that the next frame wouldn't.
    Settler::settle(*self);
    return Image(Flattener(Frame::scale()).picture(*self), Frame::scale());
}

}
