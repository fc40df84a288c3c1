/*
 * Keeps at most one sliding panel per layer, along with its blur, its navigation controller and
 * the callbacks for its end. Opening stores these and starts a VLMoveShowView with this object as
 * delegate. The panel then reports its progress, which drives the blur, and its end, which clears
 * the fields and runs the callbacks. Closing therefore finishes only after the slide, and until
 * then a new panel is refused.
 */
#include "kit/panels/slide_layer.h"

#include "base/program.h"
#include "ui/entry/focus.h"
#include "ui/views/window.h"

VLSlideLayer &VLSlideLayer::upperLayer()
{
    // singleInstance() goes by type, so a type of its own gives a second layer beside the shared
    // one.
    struct UpperLayer : VLSlideLayer {};
    return singleInstance<UpperLayer>();
}

VLSlideLayer &VLSlideLayer::frontLayer()
{
    return upperLayer().slipPage() ? upperLayer() : sharedLayer();
}

VLSlideLayer::VLSlideLayer()
{
    Program::atFinish(Program::Stage::Screens, Action<>(this, &VLSlideLayer::dropPanel));
}

void VLSlideLayer::callSlideLayerWithView(const Ref<ui::View> &view, SlideEdge edge, const SlideOptions &options)
{
    // Also true while a panel is sliding out, as `slipPage_` is cleared only at the end. The
    // options of a refused call are dropped with their callbacks.
    if (!view || slipPage_)
        return;
    ui::Focus::clear(); // The keyboard of a field behind the panel would lie over it.
    // Overwritten only if given, so a completion left by closeSlideLayer() while no panel was
    // there stays. `closedAction_` is always replaced.
    if (options.completion)
        completion_ = options.completion;
    closedAction_ = options.closedAction;

    const bool isLimited = !options.limitRect.isNull();
    if (!isLimited)
        effect_ = VLEffectView::showEffect();
    const QRectF belowStatusBar = ui::window().bounds().adjusted(0, ui::StatusBar::Height, 0, 0);
    slipPage_ = make<VLMoveShowView>(isLimited ? options.limitRect : belowStatusBar, edge, view);
    slipPage_->setLockBlank(options.lockBlank);
    slipPage_->setPanEnabled(!options.lockPan);
    slipPage_->setUseBackGround(isLimited);
    // Both the field and the delegate must be set before callInWindow(): the content may close the
    // panel while it appears.
    slipPage_->setDelegate(this);
    slipPage_->callInWindow();
}

void VLSlideLayer::callSlideLayerWithViewCtrlor(
    const Ref<ui::ViewController> &screen, SlideEdge edge, const SlideOptions &options)
{
    // Checked here too, because the next lines would otherwise replace the navigation controller
    // of the open panel.
    if (!screen || slipPage_)
        return;
    const QRectF frame = screen->view().frame();
    slipNav_ = make<ui::NavigationController>();
    slipNav_->setBarHidden(true);
    slipNav_->view().setFrame(frame);
    slipNav_->push(screen, ui::Animated::No);
    callSlideLayerWithView(&slipNav_->view(), edge, options);
}

void VLSlideLayer::closeSlideLayer(Action<> completion)
{
    // Replaces the waiting completion even during the slide out, when the close() below does
    // nothing more.
    if (completion)
        completion_ = std::move(completion);
    if (slipPage_)
        slipPage_->close();
}

ui::Responder *VLSlideLayer::visibleSlideLayer() const
{
    // Asked first, since for a screen the panel's content is only the navigation controller's
    // view.
    if (slipNav_)
        return slipNav_->top();
    return slipPage_ ? &slipPage_->contentView() : nullptr;
}

void VLSlideLayer::vlMoveShowViewWillClose(VLMoveShowView &)
{
    if (effect_)
        effect_->closeEffect();
}

// Both callbacks are taken out before either runs: a panel that the first one opens brings its own.
void VLSlideLayer::vlMoveShowViewDidClose(VLMoveShowView &panel)
{
    const Action<> completion = std::exchange(completion_, {});
    const Action<> closedAction = std::exchange(closedAction_, {});
    const Ref<Object> keepPanel = &panel; // They may belong to what it has shown.
    const Ref<Object> keepScreens = slipNav_;
    // Cleared before the callbacks run; with `slipPage_` still set, a panel they open would be
    // refused.
    dropPanel();
    completion();
    closedAction();
}

void VLSlideLayer::vlMoveShowViewChangeShowPercent(VLMoveShowView &, double share)
{
    if (effect_)
        effect_->fixEffectByPercent(share);
}

void VLSlideLayer::dropPanel()
{
    // Each field is emptied before its view goes. No callback runs here, unlike when a panel
    // closes.
    if (const auto effect = std::exchange(effect_, nullptr))
        effect->removeFromSuperview();
    if (const auto panel = std::exchange(slipPage_, nullptr))
        panel->removeFromSuperview();
    slipNav_ = nullptr;
}
