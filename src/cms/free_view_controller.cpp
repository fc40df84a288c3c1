/*
 * Hosts a canvas drawn from page data, which either comes with the constructor or is loaded by
 * page id once the view exists. Both ways meet in setCmsData(), which picks the template and
 * refreshes the canvas; the canvas then reports what it built, what was selected and what its web
 * views did. The navigation bar is settled separately: on appearing, after a load, and when the
 * page turns blank or stops being so.
 */
#include "cms/free_view_controller.h"

#include "base/clock.h"
#include "base/text.h"
#include "cms/templates/component.h"
#include "cms/templates/engine.h"
#include "core/support/links.h"
#include "kit/palette.h"
#include "shell/links/router.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"
#include "ui/web/web_page.h"

// Gives an empty string when the element or its attribute is missing, on which offerShare() does
// nothing.
static constexpr auto ShareLinkScript = "document.getElementsByName('vlapp_share')[0]?.getAttribute('content') ?? ''";

FreeViewController::FreeViewController(const QString &cmsID, const Value &cmsData, const Value &forceTemplete)
    : cmsID_(cmsID)
    , forceTemplete_(forceTemplete)
{
    // contentView_ already exists here, as members are initialized before the body.
    setCmsData(cmsData);
}

FreeViewController::FreeViewController(const QString &linkURL)
    : cmsID_(VLFunction::getProperty("page_id", linkURL))
{
}

bool FreeViewController::bShowSystemNavation() const
{
    // Without a page there is no way back but the bar's.
    return !templete_ || isBlank_ || templete_.at("pageInfo.sys_navigation").integer() == 1;
}

void FreeViewController::viewDidLoad()
{
    view().setBackground(Palette::white);
    contentView_->setFrame(view().bounds());
    contentView_->setResizing(ui::FlexibleSize);
    contentView_->setDelegate(this);
    view().add(contentView_);
    if (!cmsData_ && !cmsID_.isEmpty())
        loader_.load();
}

void FreeViewController::loadCMSData()
{
    cmsService_.listCmsInfo(cmsID_, loader_.expect(this, &FreeViewController::cmsDataDidLoad));
}

void FreeViewController::cmsDataDidLoad(const VLCmsInfo &reply)
{
    // An empty dictionary replaces a missing one, because setCmsData() ignores null and the canvas
    // would not be refreshed.
    setCmsData(reply.dictOriginalData ? reply.dictOriginalData : Value::dictionary());
    resetSystemNavigationBar();
}

void FreeViewController::setCmsData(const Value &data)
{
    if (!data)
        return;
    cmsData_ = data;
    templete_ = TempleteEngine::templeteForData(data, forceTemplete_);
    contentView_->refreshBaseView(templete_, cmsData_);
}

void FreeViewController::resetSystemNavigationBar()
{
    // Too early to touch a bar; viewWillAppear() calls again.
    if (!view().isInWindow() && !parent())
        return;
    setBarHidden(!bShowSystemNavation());
    const QString title = CMSComponent { templete_, cmsData_ }.text("pageInfo.sys_nav_title");
    if (bShowSystemNavation() && !title.isEmpty())
        superNavigationItem().setTitle(title);
}

ui::NavigationItem &FreeViewController::superNavigationItem()
{
    ViewController *screen = this;
    // Climbs to the screen directly under the navigation controller: for a page in a container on
    // the stack, that is the container. Without a parent the page itself is taken.
    while (screen->parent() && screen->parent() != navigationController())
        screen = screen->parent();
    return screen->navigationItem();
}

void FreeViewController::offerShare(const QString &escapedLink)
{
    const QString link = unescape(escapedLink);
    if (link.isEmpty())
        return;
    superNavigationItem().setRight(
        { ui::barButton("分享", { this, [this, link] { callBackToManagerLinkURL(link); } }) });
}

void FreeViewController::callBackToManagerLinkURL(const QString &link)
{
    VLUIUtils::actionForLinkURL(link, cmsID_, LogPage::FreePage);
}

void FreeViewController::cmsBaseViewDidBuild(CMSBaseView &canvas)
{
    if (canvas.isBlank())
        loader_.offerRetry();
    // exchange() stores the new state and gives the old one, so the bar is reset only on a change.
    // isBlank_ starts as false, so a first build that draws something triggers nothing.
    if (std::exchange(isBlank_, canvas.isBlank()) != canvas.isBlank())
        after(0, { this, &FreeViewController::resetSystemNavigationBar }); // Not while the frame is being made.
}

void FreeViewController::cmsBaseViewDidSelect(CMSBaseView &canvas, const QString &link)
{
    if (link.startsWith(CMSRefreshLink))
        canvas.doneLoading(); // This screen doesn't reload, and nothing may spin for ever.
    callBackToManagerLinkURL(link);
}

void FreeViewController::cmsBaseViewDidGotRederectURL(CMSBaseView &, const QString &url)
{
    // Web addresses are skipped, since the web view goes on with them itself.
    if (!VLFunction::isWebAddress(url))
        callBackToManagerLinkURL(url);
}

void FreeViewController::cmsBaseViewDidFinishWebLoad(CMSBaseView &, ui::WebPage &page)
{
    page.run(ShareLinkScript, { this, &FreeViewController::offerShare });
}
