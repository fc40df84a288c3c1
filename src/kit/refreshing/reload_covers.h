#pragma once

#include "ui/controls/spinner.h"
#include "ui/views/label.h"

// Lies over a screen's content after its first request has failed. A tap starts the spinner and asks to try again.
class VLRefreshView : public ui::View {
public:
    VLRefreshView(QRectF frame, Action<> retry);

    void reloadListAndImageListViewData() { indicatorview_->start(); }
    void stopIndicatorOnMoreButton() { indicatorview_->stop(); } // Spare.
    bool isWaiting() const { return indicatorview_->isSpinning(); }

private:
    const Ref<ui::Spinner> indicatorview_ = make<ui::Spinner>(QRectF(140, 120, 45, 45));
};

// The same for VLTableViewV2, which says when to wait.
class VLTRefreshCoverView : public ui::View {
public:
    VLTRefreshCoverView(QRectF frame, Action<> tapped);

    ui::Label &placeHolderLabel() { return *placeHolderLabel_; } // Spare.
    ui::Label &waitingLabel() { return *waitingLabel_; } // Beside the spinner. Empty at first.
    void startWaiting();
    void stopWaiting();

private:
    void layout() override;
    void fadeTo(bool waits);

    const Ref<ui::Label> placeHolderLabel_;
    const Ref<ui::Label> waitingLabel_;
    const Ref<ui::Spinner> spinner_ = make<ui::Spinner>();
};
