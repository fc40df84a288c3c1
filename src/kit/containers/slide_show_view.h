#pragma once

#include "ui/controls/spinner.h"
#include "ui/views/label.h"

// Shows one view at a time: the next slides or fades in while the last one dims. Without one it shows that it waits.
class VLSlideShowView : public ui::View {
public:
    enum class SlideType { AtOnce = 0, Fade = 1, FromBottom = 2, FromTop = 3, FromLeft = 4, FromRight = 5 };

    explicit VLSlideShowView(QRectF frame);

    void showSlideView(const Ref<View> &view, SlideType type);
    View *showView() const { return showView_.get(); }
    void clearContent();

    void startWaiting();
    void stopWaiting();

private:
    QPointF startOf(SlideType type) const;
    void fadeWaitingTo(double alpha);

    const Ref<ui::Spinner> spinner_;
    const Ref<ui::Label> waitLabel_;
    const Ref<View> slides_ = make<View>(bounds()); // The current one last.
    Ref<View> showView_;
};
