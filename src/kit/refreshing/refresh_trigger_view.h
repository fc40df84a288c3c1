#pragma once

#include "kit/refreshing/pull_control.h"
#include "ui/controls/spinner.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

// A plainer pull to refresh: an arrow that turns, a title, and the time of the last update.
class VLRefreshTriggerView : public PullControl {
public:
    VLRefreshTriggerView();

    void setDateText(const QString &text);
    void setDateKey(const QString &key) { dateKey_ = key; } // Spare. Of the user default that is shown after each pull.
    void setFestivalMode(bool isFestive); // White texts.

private:
    void willMoveTo(View *superview) override;
    void showState() override;

    const Ref<ui::Label> titleLabel_ = make<ui::Label>(QRectF(0, 7, 320, 30), "", 14);
    const Ref<ui::Label> dateLabel_ = make<ui::Label>(QRectF(0, 30, 320, 15), "", 12);
    const Ref<ui::ImageView> arrowView_ = make<ui::ImageView>(QRectF(30, 15, 15, 30), "blackArrow");
    const Ref<ui::Spinner> activityView_ = make<ui::Spinner>(QRectF(20, 22, 20, 20));
    QString dateKey_;
};
