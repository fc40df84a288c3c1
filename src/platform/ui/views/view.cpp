/*
 * Keeps the tree of views and turns changes into requests for later work. A superview holds its
 * children by Ref, while superview_ is a bare pointer back. Entering or leaving the window takes
 * three passes over the branch: announce before the move, mark without calling anybody, confirm
 * afterwards. What can move goes through changePose(), where Motion hears of it; layout and
 * display are only flagged here, for Settler to carry out.
 */
#include "ui/views/view.h"

#include "ui/entry/focus.h"
#include "ui/views/frame.h"
#include "ui/views/parts/flattener.h"
#include "ui/views/parts/motion.h"
#include "ui/views/parts/settler.h"

namespace ui {

View::~View()
{
    // A child may live on through somebody else's Ref, and its bare pointer would then dangle.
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
    // The callbacks below may drop the last other Ref to this view.
    const Ref<View> keep = this;

    // A change of order under the same superview is no move: neither willMoveTo() nor
    // didGainSubview() is called for it.
    const bool comesFromElsewhere = view->superview_ != this;
    if (comesFromElsewhere) {
        view->willMoveTo(this);
        if (view->isInWindow_ != isInWindow_)
            view->announceWindowChange(isInWindow_);
    }
    // Detaching comes first, so the index counts the list without the view. Bringing the first of
    // three to the front passes index 3; two are left by then, and the clamp makes it 2.
    view->detach();
    subviews_.insert(std::clamp<qsizetype>(index, 0, subviews_.size()), view);
    view->superview_ = this;
    if (comesFromElsewhere)
        didGainSubview(*view);
    if (isInWindow_)
        Settler::flag();
    if (view->isInWindow_ != isInWindow_) {
        view->markInWindow(isInWindow_);
        view->confirmWindowChange();
    }
}

void View::addOrnament(const Ref<View> &view, Ornament place)
{
    // add() does all the work of a move, callbacks included. Afterwards only the list changes: the
    // ornament keeps its superview_ but no longer shows up in subviews().
    add(view);
    subviews_.removeOne(view);
    Decoration &decoration = changeDecoration();
    (place == Ornament::UnderSubviews ? decoration.underSubviews : decoration.overBounds).append(view);
}

void View::removeFromSuperview()
{
    if (!superview_)
        return;
    // detach() takes the view out of the list that may hold its last Ref, and the steps after it
    // still use the view. The old superview is kept for the same reason, as it is called last.
    const Ref<View> keep = this;
    const Ref<View> old = superview_;
    willMoveTo(nullptr);
    if (isInWindow_)
        announceWindowChange(false);
    detach();
    if (isInWindow_) {
        markInWindow(false);
        confirmWindowChange();
    }
    old->didLoseSubview();
}

void View::detach()
{
    View *const old = std::exchange(superview_, nullptr);
    if (!old)
        return;
    old->requestFrame();
    // A view that has a superview but isn't among its subviews must be an ornament, so decoration_
    // exists here. The removal may drop the last Ref to this view, which is why callers hold one
    // of their own.
    if (!old->subviews_.removeOne(this) && !old->decoration_->underSubviews.removeOne(this))
        old->decoration_->overBounds.removeOne(this);
}

void View::announceWindowChange(bool enters)
{
    const auto known = children(); // A view that is added by the call needn't hear it.
    willChangeWindow(enters);
    for (const auto &child : known) {
        // A callback may have moved or removed a child since the list was copied.
        if (child->superview_ == this && child->isInWindow_ != enters)
            child->announceWindowChange(enters);
    }
}

// Calls nobody, so the whole branch is right before anybody hears of it.
void View::markInWindow(bool isInWindow)
{
    isInWindow_ = isInWindow;
    // Motion ends as soon as the view is out of the window.
    if (motion_ && !isInWindow)
        motion_->interrupt();
    for (const auto &child : children())
        child->markInWindow(isInWindow);
}

void View::confirmWindowChange()
{
    const auto known = children();
    // The focus goes before didChangeWindow(), so an override finds it already cleared.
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
        // Removing one view runs callbacks that may already have taken away another from the
        // copied list.
        if (view->superview_ == this)
            view->removeFromSuperview();
    }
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
    // Ornaments aren't searched, so a tag on one of them is never found from here.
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
    // Motion is told while pose_ still holds the old value; after the assignment the start of the
    // movement would be lost.
    Motion::poseWillChange(*this, pose);
    pose_ = pose;
    requestFrame();
}

Pose View::shown() const
{
    return motion_ ? motion_->shown() : pose_;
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
    // An invalid colour means none. The conversion to RGB matters to the comparison in
    // changePose(), since QColor treats the same colour in two colour models as different.
    pose.background = color.isValid() ? color.toRgb() : QColor(Qt::transparent);
    changePose(pose);
}

void View::setTransform(const Transform &transform)
{
    Pose pose = pose_;
    pose.transform = transform;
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
    // Without a valid colour the border gets width 0, whatever width was asked for.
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
    // The focus may lie with something that stands in for a view in here, so both are checked;
    // either may be null.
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
    // A request made while this view is being displayed waits for the start of the next frame and
    // then comes through here again, so display() can't keep one settling going by asking for
    // itself.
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
    // Reached only when a class doesn't override paint(), which tells Flattener that nothing was
    // drawn.
    Flattener::noteEmptyPaint();
}

void View::layoutNow()
{
    Settler::layOut(*this);
}

Image View::snapshot() const
{
    const Ref<View> self = const_cast<View *>(this); // Settling changes nothing that the next frame wouldn't.
    // Pending layout and display are done first, or the picture would show the tree as it was
    // before them.
    Settler::settle(*self);
    return Image(Flattener(Frame::scale()).picture(*self), Frame::scale());
}

}
