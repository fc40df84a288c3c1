#include "features/lottery/partner_page.h"

#include "core/support/links.h"
#include "kit/overlays/empty_view.h"
#include "kit/view_parts.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

PartnerPage::PartnerPage(ui::ViewController &screen, const char *key)
    : screen_(screen)
    , key_(key)
{
}

void PartnerPage::show(Weak<ui::WebDelegate> delegate)
{
    ui::View &view = screen_.view();
    view.setBackground(Palette::page);
    fillWith(view, content_);
    content_->add(page_).setFrame(view.bounds().adjusted(0, ui::StatusBar::Height, 0, 0));
    page_->setResizing(ui::FlexibleSize);
    page_->setBackground(Palette::page);
    page_->setFitsWidth(true);
    page_->setDelegate(std::move(delegate));

    view.add(backBtn_).setFrame({ 25, ui::StatusBar::Height + 14, 20, 20 });
    ui::Keys::setRole(*backBtn_, ui::Keys::Role::Cancel).setImage("nav_back");
    backBtn_->on(ui::Tapped, { &screen_, [this] { screen_.leave(); } });

    const Action<const VLModel &> didFail { &screen_, [this] { showFailure(); } };
    loader_.setUp(
        *content_, { .failure = FailureCover::none(), .toast = LoaderOptions::Toast::Never, .didFail = didFail });
    loader_.load();
}

void PartnerPage::requestAddress()
{
    VLEmptyView::closeFromView(*content_);
    service_.getlotteryhtml5(
        loader_.expect<VLModel>({ &screen_, [this](const VLModel &reply) { addressDidLoad(reply); } }));
}

void PartnerPage::addressDidLoad(const VLModel &reply)
{
    const QString address = reply.dictOriginalData[key_].text();
    if (!VLFunction::isWebAddress(address))
        return showFailure();
    page_->setHidden(false);
    page_->load({ address });
}

void PartnerPage::showFailure()
{
    page_->setHidden(true);
    showBackButton(true);
    VLEmptyView::showFromView(*content_, {}, "页面加载失败", { "返回", { &screen_, [this] { screen_.leave(); } } },
        { "刷新", { &screen_, [this] { loader_.load(); } } });
}

void BusyWhileLoading::setBusy(bool isBusy)
{
    if (std::exchange(isBusy_, isBusy) != isBusy)
        ui::StatusBar::setBusy(isBusy);
}
