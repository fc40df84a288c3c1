/*
 * Loads a composed page, picks its template and opens its links. display either starts the loader,
 * whose request is requestPage, or lays out the data at hand. A reply goes through cmsDataDidLoad
 * to setCmsData, which leads to display again, this time with data. Once the canvas has built,
 * cmsBaseViewDidBuild tells the loader whether there is anything to see.
 */
#include "cms/cms_view.h"

#include "base/debug.h"
#include "cms/components/linked_views.h"
#include "cms/templates/engine.h"
#include "core/support/views.h"
#include "kit/controls/badge_view.h"
#include "services/content/load_cache.h"
#include "services/messages/message_center.h"
#include "shell/links/router.h"
#include "shell/login_presenter.h"

static constexpr double BadgeDelay = 1;
// In the button's own coordinates: it spans 56 to 64 across and -4 to 4 down, so half of it sticks
// out above the button.
static constexpr QRectF BadgeFrame(56, -4, 8, 8);
static constexpr auto BadgedButton = "cms_button_tag_string_icons";

VLCMSView::VLCMSView(QRectF frame, const QString &cmsPageID, LogPage logPageID)
    : View(frame)
    , cmsPageID_(cmsPageID)
    , logPageID_(logPageID)
{
    contentView_->setResizing(ui::FlexibleSize);
    contentView_->setDelegate(this);
    add(contentView_);
    // Runs at every change of the loader, so a pull ends after a failure as well as after a
    // success.
    const auto endPull = [this] {
        if (!loader_.isLoading())
            contentView_->doneLoading();
    };
    loader_.setUp({ .failure = FailureCover::line(),
        .toast = LoaderOptions::Toast::Always,
        .login = LoaderOptions::Login::Never,
        .didChange = { this, endPull } });
}

void VLCMSView::setCmsData(const Value &data)
{
    cmsData_ = data;
    requestDisplay();
}

void VLCMSView::display()
{
    if (cmsData_)
        layoutContentView();
    else
        refreshCMSData();
}

void VLCMSView::refreshCMSData()
{
    // Without a page ID no load begins whose end could stop the pull, so it is stopped here.
    if (cmsPageID_.isEmpty())
        contentView_->doneLoading();
    else
        loader_.refreshOnce();
}

void VLCMSView::requestPage()
{
    const auto done = loader_.expect(this, &VLCMSView::cmsDataDidLoad);
    if (!cmsPageID_.isEmpty()) // Else the retry of a blank page fails at once.
        cmsService_.listCmsInfo(cmsPageID_, done);
}

void VLCMSView::cmsDataDidLoad(const VLCmsInfo &reply)
{
    // Missing data is replaced by an empty dictionary, because null would make display() load once
    // more instead of building. The display is only requested here, so the delegate hears of the
    // load before the building.
    setCmsData(reply.dictOriginalData ? reply.dictOriginalData : Value::dictionary());
    LoadCache::sharedCache().saveCMSDataToCache(reply, cmsPageID_);
    delegate_->refreshContentViewFinished(*this);
}

void VLCMSView::layoutContentView()
{
    contentView_->refreshBaseView(TempleteEngine::templeteForData(cmsData_, getForceTemplete()), cmsData_);
    // Asked at every layout. The answer goes straight to the canvas, which sets its clock and
    // refreshes the timer labels.
    VLMessageCenter::getTimeStamp({ contentView_.get(), &CMSBaseView::refreshSeverTimestamp });
}

Value VLCMSView::getForceTemplete() const
{
    // The page ID and link come before the data: a home page gets the data-driven template even if
    // its first component is HTML. For the rest the first component decides, and a null value
    // forces no template.
    if (cmsPageID_ == CmsPage::Home || linkURL_.startsWith("guan://") || linkURL_.startsWith("topic://"))
        return TempleteEngine::bundleFile("templete_datadrive");
    const CmsKind first = firstKindIn(cmsData_);
    if (first == CmsKind::Html)
        return TempleteEngine::bundleFile("templete_html_string");
    return first == CmsKind::WebPage ? TempleteEngine::bundleFile("templete_html_url") : Value();
}

void VLCMSView::cmsBaseViewDidBuild(CMSBaseView &canvas)
{
    // A load can succeed and still leave nothing to show, so the canvas decides here, not the
    // reply.
    if (canvas.isBlank())
        loader_.offerRetry();
    else
        loader_.setHasContent();
    // Each building makes new buttons without badges, so they are added again every time.
    badgeTimer_.once(BadgeDelay, { this, &VLCMSView::addBadgeToIcons });
    delegate_->contentViewDidBuild(*this);
}

void VLCMSView::addBadgeToIcons()
{
    bool hasBadges = false;
    // Each badge gets the link of its button. The unread counts are requested after the loop, when
    // the badges exist, and only for a user who is logged in.
    for (const auto &button : VLFunction::findAllSpecifyViewByClass<CMSButton>(*contentView_)) {
        if (button->tagString() == BadgedButton) {
            button->add(make<VLBadgeView>(BadgeFrame, button->linkURL()));
            hasBadges = true;
        }
    }
    if (hasBadges && VLUIUtils::isLogin())
        VLMessageCenter::refreshCMSUnreadCount();
}

void VLCMSView::handleLinkURL(const QString &link)
{
    debugLine("VLCMSView goto linkURL: " + link.section('?', 0, 0)); // A web page's query may hold a token.
    // A refresh link reloads this page in place. Everything else goes on to the router, along with
    // the page ID and log page it came from.
    if (link.startsWith(CMSRefreshLink))
        refreshCMSData();
    else
        VLUIUtils::actionForLinkURL(link, cmsPageID_, logPageID_);
}
