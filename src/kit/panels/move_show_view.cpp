/*
 * Slides a canvas with some content in from one edge of its frame and out again, over a dimming
 * layer. callInWindow() puts it in the window and slides it in; close() slides it out, and
 * didClose() then takes it apart. A tap beside the canvas or a drag to the right can lead to
 * close() too. `isOpen_` guards these paths, and the delegate hears of each stage and of the share
 * shown.
 */
#include "kit/panels/move_show_view.h"

#include "base/notices.h"
#include "kit/palette.h"
#include "ui/touch/gesture.h"
#include "ui/touch/keys.h"
#include "ui/views/animation.h"
#include "ui/views/window.h"

static constexpr double FullDimming = 0.5;

VLMoveShowView::VLMoveShowView(QRectF frame, SlideEdge edge, const Ref<ui::View> &content)
    : Overlay(frame)
    , edge_(edge)
{
    // The hidden canvas lies just outside the frame, which may be only a part of the window;
    // clipping keeps it out of sight there.
    setClips(true);
    add(dimming_).setBackground(Palette::black);
    dimming_->setAlpha(0);
    add(canvas_).setBackground(Palette::white);
    setContentView(content);
    ui::Keys::setRole(*this, ui::Keys::Role::Cancel); // For a panel without the dimming.
    ui::Keys::setRole(*dimming_, ui::Keys::Role::Cancel);
    // didPan() measures movement to the right only, so no other edge gets the gesture.
    if (edge == SlideEdge::Right) {
        canvas_->setShadow({ .offset = {}, .opacity = 0.15, .radius = 4 });
        ui::addPan(*this, { this, &VLMoveShowView::didPan });
    }
}

void VLMoveShowView::setContentView(const Ref<ui::View> &content)
{
    if (content == content_)
        return;
    if (content_)
        content_->removeFromSuperview();
    content_ = content;
    // Read before the content is stretched to the canvas below; afterwards its own size would be
    // lost.
    contentSize_ = content->size();
    canvas_->setFrame(isOpen_ ? shownRect() : hiddenRect());
    content->setFrame(canvas_->bounds());
    canvas_->add(content);
}

QRectF VLMoveShowView::shownRect() const
{
    const bool isAtSide = edge_ == SlideEdge::Left || edge_ == SlideEdge::Right;
    // Content 270 wide in a panel of 320 by 548 gives a rect of 270 by 548. At the right edge it
    // then moves to x = 50.
    QRectF rect(0, 0, isAtSide ? contentSize_.width() : width(), isAtSide ? height() : contentSize_.height());
    if (edge_ == SlideEdge::Bottom || edge_ == SlideEdge::Right)
        rect.moveBottomRight(bounds().bottomRight());
    return rect;
}

QRectF VLMoveShowView::hiddenRect() const
{
    const QRectF shown = shownRect();
    // Moves the canvas by its whole width or height: from x = 50 with a width of 270 to x = 320,
    // just past the right edge.
    const double outwards = edge_ == SlideEdge::Top || edge_ == SlideEdge::Left ? -1 : 1;
    if (edge_ == SlideEdge::Left || edge_ == SlideEdge::Right)
        return shown.translated(outwards * shown.width(), 0);
    return shown.translated(0, outwards * shown.height());
}

void VLMoveShowView::callInWindow()
{
    // The callbacks below may close the panel and let go of it, so it holds on to itself until the
    // end.
    const Ref<VLMoveShowView> keep = this;
    isOpen_ = true;
    ui::window().cover(keep, { this, &VLMoveShowView::close });
    delegate_->vlMoveShowViewWillShow(*this);
    if (isOpen_) // A screen in the panel may have closed it as it appeared.
        slideIn();
}

void VLMoveShowView::slideIn()
{
    const auto move = [this] {
        canvas_->setFrame(shownRect());
        handleShowPercent(1);
    };
    const auto arrive = [this](bool isFinished) {
        // A panel closed while still sliding in must not be reported as shown.
        if (isFinished && isOpen_)
            delegate_->vlMoveShowViewDidShow(*this);
    };
    ui::animate(FadeSeconds, move, { .done = { this, arrive } });
}

void VLMoveShowView::close()
{
    // Only the first call gets past here, so the delegate hears of one closing once.
    if (!std::exchange(isOpen_, false))
        return;
    const Ref<VLMoveShowView> keep = this;
    canvas_->setInteractive(false); // A second tap on "确定" must not act again.
    delegate_->vlMoveShowViewWillClose(*this);
    const auto move = [this] {
        canvas_->setFrame(hiddenRect());
        dimming_->setAlpha(0);
    };
    ui::animate(FadeSeconds, move, { .done = { this, &VLMoveShowView::didClose } });
}

void VLMoveShowView::didClose()
{
    // Frees the content for another parent. The delegate comes last, since VLSlideLayer drops the
    // panel there and may open the next.
    canvas_->removeSubviews();
    removeFromSuperview();
    delegate_->vlMoveShowViewDidClose(*this);
}

void VLMoveShowView::didTap(QPointF point)
{
    // Measured against the final place of the canvas, so a tap there doesn't close it while it is
    // still sliding in.
    if (!isOpen_ || lockBlank_ || shownRect().contains(point))
        return;
    const Ref<VLMoveShowView> keep = this;
    notify(MoveShowViewDidClose);
    close();
}

void VLMoveShowView::didPan(ui::PanGesture &pan)
{
    if (!isOpen_ || lockBlank_ || !panEnabled_)
        return;
    if (pan.isActive()) {
        // A drag to the left counts as 0. A drag of 90 on a canvas 270 wide leaves a share of 2/3;
        // from the full width on it is 0, which also avoids dividing by a width of zero.
        const double distance = std::max(pan.translation().x(), 0.0);
        canvas_->setX(shownRect().x() + distance);
        handleShowPercent(distance < canvas_->width() ? 1 - distance / canvas_->width() : 0);
    } else if (pan.state() == ui::Gesture::Ended && closesAtSpeed(pan.velocity().x())) {
        close();
    } else {
        // A cancelled drag ends up here as well, whatever its speed.
        slideIn();
    }
}

bool VLMoveShowView::closesAtSpeed(double speed) const
{
    constexpr double Flick = 1000; // Points a second, to the right.
    constexpr double TurningBack = -100;
    constexpr double FarEnough = 50;
    // Speed 1200 closes at any distance. Speed 0 closes at 60 points out but not at 40, and speed
    // -200 never does, as the finger is heading back.
    return speed > Flick || (speed >= TurningBack && canvas_->x() > shownRect().x() + FarEnough);
}

void VLMoveShowView::handleShowPercent(double share)
{
    dimming_->setAlpha(FullDimming * share);
    delegate_->vlMoveShowViewChangeShowPercent(*this, share);
}
