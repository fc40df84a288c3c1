/*
 * Shows help pages in a web view. loader_ calls requestPage(), which asks for the page named by
 * pageId_, and the reply's HTML is loaded once its mail domains are filled in. A link with a
 * "page_id" changes pageId_ and refreshes, so it takes the same path as the first page.
 */
#include "features/account/settings/h5_help_view_controller.h"

#include "base/configuration.h"
#include "base/text.h"
#include "core/support/links.h"
#include "device/apps.h"
#include "kit/palette.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"

// The server sends the addresses of customer service without their domain.
static QString withMailDomain(QString html)
{
    // Matches only where the quote follows the dot at once, so an address that already has its
    // domain stays as it is.
    return html.replace("@cs.\"", "@cs." + Configuration::value("service_mail_domain").text() + '"');
}

H5HelpViewController::H5HelpViewController()
{
    setTitle("使用帮助");
    setHidesTabBarWhenViewWillAppear(*this);
}

void H5HelpViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), webView_);
    webView_->setDelegate(this);
    loader_.setUp({ .toast = LoaderOptions::Toast::Always });
    loader_.load();
}

bool H5HelpViewController::shouldLoad(ui::WebPage &, const QString &url, bool)
{
    if (url.startsWith("mailto:"))
        device::open(url);
    // Unescaped first, so that an id in an encoded part of the link is found too.
    if (const QString pageId = VLFunction::getProperty("page_id", unescape(url)); !pageId.isEmpty()) {
        pageId_ = pageId;
        loader_.refresh();
    }
    return true;
}

void H5HelpViewController::requestPage()
{
    cmsService_.listCmsInfo(pageId_, loader_.expect(this, &H5HelpViewController::listCMSDataDidLoad));
}

void H5HelpViewController::listCMSDataDidLoad(const VLCmsInfo &page)
{
    webView_->loadHtml(withMailDomain(page.dictOriginalData.at("ret.0.content.value.html").text()));
}
