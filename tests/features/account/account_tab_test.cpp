/*
 * Plays a customer at the account tab, the settings and the help pages against a simulated shop,
 * and checks what can be read on screen, what was requested and what was stored. Answers prepared
 * with shop.on have to be in place before the tap or opening that sends the request. Checks that
 * something is absent mostly follow waitForReplies, since a late answer could still change the
 * screen. Two rules that depend on the hour are tested directly, without a screen.
 */
#include "base/clock.h"
#include "base/files.h"
#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/session/user_info.h"
#include "core/support/utilities.h"
#include "core/support/views.h"
#include "device/stand_ins.h"
#include "features/account/account_header.h"
#include "features/account/reader_advert.h"
#include "features/account/settings/h5_help_view_controller.h"
#include "sampleshop/state/account/customer.h"
#include "services/content/nine_nine_news.h"
#include "services/messages/message_center.h"
#include "shell/app_notices.h"
#include "support/shop_test.h"
#include "ui/controls/switch.h"
#include "ui/screens/navigation_controller.h"

#include <QFileInfo>

namespace {

class AccountTabTest : public ShopTest {
protected:
    static void openTab()
    {
        // Leaving for another tab first makes the account tab appear anew even if it was already
        // selected, so that it asks the shop again.
        selectTab(Tab::Home);
        selectTab(Tab::Account);
        waitForReplies();
    }

    static bool hasDot(const QString &title)
    {
        // The dot is recognised by its picture among the views beside the title, and a hidden one
        // doesn't count. The title itself must be on screen, because the view found for it is used
        // unchecked.
        const auto pictures
            = VLFunction::findAllSpecifyViewByClass<ui::ImageView>(*ui::Customer::viewReading(title)->superview());
        return std::ranges::any_of(
            pictures, [](const auto &view) { return view->image() == ui::Image("kefu_tishi") && view->isShowing(); });
    }
};

}

TEST_F(AccountTabTest, aCustomerLogsInLooksAroundAndLogsOut)
{
    openTab();
    EXPECT_TRUE(reads("我的收藏"));
    // A guest has no summary, so none may be requested.
    EXPECT_TRUE(sent("get_myvelora_info").isEmpty());
    skipTime(1);
    savePicture("account-guest");

    tap("登录");
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToRead("林小满"));
    waitForReplies();
    for (const char *text : { "金卡会员", "128.50", "160.00" })
        EXPECT_TRUE(reads(text)) << text;
    EXPECT_TRUE(hasDot("待付款"));
    EXPECT_TRUE(hasDot("福利社"));
    EXPECT_FALSE(hasDot("我的收藏"));
    skipTime(4);
    savePicture("account");

    tap("收货地址");
    EXPECT_TRUE(comesToRead("我的地址簿"));
    goBack();
    waitForReplies();
    EXPECT_TRUE(VLUIUtils::selectedTab()->isBarHidden());

    scrollTo("退出登录");
    savePicture("account-end");
    // The error applies to one request: the first logout is refused and must keep the session, the
    // second one goes through.
    shop.on("logout_user").error(7, "系统繁忙");
    tap("退出登录");
    EXPECT_TRUE(comesToRead("系统繁忙"));
    EXPECT_TRUE(VLUserInfo::sharedUserInfo().isUserLogin());

    // A number other than zero is needed to show that logging out resets the badge.
    VLUIUtils::setCartBadge("3");
    tap("退出登录");
    EXPECT_TRUE(ceasesToRead("退出登录"));
    EXPECT_FALSE(VLUserInfo::sharedUserInfo().isUserLogin());
    EXPECT_EQ(VLTabBarController::current()->getCartBadge(), "0");
    waitForReplies();
    // The name is kept after the logout, while the password has to be gone from the key chain.
    const auto saved = await<SavedLogin>(VLKeyChain::load);
    EXPECT_EQ(saved.userName, "lin");
    EXPECT_EQ(saved.password, "");
}

TEST_F(AccountTabTest, whoseOwnLoginGoesUnansweredIsGreetedByNameAllTheSame)
{
    logIn("lin");
    openTab();
    shop.expireSessions();
    // Coming back to the foreground is where the app finds out that the session has lapsed.
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground();
    waitForReplies();
    // The shop still carries out the login and only its answer is lost. The name must therefore
    // appear although the customer then cancels the form.
    shop.on("login_user").hangUp();
    tap("登录");
    typeLogin(shop.customer("lin").phone, "velora1");
    waitForReplies();
    tap("取消");
    EXPECT_TRUE(comesToRead("林小满"));
}

TEST_F(AccountTabTest, aDotGoesWithItsMessageAndWithItsCustomer)
{
    const auto losesDot = [] { return eventually([] { return !hasDot("福利社"); }); };
    logIn("lin");
    openTab();
    ASSERT_TRUE(hasDot("福利社"));
    // This changes the session but doesn't tell the screens; the notice in the next line does.
    logIn("new");
    notify(AppNotice::customerDidChange);
    // Checked on both sides of the replies: the former customer's dot must go, and no late answer
    // may bring it back.
    EXPECT_TRUE(losesDot());
    waitForReplies();
    EXPECT_TRUE(losesDot());

    logIn("lin");
    notify(AppNotice::customerDidChange);
    EXPECT_TRUE(eventually([] { return hasDot("福利社"); }));
    // The customer stays the same here, so it is reading the message that removes the dot.
    VLMessageCenter::readMessage("2", {}, {});
    EXPECT_TRUE(losesDot());
}

TEST_F(AccountTabTest, theMenuComesAtASecondTryAndMarksUnreadNews)
{
    // The menu is the page with this id. It fails once, and the later rule for the same page
    // changes the first link of an otherwise ordinary answer.
    shop.on("list_cms_info").where("pageid", "-1000").error(7);
    openTab();
    EXPECT_FALSE(reads("我的收藏"));
    savePicture("account-failed");

    // The unread mark belongs to the row whose link has the 9k9 scheme, wherever the menu puts it.
    // The other dot stays away, as no customer is logged in.
    UserDefaults::set(NineNineNews::IsReadKey, false);
    shop.on("list_cms_info").where("pageid", "-1000").set("/ret/0/content/value/0/link_url", R"("9k9://page_id=7")");
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("我的收藏"));
    EXPECT_TRUE(hasDot("我的礼券"));
    EXPECT_FALSE(hasDot("福利社"));
}

TEST_F(AccountTabTest, theReadersAdvertStaysOnThisTabUntilItIsClosed)
{
    VLUserInfo::sharedUserInfo().umtraceSwitch = "1";
    openTab();
    EXPECT_TRUE(reads("Velora读书"));
    savePicture("account-advert");
    selectTab(Tab::Category);
    EXPECT_FALSE(reads("Velora读书"));

    openTab();
    // The point lies in the advert's own coordinates and is converted before the tap.
    const QPointF cross(300, 20);
    tapAt(findView<ReaderAdvert>()->convert(cross));
    // Opening the tab once more shows that the closing outlasts a change of tabs.
    openTab();
    EXPECT_FALSE(reads("Velora读书"));
}

TEST_F(ShopTest, theSettingsSwitchPicturesAndClearOnlyTheirFiles)
{
    const QString caches = Files::caches() + '/';
    QStringList pictures { "a.png" };
    for (int number = 0; number < 60; ++number)
        pictures.append(QString("%1.jpg").arg(number));
    // Neither may be cleared: one is not a picture, the other is a picture but lies in a folder
    // below the cache directory.
    const QStringList others { "b.plist", "folder/c.jpg" };
    for (const QString &name : pictures + others)
        Files::write(caches + name, "x");
    const QString download = Files::unfinished() + "/issue.zip";
    // A sibling of the directory for unfinished downloads, as another run would leave it. It has
    // to disappear, while the current run's download stays.
    const QString leftover = QFileInfo(Files::unfinished()).path() + "/another run";
    Files::write(download, "x");
    Files::write(leftover + "/issue.zip", "x");

    open("setting://");
    savePicture("settings");
    tap(*findView<ui::Switch>());
    EXPECT_TRUE(Utilities::getSmallImageModelue());
    // The switch is stored as text, so this exact word is part of the format.
    EXPECT_EQ(UserDefaults::value("use small image").text(), "YES");

    tap("清除缓存");
    tap("清空缓存数据");
    EXPECT_TRUE(comesToRead("已经成功清除缓存"));
    savePicture("settings-cleared");
    for (const QString &name : pictures + others)
        EXPECT_EQ(Files::exists(caches + name), others.contains(name)) << qPrintable(name);
    EXPECT_TRUE(QFile::exists(download) && !QFile::exists(leftover));

    skipTime(3);
    tap("关于");
    EXPECT_TRUE(comesToReadPart("已是最新版本"));
}

TEST_F(UnlaunchedShopTest, aNewerVersionIsOfferedAtTheLaunchAndInTheSettings)
{
    // The values are raw JSON, hence the quotes inside them. The rule has to precede the launch
    // and to last, as the new version is offered again in the settings.
    shop.on("get_time").set("/version", R"("9.0.0")").set("/updateMsg", R"("更快了")").always();
    launch();
    EXPECT_TRUE(comesToRead("发现新版本"));
    tap("稍后再说");

    open("setting://");
    EXPECT_TRUE(comesToRead("NEW"));
    savePicture("settings-new");
    tap("关于");
    EXPECT_TRUE(comesToRead("V9.0.0版本更新信息\n\n更快了"));
    EXPECT_TRUE(reads("我要升级到V9.0.0"));
    savePicture("about");
}

TEST_F(ShopTest, helpPagesLeadToEachOtherAndOutlastAFailure)
{
    open("help://");
    EXPECT_TRUE(comesToRead("退换货"));
    savePicture("help");
    tapInPage("给我们写邮件");
    EXPECT_TRUE(eventually([] { return device::StandIns::record().contains("mailto:help@cs.velora.invalid"); }));

    shop.on("list_cms_info").where("pageid", "36499").error(7, "系统繁忙");
    tapInPage("退换货");
    EXPECT_TRUE(comesToRead("系统繁忙"));

    // The failed topic must leave the page usable, so that another link on it still works.
    tapInPage("配送与签收");
    EXPECT_TRUE(comesToRead("还能修改收货人吗？"));
    savePicture("help-topic");
}

TEST(AccountRules, theSkyIsLightFromSevenToSeven)
{
    // Seven in the morning already counts as day, seven in the evening no longer does.
    for (const auto &[hour, isDay] : { std::pair { 6, false }, { 7, true }, { 18, true }, { 19, false } })
        EXPECT_STREQ(skyAtHour(hour), isDay ? "myvl-day" : "myvl_night") << hour;
}

TEST(AccountRules, theNineNineChannelIsAskedOnceAfterEachRestocking)
{
    const auto at = [](int hour, int day = 2) { return QDateTime(QDate(2014, 9, day), QTime(hour, 30)); };
    const struct {
        QDateTime last;
        // The current time is half past this hour on the 2nd. Without an earlier request that day,
        // 11:30 is due and 10:30 is not. After one at 10:30 the channel is due at 12:30 but not at
        // 11:30; after one at 11:30 it is due at 15:30, and after one at 15:30 not even at 20:30.
        int hour;
        bool isDue;
    } cases[] = { { {}, 10, false }, { {}, 11, true }, { at(16, 1), 10, false }, { at(16, 1), 11, true },
        { at(10), 11, false }, { at(10), 12, true }, { at(11), 14, false }, { at(11), 15, true },
        { at(15), 20, false } };
    for (const auto &[last, hour, isDue] : cases)
        EXPECT_EQ(NineNineNews::isNeedUpdate(last, at(hour)), isDue) << qPrintable(last.toString()) << ", " << hour;
}

TEST_F(AccountTabTest, withoutASummaryTheCustomerIsStillLoggedInAndCanLogOut)
{
    logIn("lin");
    // The summary fails once, so the first opening has to do without it and the second one gets
    // it.
    shop.on("get_myvelora_info").error(7);
    openTab();
    EXPECT_FALSE(reads("登录"));
    savePicture("account-no-summary");
    openTab();
    ASSERT_TRUE(reads("128.50"));

    logIn("new");
    // With the session lapsed no summary comes for the new customer, and the former customer's
    // figures must not fill the gap. Logging out has to work even so.
    shop.expireSessions();
    openTab();
    EXPECT_FALSE(reads("登录"));
    for (const char *ofTheFormer : { "128.50", "金卡会员" })
        EXPECT_FALSE(reads(ofTheFormer));
    scrollTo("退出登录");
    tap("退出登录");
    EXPECT_TRUE(ceasesToRead("退出登录"));
    EXPECT_FALSE(VLUserInfo::sharedUserInfo().isUserLogin());
}

TEST_F(AccountTabTest, whoseLoginHasLapsedIsGreetedAsAGuest)
{
    logIn("lin");
    openTab();
    ASSERT_TRUE(reads("林小满"));
    shop.expireSessions();
    // Here the lapse is noticed on the return to the foreground, which turns the tab back into a
    // guest's.
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground();
    EXPECT_TRUE(comesToRead("登录"));
    waitForReplies();
    EXPECT_FALSE(reads("林小满"));
    EXPECT_FALSE(hasDot("福利社"));
}

TEST_F(AccountTabTest, aLateLogoutDoesNotEndTheNextSession)
{
    logIn("lin");
    openTab();
    auto late = shop.on("logout_user").body(R"({"errorCode":0})").hold();
    scrollTo("退出登录");
    tap("退出登录");
    // The logout must have reached the shop before the next login; otherwise its answer would not
    // be a late one.
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    logIn("new");
    // The answer belongs to the session of the former customer and must leave the new one alone.
    late.release();
    waitForReplies();
    EXPECT_TRUE(VLUserInfo::sharedUserInfo().isUserLogin());
}

TEST_F(AccountTabTest, helpThatFailsToComeCanBeAskedForAgain)
{
    shop.on("list_cms_info").where("pageid", "36496").error(7);
    const qsizetype before = sent("list_cms_info").size();
    push(make<H5HelpViewController>());
    tap("刷新一下");
    EXPECT_TRUE(ceasesToRead("刷新一下"));
    // One request failed and one came from the retry; a higher number would mean that the page
    // asks more often than it is told to.
    EXPECT_EQ(sent("list_cms_info").size(), before + 2);
}

TEST_F(ShopTest, thePreviewDateIsStoredAsSecondsOrAsZero)
{
    const std::pair<QString, qint64> cases[]
        = { { "201409030809", QDateTime(QDate(2014, 9, 3), QTime(8, 9)).toSecsSinceEpoch() }, { "0", 0 },
              { "明天", 0 } };
    for (const auto &[typed, seconds] : cases) {
        // The old value differs from zero, so a zero found afterwards was really written by the
        // page.
        UserDefaults::set("mix_preview_date", 1);
        show("preview-date");
        typeInto("请按照年月日时分的格式输入 201409030809", typed);
        savePicture("preview-date");
        tap("保存");
        EXPECT_TRUE(comesToRead("保存成功"));
        EXPECT_EQ(UserDefaults::value("mix_preview_date").integer(), seconds);
        tap("OK");
        goBack();
    }
}
