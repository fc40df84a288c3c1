/*
 * Turns the HTML components of a CMS page into one document in a web view. The page either comes
 * from outside through the updateHtmlContent methods, or update() makes the loader fetch it and
 * dataDidLoad passes it on. Navigation in the web view then comes to shouldLoad, which keeps web
 * addresses there and hands other links to the router.
 */
#include "features/home/pages/cms_html_view_controller.h"

#include "base/user_defaults.h"
#include "features/home/pages/page_data.h"
#include "kit/palette.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "shell/tab_bar_controller.h"

static bool isPublished(const Compo &component)
{
    return integerOf(component.status) == 1;
}

static QString joinedHtml(const VLCmsInfo &page)
{
    QString html;
    for (const auto &component : page.componentsOf<HtmlCompo>()) {
        if (isPublished(*component))
            html += component->html;
    }
    return html;
}

CMSHtmlViewController::CMSHtmlViewController(const QString &pageID)
    : pageID_(pageID)
{
    webView_->setDelegate(this);
}

void CMSHtmlViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), webView_);
}

void CMSHtmlViewController::update()
{
    loader_.setUp(view(), {});
    loader_.load();
}

void CMSHtmlViewController::requestPage()
{
    cmsService_.listCmsInfo(pageID_, loader_.expect(this, &CMSHtmlViewController::dataDidLoad));
}

void CMSHtmlViewController::dataDidLoad(const VLCmsInfo &page)
{
    // The title is that of the first component of whatever kind, published or not, while the HTML
    // comes from the published ones alone.
    updateHtmlContentWithHtml(joinedHtml(page), elementAt(page.compoAry, 0)->page_name);
}

void CMSHtmlViewController::updateHtmlContentWithHtml(const QString &html, const QString &title)
{
    setTitle(title);
    webView_->loadHtml(html);
}

void CMSHtmlViewController::updateHtmlContent(const VLCmsInfo &page)
{
    navigationItem().setRight({ makeShareButton(page.dictOriginalData, 40) });
    webView_->loadHtml(joinedHtml(page));
}

void CMSHtmlViewController::updateHtmlContentWithComponent65(const VLCmsInfo &page)
{
    QString html;
    for (const auto &component : page.componentsOf<Component65info>()) {
        if (isPublished(*component))
            html += elementAt(component->values, 0)->html;
    }
    webView_->loadHtml(html);
}

bool CMSHtmlViewController::shouldLoad(ui::WebPage &page, const QString &url, bool)
{
    // The prefix covers https as well.
    if (url == "about:blank" || url.startsWith("http"))
        return true;
    // Refusing without an action drops the link, so a page that is covered can't open a screen.
    if (!VLUIUtils::isInFront(page))
        return false;
    // The log page comes from a stored setting, not from this screen; whatever isn't the club
    // counts as the free page.
    const bool isOfClub = UserDefaults::value("CMSBaseViewPageId").integer() == int(LogPage::ClubPage);
    VLUIUtils::actionForLinkURL(url, pageID_, isOfClub ? LogPage::ClubPage : LogPage::FreePage);
    return false;
}
