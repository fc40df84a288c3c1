#include "kit/refreshing/reload_covers.h"

#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "ui/controls/control.h"
#include "ui/views/animation.h"

static constexpr double CoverFadeSeconds = 0.2;
static constexpr double SpinnerGap = 10;

static void onTapAnywhere(ui::View &cover, Action<ui::Control &> tapped)
{
    auto &button = cover.add(make<ui::Control>(cover.bounds()));
    button.setResizing(ui::FlexibleSize);
    button.on(ui::Tapped, std::move(tapped));
}

VLRefreshView::VLRefreshView(QRectF frame, Action<> retry)
    : View(frame)
{
    add(indicatorview_);
    auto &label = add(make<ui::Label>(QRectF(0, 150, 320, 60), "抱歉,载入失败\n请点击屏幕刷新", 14, Palette::mid));
    label.setAlignment(Qt::AlignCenter);
    label.setLines(2);
    VLToast::keepClearOf(label);
    const auto tryAgain = [this, retry] {
        reloadListAndImageListViewData();
        retry();
    };
    onTapAnywhere(*this, { this, tryAgain });
}

VLTRefreshCoverView::VLTRefreshCoverView(QRectF frame, Action<> tapped)
    : View(frame)
    , placeHolderLabel_(make<ui::Label>(bounds(), "抱歉，数据载入失败\n请点击屏幕刷新", 12, Palette::systemGrey))
    , waitingLabel_(make<ui::Label>(QRectF(), "", 12, Palette::systemGrey))
{
    setBackground(Palette::pale);
    onTapAnywhere(*this, { this, [tapped] { tapped(); } });
    add(placeHolderLabel_).setAlignment(Qt::AlignCenter);
    placeHolderLabel_->setLines(0);
    VLToast::keepClearOf(*placeHolderLabel_);
    add(waitingLabel_).setAlpha(0);
    add(spinner_).setAlpha(0);
}

void VLTRefreshCoverView::startWaiting()
{
    layout();
    fadeTo(true);
    spinner_->start();
}

void VLTRefreshCoverView::stopWaiting()
{
    spinner_->stop();
    fadeTo(false);
}

void VLTRefreshCoverView::layout()
{
    placeHolderLabel_->setFrame(bounds());
    const QSizeF text = graphics::textSize(waitingLabel_->text(), waitingLabel_->font());
    const double textShare = text.isEmpty() ? 0 : SpinnerGap + text.width();
    spinner_->setPosition({ (width() - textShare) / 2, height() / 2 });
    waitingLabel_->setFrame({ QPointF(spinner_->frame().right() + SpinnerGap, (height() - text.height()) / 2), text });
}

void VLTRefreshCoverView::fadeTo(bool waits)
{
    ui::animate(CoverFadeSeconds, [&] {
        spinner_->setAlpha(waits);
        waitingLabel_->setAlpha(waits);
        placeHolderLabel_->setAlpha(!waits);
    });
}
