#pragma once

#include "kit/overlays/effect_view.h"
#include "kit/panels/move_show_view.h"
#include "ui/screens/navigation_controller.h"

struct SlideOptions {
    QRectF limitRect = {}; // In the window; that part is dimmed. Without it, all is blurred.
    bool lockBlank = false; // Neither a tap beside the panel nor a drag closes it.
    bool lockPan = false;
    Action<> completion = {}; // Once it has closed, unless closeSlideLayer() brings another.
    Action<> closedAction = {}; // After that, however it was closed.
};

// Shows one panel at a time that slides in from an edge of the window. While one is there, another is dropped;
// the callbacks of a closed one may open the next.
class VLSlideLayer : public Object, public VLMoveShowDelegate {
public:
    static VLSlideLayer &sharedLayer() { return singleInstance<VLSlideLayer>(); }
    static VLSlideLayer &upperLayer(); // For a picker that a screen in the shared layer's panel opens.
    static VLSlideLayer &frontLayer(); // That one while it has a panel, else the shared one.

    VLSlideLayer();

    // The view's own width, or height, says how far the panel reaches in.
    void callSlideLayerWithView(const Ref<ui::View> &view, SlideEdge edge, const SlideOptions &options = {});
    // The screen gets a navigation controller of its own, with the bar hidden.
    void callSlideLayerWithViewCtrlor(
        const Ref<ui::ViewController> &screen, SlideEdge edge, const SlideOptions &options = {});

    virtual void closeSlideLayer(Action<> completion = {}); // Without a panel, `completion` waits for the next one.

    VLMoveShowView *slipPage() const { return slipPage_.get(); } // Null while there is no panel.
    ui::NavigationController *slipNav() const { return slipNav_.get(); } // Null also for a plain view.
    ui::Responder *visibleSlideLayer() const; // The panel's top screen, or its plain view. Null without a panel.

protected:
    void vlMoveShowViewWillClose(VLMoveShowView &) override;
    void vlMoveShowViewDidClose(VLMoveShowView &) override;
    void vlMoveShowViewChangeShowPercent(VLMoveShowView &, double share) override;

private:
    void dropPanel();

    Ref<VLMoveShowView> slipPage_;
    Ref<ui::NavigationController> slipNav_;
    Ref<VLEffectView> effect_;
    Action<> completion_;
    Action<> closedAction_;
};
