#include "features/home/home_view_controller.h"

#include "base/notices.h"
#include "base/text.h"
#include "base/user_defaults.h"
#include "core/session/message_center.h"
#include "features/home/guan_entry_view.h"
#include "features/home/option_bar.h"
#include "features/home/recommendations/product_recommend_task.h"
#include "features/home/stored_home_page.h"
#include "features/home/storeys.h"
#include "features/search/voice/voice_search_controller.h"
#include "kit/palette.h"
#include "kit/panels/slide_layer.h"
#include "kit/view_parts.h"
#include "services/content/load_cache.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"
#include "shell/ui_utils.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

// A page that every customer is shown once while it runs.
namespace Promotion {
constexpr auto Link = "cms://page_id=25827";
constexpr auto Start = "2013-11-05 00:00:00";
constexpr auto End = "2013-11-11 23:59:59";
constexpr auto Key = "has_pushed_promotion_page";
constexpr auto Shown = "has_pushed";

static bool runsAt(double seconds)
{
    const auto secondsOf = [](const char *date) { return dateFrom(date, "yyyy-MM-dd HH:mm:ss").toSecsSinceEpoch(); };
    return seconds >= secondsOf(Start) && seconds <= secondsOf(End);
}

static bool wasShown()
{
    return UserDefaults::value(Key).text() == Shown;
}
}

static constexpr double PeekWidth = 30;
static constexpr double PeekSeconds = 0.5;

static void openLink(const QString &link)
{
    VLUIUtils::actionForLinkURL(link, CmsPage::Home, LogPage::Home);
}

// A template may draw this last item as a hint at the further screens.
static Value withSlipMoreMarker(Value pageData)
{
    Value components = pageData["ret"];
    components.append(Value::dictionary({ { "component_id", "1000+slipmore" } }));
    pageData.set("ret", components);
    return pageData;
}

HomeViewController::HomeViewController()
    : optionView_(createOptionView())
{
    const auto openingDidEnd = [this] {
        openingHasEnded_ = true;
        scrollHomeToShowScreen();
    };
    observe(AppNotice::openingDidEnd, { this, openingDidEnd });
    observe(AppNotice::willReturnToHome, { this, &HomeViewController::startRecommending });
    observe(AppNotice::didEnterBackground, { this, [] { ProductRecommendTask::sharedInstance().stop(); } });
    observe(VLMessageCenter::configDidLoad, { this, &HomeViewController::receiveGetConfigDidLoadNodify });
    observe(VLTabBarController::homeTappedAgainNotice, { this, &HomeViewController::scrollToTop });
}

HomeViewController::~HomeViewController() = default;

void HomeViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    pageContentView_->setPageCtrlEnabled(false);
    pageContentView_->setDataSource(this);
    pageContentView_->setDelegate(this);
    fillWith(view(), pageContentView_);

    loader_.setUp({ .toast = LoaderOptions::Toast::UnlessOffline,
        .login = LoaderOptions::Login::Never,
        .didChange = { this, [this] { ui::StatusBar::setBusy(loader_.isLoading()); } } });
    if (const Value stored = StoredHomePage::load()) {
        layoutPages(stored);
        loader_.setHasContent();
    }
    loader_.refresh();
}

void HomeViewController::viewWillAppear()
{
    setBarHidden(false);
    optionView_->showOn(navigationController()->bar());
    if (cmsData_ && !hasLoaded_ && !loader_.isLoading())
        loader_.refresh(); // The stored page has no cover to tap.
    startRecommending();
    UserOperateLog::pageShow(this);
}

void HomeViewController::viewWillDisappear()
{
    optionView_->leave();
    closeGuanEntry();
    ProductRecommendTask::sharedInstance().stop();
}

void HomeViewController::requestPage()
{
    cmsService_.listCmsInfo(CmsPage::Home, loader_.expect(this, &HomeViewController::cmsDataDidLoad));
}

void HomeViewController::cmsDataDidLoad(const VLCmsInfo &reply)
{
    LoadCache::sharedCache().saveCMSDataToCache(reply, CmsPage::Home);
    StoredHomePage::save(reply.dictOriginalData);
    layoutPages(reply.dictOriginalData ? reply.dictOriginalData : Value::dictionary());
    hasLoaded_ = true;
    scrollHomeToShowScreen();
}

// The first screen has loaded the page by itself.
void HomeViewController::pageWasPulled(const Value &pageData)
{
    StoredHomePage::save(pageData);
    layoutPages(pageData);
    if (!std::exchange(hasLoaded_, true))
        scrollHomeToShowScreen();
}

// The fresh page mostly follows the stored one at once. It must not throw the customer back to the beginning.
void HomeViewController::layoutPages(const Value &pageData)
{
    if (pageData == cmsData_)
        return;
    const bool keepsScreens = cmsData_ && pageData["screenInfo"] == cmsData_["screenInfo"];
    cmsData_ = pageData;
    if (!storeys_)
        storeys_ = make<HomeStoreys>(view().bounds(), Action<>(this, &HomeViewController::allowPopUpsOnUpperStorey),
            Action<const Value &>(this, &HomeViewController::pageWasPulled));
    storeys_->setCmsData(getScreenCount() > 1 ? withSlipMoreMarker(pageData) : pageData);
    if (!keepsScreens)
        pageContentView_->reloadPages();
}

int HomeViewController::getScreenCount() const
{
    return cmsData_ ? 1 + cmsData_["screenInfo"].elements().size() : 0;
}

QString HomeViewController::screenPageId(int screen) const
{
    return cmsData_["screenInfo"][screen - 1]["page_id"].text();
}

Ref<ui::View> HomeViewController::viewForPageAtIndex(VLPageScrollView &, int screen)
{
    if (screen == 0)
        return storeys_;
    const QString pageId = screenPageId(screen);
    const auto page = make<VLCMSView>(view().bounds(), pageId, LogPage::Home);
    page->setCmsData(LoadCache::sharedCache().loadCMSDataFromCacheForID(pageId)->dictOriginalData);
    return page;
}

void HomeViewController::vlPageScrollViewDidChangeToPageIndex(VLPageScrollView &, int screen)
{
    if (screen == 0)
        return;
    const QString where = QString("screen_index=%1#screen_pageid=").arg(screen - 1) + screenPageId(screen);
    UserOperateLog::addUserOperate(
        LogPage::Home, LogEvent::HomeScreen, { .special = CmsPage::Home, .addition = where });
}

void HomeViewController::scrollHomeToShowScreen()
{
    startRecommending();
    if (!isReady() || getScreenCount() < 2)
        return;
    if (Promotion::wasShown())
        peekAtNextScreen();
    else
        VLMessageCenter::getTimeStamp({ this, &HomeViewController::pushToPromotion });
}

void HomeViewController::pushToPromotion(double serverSeconds)
{
    const bool isKnown = serverSeconds != VLMessageCenter::NoTimeStamp;
    if (Promotion::wasShown() || !Promotion::runsAt(isKnown ? serverSeconds : Clock::date().toSecsSinceEpoch()))
        return;
    openLink(Promotion::Link);
    UserDefaults::set(Promotion::Key, Promotion::Shown);
}

void HomeViewController::peekAtNextScreen()
{
    if (pageContentView_->currentPageIndex() != 0 || !VLUIUtils::checkIsFastDevice())
        return;
    ui::ScrollView *const row = &pageContentView_->scrollView();
    const auto moveBack = [row] {
        if (row->contentOffset().x() == PeekWidth && !row->isDragging())
            ui::animate(PeekSeconds, [row] { row->setContentOffset({}); });
    };
    ui::animate(PeekSeconds, [row] { row->setContentOffset({ PeekWidth, 0 }); }, { .done = { row, moveBack } });
}

void HomeViewController::scrollToTop()
{
    if (!storeys_)
        return;
    storeys_->scrollToTop();
    pageContentView_->scrollToPageIndex(0, ui::Animated::Yes);
}

void HomeViewController::startRecommending()
{
    if (!isReady() || VLUIUtils::topScreen() != this || !view().isInWindow())
        return;
    ProductRecommendTask::sharedInstance().start();
    allowPopUpsOnUpperStorey();
}

void HomeViewController::allowPopUpsOnUpperStorey()
{
    ProductRecommendTask::sharedInstance().setIsShow(!storeys_->showsLowerStorey());
}

void HomeViewController::receiveGetConfigDidLoadNodify(const Value &switches)
{
    if (!switches.isDictionary())
        return;
    optionView_->setOffersVoice(switches["voice_search"].integer() == 1);

    const Value popUps = switches["home_pop_div"];
    const QString link = switches["jump_link_url"].text();
    if ((popUps && popUps.integer() == 0) || !link.isEmpty())
        ProductRecommendTask::sharedInstance().stop();
    if (link.startsWith(CMSRefreshLink))
        loader_.refresh();
    else if (!link.isEmpty())
        openLink(link);
}

Ref<HomeOptionBar> HomeViewController::createOptionView()
{
    const auto discover = [this] {
        UserOperateLog::addUserOperate(LogPage::Home, LogEvent::Discover);
        push(screens().discover());
    };
    const auto search = [this] {
        UserOperateLog::addUserOperate(LogPage::Home, LogEvent::SearchFromHome, { .special = CmsPage::Home });
        push(screens().searchFromHome());
    };
    const auto callVoiceSearch = [this] {
        UserOperateLog::addUserOperate(LogPage::Home, LogEvent::VoiceFromHome, { .special = CmsPage::Home });
        VLVoiceSearchController::show(searchLoadData(*this, SearchHistory::Save));
    };
    const auto bar = make<HomeOptionBar>(HomeOptionBar::Actions {
        .search = { this, search },
        .voice = { this, callVoiceSearch },
        .discover = { this, discover },
        .scan = { this, [] { openLink("barcodescan://"); } },
    });
    bar->setOffersVoice(VLVoiceSearchController::isSwitchedOn());
    return bar;
}

void HomeViewController::guanAction()
{
    constexpr double BarHeight = 44;
    if (guanEntry_)
        return closeGuanEntry();
    UserOperateLog::addUserOperate(LogPage::Home, LogEvent::OpenGuanEntry, { .special = CmsPage::Home });

    const QRectF room(0, ui::StatusBar::Height + BarHeight, view().width(), UIFactory::screenHeight() - BarHeight);
    const auto didSelect = [this](const QString &link) { closeGuanEntry({ this, [link] { openLink(link); } }); };
    const auto panel = make<GuanEntryView>(
        cmsData_.at("ret.0.content.value").elements(), room.height(), Action<const QString &>(this, didSelect));
    guanEntry_ = panel.get();
    VLSlideLayer::sharedLayer().callSlideLayerWithView(panel, SlideEdge::Top, { .limitRect = room, .lockPan = true });
}

void HomeViewController::closeGuanEntry(Action<> then)
{
    if (guanEntry_)
        VLSlideLayer::sharedLayer().closeSlideLayer(std::move(then));
}

Ref<ui::View> HomeViewController::addBlurView()
{
    const ui::Image frosted = view().snapshot().blurred(5, QColor::fromRgbF(1, 1, 1, 0.3f), 1.8);
    const auto blur = make<ui::ImageView>(ui::window().bounds(), frosted);
    blur->setInteractive(true);
    return blur;
}
