/*
 * Runs the account screen: a header for the customer, a menu of blocks from the server and a
 * footer for logging out. Appearing, a pull and changes of the session all lead to a reload, for
 * which requestData asks for the menu, the message mark and, after login, the customer's details.
 * The replies fill the header or go through showMenu into dataSourceArray_, one section to a
 * block. Unread links and news arrive separately and are kept beside the menu, so cellForRow
 * combines them when the table reloads.
 */
#include "features/account/my_velora_table_view_controller.h"

#include "base/notices.h"
#include "core/images/web_image_engine.h"
#include "core/logs/user_operate_log.h"
#include "core/session/user_info.h"
#include "core/support/links.h"
#include "features/account/account_header.h"
#include "features/account/menu_rows.h"
#include "features/account/reader_advert.h"
#include "features/account/settings/newer_version.h"
#include "features/login/h5_login_view_controller.h"
#include "features/login/session.h"
#include "kit/controls/styled_buttons.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "kit/refreshing/refresh_view.h"
#include "services/content/nine_nine_news.h"
#include "services/messages/message_center.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"
#include "ui/views/window.h"

namespace {

// A menu row with icon, title, unread dot and arrow. The cell is reused, so bindCMSwithItem sets
// the dot's place and visibility anew each time.
class MyVeloraCell : public ui::TableCell {
public:
    static constexpr double TitleLeft = 48;

    MyVeloraCell()
    {
        content().add(iconImageView_);
        content().add(titleLabel_);
        content().add(unreadIndicator_);
        MenuRows::addArrow(*this);
    }

    void bindCMSwithItem(const Component63Item &item, bool isUnread)
    {
        setImageWithUrl(*iconImageView_, item.img_url, { .page = this });
        titleLabel_->setText(item.show_word);
        // The title must be set first, as the dot follows its text: where that ends at 60, the dot
        // starts at 48 + 60 + 12 = 120.
        unreadIndicator_->setPosition({ TitleLeft + titleLabel_->textFrame().right() + 12, 16 });
        unreadIndicator_->setHidden(!isUnread);
    }

private:
    const Ref<ui::ImageView> iconImageView_ = make<ui::ImageView>(QRectF(15, 11, 22, 22));
    const Ref<ui::Label> titleLabel_ = make<ui::Label>(QRectF(TitleLeft, 0, 225, StandardHeight), "", 14, Palette::ink);
    const Ref<ui::View> unreadIndicator_ = makeUnreadDot();
};

void log(LogEvent event)
{
    if (event != LogEvent::None)
        UserOperateLog::addUserOperate(LogPage::Account, event);
}

}

MyVeloraTableViewController::MyVeloraTableViewController()
    : headerRefreshView_(make<RefreshView>())
    , bottomAdView_(make<ReaderAdvert>())
{
}

MyVeloraTableViewController::~MyVeloraTableViewController() = default;

void MyVeloraTableViewController::viewDidLoad()
{
    header_ = makeHeader();
    header_->setHasNewerVersion(NewerVersion::isKnown());

    view().add(table_).setFrame(view().bounds());
    MenuRows::style(*table_);
    table_->setHeaderView(header_);
    table_->setDataSource(this);
    table_->setDelegate(this);
    // A pull during a load starts no second one. The indicator then keeps turning until endPull
    // sees that the running load is over.
    const auto didPull = [this] {
        if (!loader_.isLoading())
            reload();
    };
    table_->add(headerRefreshView_).on(ui::Changed, { this, didPull });
    const auto endPull = [this] {
        if (!loader_.isLoading())
            headerRefreshView_->endRefreshing();
    };
    // Login is never asked for, since the screen also has a use without a customer. A failed load
    // ends in menuDidFail, which shows an empty menu.
    loader_.setUp({ .waiting = Waiting::none(),
        .login = LoaderOptions::Login::Never,
        .didFail = { this, &MyVeloraTableViewController::menuDidFail },
        .didChange = { this, endPull } });

    // Added after the table, so that it covers rows which scroll under the status bar.
    view().add(statusBarGround_).setFrame({ 0, 0, view().width(), ui::StatusBar::Height });
    statusBarGround_->setBackground(Palette::page);

    observe(AppNotice::willEnterForeground, { header_.get(), &AccountHeader::showBackgroundAccordingly });
    observe(VLMessageCenter::unreadCountsDidLoad, { this, &MyVeloraTableViewController::unreadCountsDidLoad });
    observe(AppNotice::customerDidChange, { this, &MyVeloraTableViewController::reload });
    observe(AppNotice::loginHasLapsed, { this, &MyVeloraTableViewController::reload });
}

Ref<AccountHeader> MyVeloraTableViewController::makeHeader()
{
    const auto opens = [this](const QString &link, LogEvent event = LogEvent::None) {
        return Action<>(this, [link, event] {
            log(event);
            VLUIUtils::actionForLinkURL(link);
        });
    };
    // The event is logged at the tap, before any login, so it also counts when the login is given
    // up. The screen is captured by reference and must live as long as the header's actions, which
    // is why entries of screens() are passed.
    const auto pushesAfterLogin = [this](const Destination<> &screen, LogEvent event) {
        const Action<> show(this, [this, &screen] { push(screen()); });
        return Action<>(this, [show, event] {
            log(event);
            VLUIUtils::whenLoggedIn(show);
        });
    };
    // Reads the mark when tapped, not when the header is made, so the link gets its latest state.
    const auto openMessages
        = [this] { VLUIUtils::actionForLinkURL("msgcenter://", { .hasMyMessages = header_->hasNewMessages() }); };
    const auto logIn = [] {
        log(LogEvent::LoginByLink);
        VLUIUtils::showloginViewControllerSuccess({});
    };
    return make<AccountHeader>(AccountHeader::Actions {
        .settings = opens("setting://"),
        .messages = { this, openMessages },
        .logIn = { this, logIn },
        .signUp = { this, &MyVeloraTableViewController::clickRegisterButton },
        .balance = opens("balance://"),
        .giftCards = opens("vlmoney://"),
        .needPayment = pushesAfterLogin(screens().ordersAwaitingPayment, LogEvent::AwaitingPayment),
        .needConfirm = pushesAfterLogin(screens().ordersAwaitingReceipt, LogEvent::AwaitingReceipt),
        .needComment = opens("review://", LogEvent::AwaitingReview),
        .allOrders = opens("myorder://"),
    });
}

Ref<ui::View> MyVeloraTableViewController::makeLogoutFooter()
{
    const auto footer = make<ui::View>(QRectF(0, 0, table_->width(), 70));
    ui::Button &button = footer->add(
        UIFactory::NewButtonWithTitle("退出登录", { this, &MyVeloraTableViewController::clickLogoutButton },
            { 15, 15, footer->width() - 30, 40 }, Palette::white, UIFactory::TitleColor::Dark));
    button.setFont(14);
    button.setRadius(3);
    button.setClips(true);
    return footer;
}

void MyVeloraTableViewController::viewWillAppear()
{
    // Set before fitStatusBar, which leaves the style alone while the screen isn't showing.
    isShowing_ = true;
    header_->showBackgroundAccordingly();
    setBarHidden(true, ui::Animated::Yes);
    fitStatusBar();
    reload();
    bottomAdView_->showIfWanted();
}

void MyVeloraTableViewController::viewWillDisappear()
{
    // A reply that comes in later still runs fitStatusBar through showMenu. With this cleared, it
    // can't change the status bar of the next screen.
    isShowing_ = false;
    ui::StatusBar::setStyle(ui::StatusBar::Style::Dark);
    bottomAdView_->removeFromSuperview();
}

// Brings header and footer in line with the session. It runs at the start of each request and
// after a logout.
void MyVeloraTableViewController::refreshHeaderView()
{
    const bool isLoggedIn = VLUIUtils::isLogin();
    const QString customer = isLoggedIn ? VLUserInfo::sharedUserInfo().custId : QString();
    // The exchange stands first so that customer_ is updated in every case. Going from "A" to "A"
    // skips showSession, from "A" to "B" calls it, and without a customer it is called each time.
    if (std::exchange(customer_, customer) != customer || customer.isEmpty())
        header_->showSession();
    header_->setLoggedIn(isLoggedIn);
    table_->setFooterView(
        isLoggedIn ? makeLogoutFooter() : make<ui::View>(QRectF(0, 0, table_->width(), MenuRows::GapHeight)));
}

// Its light marks can only be read against the sky.
void MyVeloraTableViewController::fitStatusBar()
{
    const double offset = table_->contentOffset().y();
    // True once the sky has scrolled up so far that it no longer lies behind the whole bar. With a
    // sky of 200 and a bar of 20, that is beyond an offset of 180.
    const bool isBelowSky = offset > AccountHeader::SkyHeight - ui::StatusBar::Height;
    // Pulled down by more than half the bar's height, the table shows its own ground there instead
    // of the sky.
    const bool isAboveSky = offset < -ui::StatusBar::Height / 2;
    statusBarGround_->setHidden(!isBelowSky);
    using enum ui::StatusBar::Style;
    if (isShowing_)
        ui::StatusBar::setStyle(isBelowSky || isAboveSky || hasFailed_ ? Dark : Light);
}

void MyVeloraTableViewController::requestData()
{
    refreshHeaderView();
    if (VLUIUtils::isLogin())
        userService_.getMyveloraInfo(loader_.step(this, &MyVeloraTableViewController::myVeloraInfoDidLoad));
    cmsListService_.listCmsInfo(
        CmsPage::Account, loader_.expect(this, &MyVeloraTableViewController::listCMSDataDidLoad));
    const auto markMessages = [this](const VLHaveMsg &reply) { header_->setHasNewMessages(reply.hasNew != 0); };
    haveMsgService_.getIsNotHaveMsg(loader_.step<VLHaveMsg>({ this, markMessages }));
}

void MyVeloraTableViewController::myVeloraInfoDidLoad(const VLMyveloraInfo &info)
{
    // The session may have ended while the request was under way. Its reply must not fill the
    // header again then.
    if (info.hasError || !VLUIUtils::isLogin())
        return;
    header_->showCustomer(info);
    // The counts are asked for only after the details have arrived, so a failure there leaves the
    // order marks as they were.
    orderCountService_.Getorderstypecount(loader_.step(this, &MyVeloraTableViewController::orderCountDidLoad));
}

void MyVeloraTableViewController::orderCountDidLoad(const VLModel &reply)
{
    if (reply.hasError || !VLUIUtils::isLogin())
        return;
    const auto hasAny = [&](const char *key) { return reply.dictOriginalData["counts"][key].integer() > 0; };
    header_->setOrderMarks({ .needPayment = hasAny("onlinepay_orders_count"),
        .needConfirm = hasAny("confirm_orders_count"),
        .needComment = hasAny("comment_orders_count") });
}

void MyVeloraTableViewController::listCMSDataDidLoad(const VLCmsInfo &page)
{
    // The counts come back through the notice that unreadCountsDidLoad observes, apart from this
    // reply.
    if (VLUIUtils::isLogin())
        VLMessageCenter::refreshCMSUnreadCount();
    showMenu(page.componentsOf<Component63Info>());
}

void MyVeloraTableViewController::menuDidFail()
{
    showMenu({});
}

// Both a loaded and a failed menu end here. hasFailed_ has to be set before fitStatusBar, which
// reads it. The old news link is cleared before the table reloads, and checkNineNineNews then asks
// afresh for the new menu.
void MyVeloraTableViewController::showMenu(const Records<Component63Info> &blocks)
{
    hasFailed_ = !loader_.hasContent();
    fitStatusBar();
    dataSourceArray_ = blocks;
    nineNineLinkWithNews_.clear();
    table_->setScrollable(!hasFailed_);
    table_->reload();
    checkNineNineNews();
}

// Merges the counts into unreadLinks_: links that the reply doesn't name keep their state.
// Removing before appending avoids duplicates. From [a, c] and the counts a = 0, b = 3 comes [c,
// b].
void MyVeloraTableViewController::unreadCountsDidLoad(const Value &counts)
{
    for (const auto &[link, count] : counts.entries()) {
        unreadLinks_.removeAll(QString::fromUtf8(link));
        if (count.integer() != 0)
            unreadLinks_.append(QString::fromUtf8(link));
    }
    table_->reload();
}

void MyVeloraTableViewController::checkNineNineNews()
{
    QString pageId;
    // There is no early exit, so of several entries that begin with "9k9" the last one gives the
    // page.
    for (const auto &block : std::as_const(dataSourceArray_)) {
        for (const auto &entry : block->component63ItemsArray) {
            if (entry->link_url.startsWith("9k9"))
                pageId = VLFunction::getProperty("page_id", entry->link_url);
        }
    }
    const auto mark = [this, pageId] {
        nineNineLinkWithNews_ = "9k9://page_id=" + pageId;
        table_->reload();
    };
    NineNineNews::check(pageId, { this, mark });
}

void MyVeloraTableViewController::clickRegisterButton()
{
    log(LogEvent::RegisterByLink);
    // The status in the user info decides between the web form, which is presented, and the app's
    // own screen, which is pushed.
    if (VLUserInfo::sharedUserInfo().h5LoginStatus == 1)
        present(make<H5LoginAndRegisterViewController>(H5LoginAndRegisterViewController::Type::Register));
    else
        push(screens().registration({}));
}

void MyVeloraTableViewController::clickLogoutButton()
{
    // While the reply is on its way, another screen may find the session over and have somebody log in.
    const auto didLogOut = [this, token = VLUserInfo::sharedUserInfo().tokenId](const VLModel &reply) {
        // The reply counts if nobody is logged in by now, or if the token is still the one from
        // the tap. If it was "t1" and somebody has since logged in with "t2", the reply is dropped
        // and the new session stays.
        if (!VLUIUtils::isLogin() || VLUserInfo::sharedUserInfo().tokenId == token)
            logoutDataDidLoad(reply);
    };
    if (const auto done = loggingOut_.begin<VLModel>(view(), Waiting::none(), { this, didLogOut }))
        userService_.signOutUser(done);
}

void MyVeloraTableViewController::logoutDataDidLoad(const VLModel &reply)
{
    // After other errors the session goes on and only the message is shown.
    if (reply.hasError && reply.errorCode != ErrorCode::LoginNeeded) // A session that has lapsed is over already.
        return VLToast::showToast(reply.getErrorMsg());
    VLTabBarController::current()->tab(Tab::Cart).popToRoot(ui::Animated::No);
    VLUIUtils::setCartBadge("0");
    endSession();

    header_->setHasNewMessages(false);
    // Comes after endSession, because it asks whether somebody is logged in to choose the header's
    // state and the footer.
    refreshHeaderView();
}

// The section is the block's index in dataSourceArray_ and must lie within it.
Records<Component63Item> MyVeloraTableViewController::entriesIn(int section) const
{
    return elementAt(dataSourceArray_, section)->component63ItemsArray;
}

double MyVeloraTableViewController::heightForRow(ui::TableView &, ui::IndexPath path)
{
    return path.row == 0 ? MenuRows::GapHeight : MyVeloraCell::StandardHeight;
}

Ref<ui::TableCell> MyVeloraTableViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    if (path.row == 0)
        return MenuRows::gap(table);
    const auto entries = entriesIn(path.section);
    // Row 0 is the gap, so row 3 shows the entry at index 2.
    const auto entry = elementAt(entries, path.row - 1);
    const QString &link = entry->link_url;
    const auto cell = table.reuse<MyVeloraCell>("MyVeloraCell");
    // nineNineLinkWithNews_ is empty while there is no news. Without the test for an empty link,
    // an entry that has none would equal it and get a dot.
    cell->bindCMSwithItem(*entry, !link.isEmpty() && (unreadLinks_.contains(link) || link == nineNineLinkWithNews_));
    // With 5 entries, row 5 is the last of its block, and its line runs from the edge. The lines
    // between entries begin at the title.
    cell->setSeparatorInset(path.row == entries.size() ? 0 : MyVeloraCell::TitleLeft);
    return cell;
}

void MyVeloraTableViewController::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    // A tap on the gap does nothing, and row - 1 would be no valid index for it.
    if (path.row > 0)
        VLUIUtils::actionForLinkURL(elementAt(entriesIn(path.section), path.row - 1)->link_url);
}
