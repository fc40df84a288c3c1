#pragma once

#include "base/clock.h"
#include "services/content/cms_service.h"
#include "shell/current_customer.h"
#include "shell/loading/customer_watch.h"
#include "shell/loading/loader.h"
#include "shell/screens.h"
#include "ui/controls/button.h"

// The screen for any CMS page. It loads the page; its template or else its first component decides what shows it.
class CMSBaseViewController : public ui::ViewController, public ForAnybody {
public:
    explicit CMSBaseViewController(const CmsPageLink &link);

    // For what it shows, and for whoever embeds it.
    void updateWithModel(const VLCmsInfo &reply); // Spare. In place of the one that it has asked for.
    void bannerTapForPage(const QString &pageId); // Spare.
    void pushNextView(const QString &productId);
    void showRoles(); // Spare. The rules of a timed sale: the page that its first button names.
    void reloadList(); // Searches again for the page's query. From then on the bar stays.
    void userScrollingHeadingUp() { giveWayToScrolling(false); } // Spare.
    void userScrollingHeadingDown() { giveWayToScrolling(true); } // Spare.
    void killModeSwitch(ui::Button &barButton); // Spare. Between large and small pictures.

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    bool hidesBar() const;
    void giveWayToScrolling(bool hides);

    Params filterParams() const;
    void update();
    void clear();
    void dataDidLoad(const VLCmsInfo &reply);

    // Each is false if the page has nothing to show.
    bool showPage(const VLCmsInfo &page);
    bool showByTemplete(const Value &pageData, const QString &ownTemplete, const Value &forcedTemplete);
    bool showByFirstComponent(const VLCmsInfo &page);
    bool showCoupons(const VLCmsInfo &page);

    void showTopic(const Value &pageData);
    void embed(const Ref<ViewController> &child);
    void offerWebBackButton();
    void h5BackAction();
    void handOverTo(const QString &link);
    void delayPop();

    const CmsPageLink link_;
    VLCmsService cmsService_;
    Loader loader_ { this, &CMSBaseViewController::update };
    CustomerWatch customerWatch_; // Only for the page of the customer's own discounts.
    Ref<ViewController> child_;
    QString btnStr_; // The query of a page that is a search.
    QString rolesPageId_;
    bool showsReloadedList_ = false;
    bool showsLargePictures_ = false;
    Timer barMove_; // Runs while the bar comes or goes.
    QString handOverLink_; // Of the screen that takes this one's place.
    Timer handOverTimer_;
};
