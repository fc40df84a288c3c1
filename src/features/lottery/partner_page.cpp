/*
 * Asks the shop for its addresses, takes the one under the given key and loads it in a web page
 * that fills the screen.
 */
#include "features/lottery/partner_page.h"

#include "core/support/links.h"
#include "kit/palette.h"

PartnerPage::PartnerPage(ui::ViewController &screen, const char *key)
    : screen_(screen)
    , key_(key)
{
}

void PartnerPage::show(Weak<ui::WebDelegate> delegate)
{
    const FailureCover failure = FailureCover::words({ &screen_, [this] { screen_.leave(); } });
    // A retry asks the shop for the address again instead of loading the old one.
    page_->setUp({ .failure = failure, .retry = { &screen_, [this] { loader_.load(); } } });
    page_->setDelegate(std::move(delegate));
    page_->page().setFitsWidth(true);
    page_->page().setBackground(Palette::page);
    page_->fill(screen_);

    // The loader shows no cover or toast of its own: a failed request ends in the page's cover, as
    // does a reply without a web address below.
    loader_.setUp(page_->covers(),
        { .failure = FailureCover::none(),
            .toast = LoaderOptions::Toast::Never,
            .didFail = { page_.get(), &PageFrame::showFailure } });
    loader_.load();
}

void PartnerPage::requestAddress()
{
    service_.getlotteryhtml5(
        loader_.expect<VLModel>({ &screen_, [this](const VLModel &reply) { addressDidLoad(reply); } }));
}

void PartnerPage::addressDidLoad(const VLModel &reply)
{
    const QString address = reply.dictOriginalData[key_].text();
    if (!VLFunction::isWebAddress(address))
        return page_->showFailure(reply);
    page_->setHosts({ VLFunction::hostOf(address) });
    page_->load({ address });
}
