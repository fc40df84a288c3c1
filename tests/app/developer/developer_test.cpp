/*
 * Works the developer's screens as a customer would, by tapping what can be read, and checks what
 * is then shown, sent or stored. The fixture adds a second local server to the shop's, so that a
 * test can move the client there and read what it is sent. The last parts leave the menu and check
 * the masking of links, the count of traffic by action and the log of tabs and screens. The steps
 * within a test build on one another, since the texts and fields they look for come from the step
 * before.
 */
#include "base/configuration.h"
#include "base/files.h"
#include "base/notices.h"
#include "core/logs/statistics_manager.h"
#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "core/request/ml_service.h"
#include "core/session/user_info.h"
#include "device/stand_ins.h"
#include "shell/developer/action_menu.h"
#include "shell/links/router.h"
#include "support/local_server.h"
#include "support/shop_test.h"

#include <QClipboard>
#include <QGuiApplication>
#include <gmock/gmock.h>

namespace {

using testing::HasSubstr;
using testing::Not;

struct Developer : ShopTest {
    static bool isMenuShown() { return ActionMenu::sharedMenu().isInWindow(); }
    // Under the name localhost the address leads to the same machine, yet its host is no longer
    // written as 127.0.0.1.
    QString otherApi() const { return other.url("/index.php").replace("127.0.0.1", "localhost"); }

    // What the other server is sent when the client asks for something.
    std::string requestToOther()
    {
        VLMLService::readWithAction("list_cart", {}, {});
        EXPECT_TRUE(eventually([&] { return !other.requests().isEmpty(); }));
        // If nothing came, value(0) gives an empty request instead of failing on an empty list.
        // The expectation above has then already failed, so an empty target cannot pass for one
        // without a token.
        return other.requests().value(0).target.toStdString();
    }

    // Finds the field by the text it holds now, so old must tell it from the other fields in
    // front. An assertion that fails here leaves this function but not the test that called it.
    static void replaceField(const QString &old, const QString &text)
    {
        const auto holdsIt = [&](ui::View &view) {
            const auto *field = dynamic_cast<ui::TextField *>(&view);
            return field && field->text() == old;
        };
        // The cast is sound because holdsIt accepts nothing but text fields, and a null result
        // stays null for the assertion.
        auto *const field = static_cast<ui::TextField *>(frontView(holdsIt));
        ASSERT_TRUE(field);
        field->setText(text);
    }

    LocalServer other;
};

}

TEST_F(Developer, anotherServerNeverGetsTheOldToken)
{
    const Value server = Value::dictionary({ { "name", "ST" }, { Prefix::Api, otherApi() } });
    // The row "ST" comes from this setting, so it is laid over the configuration before the menu
    // opens.
    Configuration::overlay(Value::dictionary({ { "other_servers", Value::list({ server }) } }));
    logIn("lin");
    const QString token = VLUserInfo::sharedUserInfo().tokenId;
    show("developer-menu");
    tap("ST");
    EXPECT_THAT(requestToOther(), testing::AllOf(HasSubstr("action=list_cart"), Not(HasSubstr("token"))));
    // Choosing "MAPI" must leave the customer with the token he had before "ST", so the switch may
    // withhold the token but not lose it.
    tap("MAPI");
    EXPECT_EQ(VLUserInfo::sharedUserInfo().tokenId, token);
}

TEST_F(Developer, aCustomServerNeedsAllFieldsAndGetsNoTokenEither)
{
    logIn("lin");
    // The present addresses are kept for two uses: to find the field that shows one, and to prove
    // later which of them changed.
    const QString api = Client::prefix(Prefix::Api);
    const QString checkout = Client::prefix(Prefix::Checkout);
    show("developer-menu");
    savePicture("menu");
    tap("自定义");
    replaceField(api, "");
    tap("SAVE");
    EXPECT_TRUE(comesToRead("输入框不能为空!"));
    savePicture("menu-custom");
    // A refused form must not have saved a part of itself.
    EXPECT_EQ(Client::prefix(Prefix::Api), api);

    // The field was emptied above, so it is now found by its empty text.
    replaceField("", otherApi());
    tap("SAVE");
    EXPECT_TRUE(comesToRead("自定义接口保存成功!"));
    EXPECT_THAT(requestToOther(), Not(HasSubstr("token")));
    // One field was edited, and saving the form must leave the address of the other as it was.
    EXPECT_EQ(Client::prefix(Prefix::Checkout), checkout);
    // After a success the form goes away by itself, within these two seconds.
    skipTime(2);
    EXPECT_FALSE(reads("SAVE"));
}

TEST_F(Developer, menuClaimsAVersionAndMakesUpAPush)
{
    Heard<Value> pushes;
    observe(actionMenuPushNotice, pushes);
    show("developer-menu");
    // The row is found by its beginning, because the rest of it names the version now claimed.
    tap(texts().filter("build: ").first());
    tap("4.8.0");
    EXPECT_EQ(Client::version(), "4.8.0");

    constexpr QPointF FieldForPush(100, 45);
    tapAt(FieldForPush);
    // The quote in the middle would end a JSON string too early. The menu still closes, but no
    // notice of a push may go out.
    type("a\"b");
    tap("PUSH");
    EXPECT_FALSE(isMenuShown());
    EXPECT_EQ(pushes.count(), 0);
    show("developer-menu");
    // The field is found by the text typed before, which also shows that the menu keeps it while
    // closed.
    replaceField("a\"b", "about://");
    tap("PUSH");
    EXPECT_EQ(pushes.next().at("msg_dic.goto_page").text(), "about://");
}

TEST_F(Developer, menuOpensAtAPinchAndClosesAtATapAPinchOrEsc)
{
    static constexpr QPointF BesideItsRows(200, 300);
    const std::function<void()> ways[] = { [] { tapAt(BesideItsRows); }, [] { ui::Customer::pressKey(Qt::Key_Escape); },
        [] {
            ui::Finger::pinch(BesideItsRows, 1.1);
            ui::Finger::pinch(BesideItsRows, 1.1);
        } };
    // Before each way of closing, 0.9 must leave the menu shut and 0.8 must open it, so the limit
    // lies between the two. These are assertions because closing a menu that did not open would
    // prove nothing.
    for (const auto &close : ways) {
        ActionMenu::handleGesture(0.9);
        ASSERT_FALSE(isMenuShown());
        ActionMenu::handleGesture(0.8);
        skipTime(1);
        ASSERT_TRUE(isMenuShown());
        close();
        skipAnimations();
        EXPECT_FALSE(isMenuShown());
    }
}

TEST_F(Developer, requestListKeepsTheLastTenAndShowsNoSecret)
{
    // The value of back is an encoded link with a token of its own, b?token=S5, and so it is
    // masked whole. The action and n are no secrets and stay readable.
    const QString secret = "http://a/?action=x&token_id=S1&new_password=S2&vcode=S3&id_card=S4&back=b%3Ftoken%3DS5&n=7";
    const QString masked = "http://a/?action=x&token_id=***&new_password=***&vcode=***&id_card=***&back=***&n=7";
    for (int number = 0; number < 10; ++number)
        ActionMenu::addRequestURL("http://a/?n=" + QString::number(number));
    // This is the eleventh link after n=0 to n=9, and the list below must still have ten rows.
    ActionMenu::addRequestURL(secret);
    show("developer-menu");
    ui::Customer::drag({ 300, 300 }, { 100, 300 });
    skipAnimations();
    savePicture("menu-requests");
    const auto &list = *findView<AMTableView>();
    EXPECT_EQ(list.tableView().numberOfRows(0), 10);
    // The newest link comes first. It is too long for one line and makes its row higher than the
    // 50 of the short link beneath.
    EXPECT_GT(list.tableView().rectOfRow({ 0, 0 }).height(), 50);
    EXPECT_EQ(list.tableView().rectOfRow({ 0, 1 }).height(), 50);

    tap(masked);
    tap("复制链接");
    EXPECT_TRUE(comesToRead("链接复制成功!"));
    EXPECT_EQ(QGuiApplication::clipboard()->text(), masked);
    tap(masked);
    tap("邮件发送");
    // The link also leaves the program by mail, so the recorded mailto: must not hold the first
    // secret either.
    EXPECT_THAT(
        device::StandIns::record().join(' ').toStdString(), testing::AllOf(HasSubstr("mailto:"), Not(HasSubstr("S1"))));
    tap(masked);
    tap("查看参数");
    EXPECT_TRUE(
        comesToRead("http://a/?\naction=x\ntoken_id=***\nnew_password=***\nvcode=***\nid_card=***\nback=***\nn=7"));
    savePicture("menu-parameters");
    tap("关闭");
    EXPECT_TRUE(comesToRead("PUSH"));
}

TEST(DeveloperLists, hideSecretsUnderEveryNameThatTheServicesUse)
{
    for (const QString name : { "payment_psd", "verify", "captcha", "captcha_key", "pwd", "auth_code", "third_session",
             "cust_third_id", "ali_user_id", "openid", "access_token", "coupon_number", "win_tel" }) {
        // Names are compared whole: for "verify", the value 7 is masked while verify_type=1 before
        // it stays. Inside burl the same name is encoded, and there the whole value gives way to
        // the stars.
        EXPECT_EQ(withoutSecrets("http://a/?verify_type=1&" + name + "=7"), "http://a/?verify_type=1&" + name + "=***");
        EXPECT_EQ(withoutSecrets("http://a/?burl=b%3F" + name + "%3D7"), "http://a/?burl=***");
    }
}

TEST_F(Developer, replyInspectorAsksForTheReadableFormat)
{
    show("request-answer");
    // Once the answer can be read, the request must have gone out, and lastRequest has something
    // to find.
    EXPECT_TRUE(comesToReadPart("errorCode"));
    EXPECT_EQ(lastRequest("get_time").value("result_format"), "3");
}

TEST_F(Developer, crashEndsTheProgramWithStatusZero)
{
    // In this style the child starts the test program anew. A plain fork would take along the
    // calling thread alone, without the others that may be running.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    show("developer-menu");
    EXPECT_EXIT(tap("Crash"), testing::ExitedWithCode(0), "");
}

TEST_F(Developer, trafficIsCountedWrittenAndShown)
{
    const Value idle = Value::dictionary({ { "action", "idle" }, { "count", 0 }, { "usage", 2.5 } });
    const Value logs = Value::dictionary({ { "idle", idle } });
    Files::writeValue(StatisticsManager::path(), Value::dictionary({ { "logs", logs } }));
    make<StatisticsManager>();
    EXPECT_EQ(Files::readValue(StatisticsManager::path())["logs"].count(), 0); // It had no version.

    // The same logs now carry a version and are kept, so idle and its 2.5 turn up on the screen
    // below.
    Files::writeValue(StatisticsManager::path(), Value::dictionary({ { "version", "1.0" }, { "logs", logs } }));
    StatisticsManager &counter = StatisticsManager::sharedMagager();
    // The two requests for list_cart make 1024 + 512 = 1536 bytes, shown as 1.5 for 2 requests, or
    // 0.75 each, rounded to 0.8. The picture's link has no action and gets no entry. With a count
    // of 0, idle must show a mean of 0.0 and not divide by it.
    counter.addBytes(1024, "http://a/?action=list_cart&b=1");
    counter.addBytes(512, "http://a/?action=list_cart");
    counter.addBytes(512, "http://a/picture.jpg");
    EXPECT_EQ(Files::readValue(StatisticsManager::path())["logs"].count(), 1);
    // New counts are not written at once: the file still has one entry before this wait and two
    // after it.
    skipTime(31);
    EXPECT_EQ(Files::readValue(StatisticsManager::path())["logs"].count(), 2);

    show("traffic");
    ASSERT_TRUE(comesToRead("list_cart"));
    savePicture("traffic");
    EXPECT_THAT(texts(), testing::IsSupersetOf(QStringList { "2", "1.5", "0.8", "0", "2.5", "0.0" }));
    EXPECT_LT(static_cast<ui::Label *>(ui::Customer::viewReading("list_cart"))->textColor().lightness(), 100);
}

TEST_F(ShopTest, theLogKnowsFromWhichTabOrScreenTheCustomerComes)
{
    const auto logged = [] { return UserOperateLog::getUserLogData().toStdString(); };
    // The order matters, since a step is logged with the tab before it as its source. Category
    // comes twice, first from Search and then from Account, and must be logged with both.
    for (const Tab tab : { Tab::Search, Tab::Category, Tab::Cart, Tab::Account, Tab::Category })
        selectTab(tab);
    for (const char *step : { "tab=分类#source=搜索", "tab=购物车#source=分类", "tab=我的Velora#source=购物车",
             "tab=分类#source=我的Velora", "[1001][]" })
        EXPECT_THAT(logged(), HasSubstr(step));

    VLUIUtils::actionForLinkURL("about://");
    skipAnimations();
    VLUIUtils::actionForLinkURL("history://");
    EXPECT_THAT(logged(), testing::AllOf(HasSubstr("[1004][4052]"), HasSubstr("[1044][4048]")));

    skipAnimations();
    VLUIUtils::actionForLinkURL("feedback://");
    skipAnimations();
    EXPECT_EQ(UserOperateLog::getLogPageDataFromClass(VLUIUtils::topScreen()).curLogPageNum, LogPage::Feedback);
}
