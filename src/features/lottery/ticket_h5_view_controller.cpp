/*
 * Looks up a composed page by its id, takes the title and a web address from its first entry, and
 * shows that address with details of the client added. The loader drives the lookup: requestPage()
 * sends it and dataDidLoad() takes the answer. The web view used here also passes the links of its
 * page on to the router.
 */
#include "features/lottery/ticket_h5_view_controller.h"

#include "core/request/identity.h"
#include "core/support/links.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "shell/tab_bar_controller.h"

namespace {

// Whatever its page opens goes to the router, and is loaded as well.
class TicketWebView : public VLWebView {
public:
    explicit TicketWebView(const QString &pageId)
        : pageId_(pageId)
    {
    }

private:
    bool shouldLoad(ui::WebPage &page, const QString &url, bool tapped) override
    {
        // The page's own address is left out, or showing it would send it to the router too. So
        // are blank loads, and whatever a page loads while it is not in front.
        if (!url.isEmpty() && url != webShowURL() && url != "about:blank" && VLUIUtils::isInFront(page))
            VLUIUtils::actionForLinkURL(url, pageId_, LogPage::FreePage);
        return VLWebView::shouldLoad(page, url, tapped);
    }

    const QString pageId_;
};

}

TicketH5ViewController::TicketH5ViewController(const QString &pageId, const QString &lotteryId)
    : pageId_(pageId)
    , lotteryId_(lotteryId)
    , webView_(make<TicketWebView>(pageId))
{
}

void TicketH5ViewController::viewDidLoad()
{
    view().setBackground(Palette::white);
    fillWith(view(), webView_);
    loader_.load();
}

void TicketH5ViewController::requestPage()
{
    cmsService_.listCmsInfo(pageId_, loader_.expect(this, &TicketH5ViewController::dataDidLoad));
}

void TicketH5ViewController::dataDidLoad(const VLCmsInfo &page)
{
    setTitle(page.dictOriginalData.at("ret.0.page_name").text());
    const QString address = page.dictOriginalData.at("ret.0.content.value.0.h5_url").text();
    // The title has been set by now, so it stays even when the address is refused.
    if (!VLFunction::isWebAddress(address))
        return loader_.reject(page);
    // Taken from the bare address; the parameters added below do not change the host.
    webView_->setHosts({ VLFunction::hostOf(address) });
    webView_->showWebforURL(withParams(address, additionalParams()));
}

Params TicketH5ViewController::additionalParams() const
{
    const QString permanentId = Client::permanentId();
    // A permanent id of one character or none counts as missing, and a null text is passed in its
    // place.
    return { { "lottery_id", unlessEmpty(lotteryId_) }, { "udid", Utilities::vlUniqueIdentifier() },
        { "client_version", Client::version() }, { "union_id", Client::channel() }, { "user_client", Client::kind() },
        { "timestamp", Client::timestamp() }, { "permanent_id", permanentId.size() > 1 ? permanentId : QString() } };
}

void TicketH5ViewController::h5BackAction()
{
    // Steps back through the page's own history first, and leaves the screen only at its start.
    if (webView_->page().canGoBack())
        webView_->webGoBack();
    else
        leave();
}
