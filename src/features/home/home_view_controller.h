#pragma once

#include "core/logs/user_operate_log.h"
#include "kit/pagers/page_scroll_view.h"
#include "services/content/cms_service.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

class HomeOptionBar;
class HomeStoreys;

// The home tab: the home page, and beside it the further screens that it names.
class HomeViewController : public ui::ViewController,
                           public VLPageScrollViewDataSource,
                           public VLPageScrollViewDelegate,
                           public UserOperateLogPageSource {
public:
    HomeViewController();
    ~HomeViewController() override;

    void guanAction(); // Opens the panel of the pavilions below the bar, or closes it.
    Ref<ui::View> addBlurView(); // A frosted picture of the screen, to lay under a popup. It swallows touches.

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void viewWillDisappear() override;
    LogPageEntry logPageEntry() const override { return { LogPage::Home, LogEvent::Blank, "首页" }; }
    LogPageData logPageData() const override { return { LogPage::Home, CmsPage::Home }; }

    void requestPage();
    void cmsDataDidLoad(const VLCmsInfo &reply);
    void pageWasPulled(const Value &pageData);
    void layoutPages(const Value &pageData);
    int getScreenCount() const;
    QString screenPageId(int screen) const;

    int numberOfPagesInPageScrollView(VLPageScrollView &) override { return getScreenCount(); }
    Ref<ui::View> viewForPageAtIndex(VLPageScrollView &, int screen) override;
    void vlPageScrollViewDidChangeToPageIndex(VLPageScrollView &, int screen) override;

    bool isReady() const { return hasLoaded_ && openingHasEnded_; }
    void scrollHomeToShowScreen();
    void pushToPromotion(double serverSeconds);
    void peekAtNextScreen();
    void scrollToTop();
    void startRecommending();
    void allowPopUpsOnUpperStorey();
    void receiveGetConfigDidLoadNodify(const Value &switches);

    Ref<HomeOptionBar> createOptionView();
    void closeGuanEntry(Action<> then = {});

    VLCmsService cmsService_;
    Loader loader_ { this, &HomeViewController::requestPage };
    Value cmsData_;
    bool hasLoaded_ = false; // From the server, not only from the disk.
    bool openingHasEnded_ = false;
    const Ref<VLPageScrollView> pageContentView_ = make<VLPageScrollView>();
    const Ref<HomeOptionBar> optionView_;
    Ref<HomeStoreys> storeys_; // Null until there is a page.
    Weak<ui::View> guanEntry_; // The slide layer holds it while it shows.
};
