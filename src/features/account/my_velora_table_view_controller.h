/*
 * Runs the account tab as data source and scroll delegate of its own table: dataSourceArray_ gives
 * the sections, and entriesIn() the rows below each section's gap. The menu is asked for through
 * loader_, which calls requestData(), while the customer's info, the order counts and the unread
 * counts come back to handlers of their own. Scrolling goes straight to fitStatusBar().
 */
#pragma once

#include "kit/waiting/asking.h"
#include "services/account/user_service.h"
#include "services/content/cms_service.h"
#include "services/messages/msg_center_service.h"
#include "services/trade/order_service.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

class AccountHeader;
class ReaderAdvert;
class RefreshView;

// The account tab: who is logged in, the ways to the orders, and a menu that the shop composes.
class MyVeloraTableViewController : public ui::ViewController, public ui::TableDataSource, public ui::ScrollDelegate {
public:
    MyVeloraTableViewController();
    // AccountHeader, ReaderAdvert and RefreshView are just forward-declared here. With the
    // destructor defined in a source file, the Refs to them are released where the full types are
    // known.
    ~MyVeloraTableViewController() override;

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void viewWillDisappear() override;
    Ref<AccountHeader> makeHeader();
    Ref<ui::View> makeLogoutFooter();
    void refreshHeaderView();
    void fitStatusBar();

    // Goes through the loader and not straight to requestData(), which is the loader's own
    // callback.
    void reload() { loader_.load(); }
    void requestData();
    void myVeloraInfoDidLoad(const VLMyveloraInfo &info);
    void orderCountDidLoad(const VLModel &reply);
    void listCMSDataDidLoad(const VLCmsInfo &page);
    void menuDidFail();
    void showMenu(const Records<Component63Info> &blocks);
    void unreadCountsDidLoad(const Value &counts);
    void checkNineNineNews();

    void clickRegisterButton();
    void clickLogoutButton();
    void logoutDataDidLoad(const VLModel &reply);

    // A section begins with a gap; its entries follow.
    int numberOfSections(ui::TableView &) override { return dataSourceArray_.size(); }
    // The gap takes row 0, so entry n stands in row n + 1. Three entries make four rows, and a
    // section without entries still has its gap.
    int numberOfRows(ui::TableView &, int section) override { return entriesIn(section).size() + 1; }
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    void didScroll(ui::ScrollView &) override { fitStatusBar(); }
    Records<Component63Item> entriesIn(int section) const;

    VLCmsService cmsListService_;
    VLUserService userService_;
    VLOrderService orderCountService_;
    VLMsgCenterService haveMsgService_;
    Loader loader_ { this, &MyVeloraTableViewController::requestData }; // Of the menu. All else is asked for beside it.
    Asking loggingOut_;

    Records<Component63Info> dataSourceArray_;
    QString customer_; // Whom the header shows.
    QStringList unreadLinks_;
    QString nineNineLinkWithNews_;
    bool isShowing_ = false;
    bool hasFailed_ = false;

    const Ref<ui::TableView> table_ = make<ui::TableView>();
    const Ref<ui::View> statusBarGround_ = make<ui::View>();
    // Being const, these two can get their views nowhere but in the constructor; header_ can be
    // filled in later.
    const Ref<RefreshView> headerRefreshView_;
    const Ref<ReaderAdvert> bottomAdView_;
    Ref<AccountHeader> header_;
};
