#include "base/debug.h"
#include "base/files.h"
#include "base/notices.h"
#include "core/session/user_info.h"
#include "features/lottery/betting/per_information_ctrller.h"
#include "features/lottery/betting/success_lotty_view_controller.h"
#include "sampleshop/state/account/customer.h"
#include "shell/app_notices.h"
#include "support/local_server.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/web/web_page.h"

#include <QDirIterator>

namespace {

constexpr auto Submit = "lottery_submit_order";
constexpr auto Status = "lottery_get_user_status";
constexpr auto Detail = "lottery_get_order_detail";
// Eighteen characters, the last of them the check character X. Both this and the mobile number are
// searched for in the logs and files, so they have to be written exactly as they are typed.
constexpr auto IdCard = "11010119900101123X";
constexpr auto Mobile = "13511117777";
constexpr auto PayReminder = "温馨提示 请你继续付款，超过24小时订单会自动取消";

class BettingTest : public ShopTest {
protected:
    static void openBetting()
    {
        show("betting");
        ASSERT_TRUE(comesToRead("红球，选 6 个"));
        page = findView<ui::WebPage>();
    }

    // Needs openBetting() first, which sets the page. Relative addresses work as well as bet
    // links.
    static void follow(const QString &link) { leadPage(*page.get(), link); }

    // Joins the contents of the files beneath the parent of the documents folder, so that a single
    // search covers them. Flushing comes first, since data still waiting to be written would be
    // overlooked.
    static QString allFiles()
    {
        Files::flush();
        QByteArray all;
        for (QDirIterator files(Files::documents() + "/..", QDir::Files, QDirIterator::Subdirectories);
             files.hasNext();)
            all += Files::read(files.next());
        return all;
    }

    // Weak, so that the fixture does not keep a page alive whose screen has been left. It is
    // shared by the static helpers and renewed by each openBetting().
    static inline Weak<ui::WebPage> page;
};

// The order of the checks shows in the rows: with everything empty the name is reported, and with
// an empty ID card and a mobile number of ten digits the number comes before the card. Blanks at
// the start of the number are forgiven, and cards of 15 digits are accepted beside those of 18
// characters.
TEST(Claimant, theFirstMistakeIsNamed)
{
    const struct {
        QString name, idCard, mobile, mistake;
    } cases[] = {
        { " ", IdCard, " 13511117777", "" },
        { "林", "110101900101123", "18011117777", "" },
        { "", "", "", "姓名不能为空" },
        { "林", "", "1351111777", "手机号码不能少于11位" },
        { "林", IdCard, "1|511117777", "手机号码输入不正确" },
        { "林", IdCard, "17011117777", "手机号码输入不正确" },
        { "林", IdCard, "135111177778", "手机号码输入不正确" },
        { "林", "11010119900101123", Mobile, "身份证号码长度应该为15位或18位。" },
        { "林", "11010190010112X", Mobile, "身份证15位" },
        { "林", "1101011990010112XX", Mobile, "身份证15位" },
    };
    for (const auto &[name, idCard, mobile, mistake] : cases) {
        const QString found = claimantMistake({ .cust_name = name, .id_card = idCard, .win_tel = mobile });
        // No mistake is a null string, not merely an empty one. The others are compared by their
        // beginning, as the full message may go on.
        EXPECT_TRUE(mistake.isEmpty() ? found.isNull() : found.startsWith(mistake))
            << qPrintable(idCard + ' ' + mobile);
    }
}

TEST_F(BettingTest, aGuestBetsLogsInFillsTheFormAndPaysJustThatBet)
{
    openBetting();
    // Six red numbers and then the blue one, 07. One bet costs 2 yuan, so a multiple of 3 makes
    // the 6 yuan that the page shows.
    for (const char *number : { "17", "19", "22", "25", "28", "33", "07" })
        tapInPage(number);
    typeInPage("1 至 99", "3");
    ASSERT_TRUE(comesToRead("1 注，6 元"));
    savePicture("lottery-bet");
    tapInPage("立即投注");
    ASSERT_TRUE(comesToReadPart("登录"));
    // A second bet arrives while the first waits for the login, and another while it waits for the
    // form. Neither may replace it, nor may the page's move to home.html lose it: the ticket is
    // expected with the first numbers and the multiple 3.
    follow("velora://lotid=6&MultiNum=50");
    typeLogin("new", "velora1");
    ASSERT_TRUE(comesToRead("完善领奖信息"));
    follow("velora://lotid=39&MultiNum=99");
    follow("home.html");

    // With verbose output on, the log shows as much as it can. Capturing starts before the
    // personal data is typed and ends after the order, so that whatever was printed in between is
    // searched.
    setVerbose(true);
    testing::internal::CaptureStderr();
    typeInto("提交后不可更改", "王&明\n");
    typeInto("领奖凭证，不可更改", IdCard + QString('\n'));
    tap("提交");
    EXPECT_TRUE(comesToRead("手机号码不能少于11位"));
    skipTime(3);
    typeInto("中大奖及时通知", Mobile);
    savePicture("lottery-form");
    tap("提交");
    EXPECT_TRUE(comesToRead("6.00元"));
    EXPECT_TRUE(reads(PayReminder));
    savePicture("lottery-success");
    const QString logs = QString::fromStdString(testing::internal::GetCapturedStderr()) + allFiles();
    EXPECT_FALSE(logs.contains(IdCard) || logs.contains(Mobile));

    tap("立即支付");
    tapInPage("演示支付");
    tapInPage("立即支付");
    ASSERT_TRUE(comesToRead("支付成功"));
    savePicture("lottery-paid");
    EXPECT_EQ(lastRequest("paycenter").value("order_type"), "2");
    const sampleshop::Customer customer = shop.customer("new");
    ASSERT_EQ(customer.tickets.size(), 1);
    EXPECT_EQ(customer.tickets[0].numbers, "17 19 22 25 28 33 | 07");
    EXPECT_EQ(customer.tickets[0].multiple, 3);
    EXPECT_NE(customer.tickets[0].paid, 0);
    EXPECT_EQ(customer.claimant->name, "王&明");

    tapInPage("查看订单");
    EXPECT_TRUE(comesToRead("查看彩票订单"));
    goBack();
    goBack();
    ASSERT_TRUE(comesToRead("投注成功"));
    // Checked twice: at once, when an old offer could still be standing, and again after the
    // shop's reply, which must not bring it back for a paid order.
    EXPECT_FALSE(reads("立即支付"));
    waitForReplies();
    EXPECT_FALSE(reads("立即支付"));
    EXPECT_FALSE(reads(PayReminder));
    savePicture("lottery-success-paid");
    tap("查看彩票订单");
    EXPECT_TRUE(comesToRead("出票成功"));
    // The card keeps three characters at each end, with twelve stars for the rest of its eighteen.
    EXPECT_TRUE(reads("王&明,110************23X,13511117777"));
}

TEST_F(BettingTest, onlyALinkThatBeginsSoBetsAndOnlyOneAtATime)
{
    logIn("lin");
    openBetting();
    follow("bet.html?visitor=velora://lotid=6");
    // The page has to be requested a second time and finish loading first; otherwise the check
    // that no status was asked for could pass too early.
    ASSERT_TRUE(eventually([&] { return shop.requests("/lottery/bet.html").size() == 2 && !page.get()->isLoading(); }));
    EXPECT_TRUE(sent(Status).isEmpty());

    auto order = shop.on(Submit).hold();
    follow("velora://lotid=5&MultiNum=2");
    ASSERT_TRUE(eventually([&] { return order.hits() == 1; }));
    follow("velora://lotid=6&MultiNum=9");
    order.release();
    // Twice 2 yuan, so it is the first link's bet. The second one, with a multiple of 9, came
    // while the order was held and was dropped.
    EXPECT_TRUE(comesToRead("4.00元"));
    EXPECT_EQ(sent(Submit).size(), 1);
    EXPECT_EQ(lastRequest(Submit).value("user_new"), "0");
}

// Three ways in which a bet can end early: an error from the shop, leaving the form, and an order
// that is refused. After each of them the next link has to work, so the mark that a bet is running
// must be cleared every time.
TEST_F(BettingTest, aBetThatFailsOrIsGivenUpMakesRoomForTheNext)
{
    logIn("new");
    openBetting();
    shop.on(Status).error(7, "系统繁忙");
    follow("velora://lotid=5");
    ASSERT_TRUE(comesToRead("系统繁忙"));
    skipTime(3);
    follow("velora://lotid=5");
    ASSERT_TRUE(comesToRead("完善领奖信息"));
    goBack();
    EXPECT_TRUE(sent(Submit).isEmpty());

    logIn("lin");
    follow("velora://lotid=77");
    ASSERT_TRUE(comesToRead("投注信息有误，请重新选号"));
    follow("velora://lotid=6");
    EXPECT_TRUE(comesToRead("福彩 3D"));
}

TEST_F(BettingTest, whoHasLeftWhileTheShopWasAskedBetsNoMore)
{
    logIn("lin");
    openBetting();
    auto status = shop.on(Status).hold();
    page.get()->run("location.href = 'velora://lotid=5'");
    ASSERT_TRUE(eventually([&] { return status.hits() == 1; }));
    // The reply is released right after the key, so that it meets a screen that is just being
    // left. It must not go on to submit the order.
    withInstantReplies([&] {
        ui::Customer::pressKey(Qt::Key_Escape);
        status.release();
    });
    waitForReplies();
    EXPECT_TRUE(sent(Submit).isEmpty());
}

// The success screen belongs to the tab where the bet began. Whoever is on another tab meanwhile
// gets a notice, and finds the screen on returning.
TEST_F(BettingTest, aBetThatIsPlacedBehindAnotherTabIsShownInItsOwn)
{
    logIn("lin");
    openBetting();
    auto order = shop.on(Submit).hold();
    page.get()->run("location.href = 'velora://lotid=5'");
    ASSERT_TRUE(eventually([&] { return order.hits() == 1; }));
    VLUIUtils::tabBarSelectIndex(Tab::Cart);
    order.release();
    ASSERT_TRUE(comesToRead("投注已提交，请到“我的订单”查看"));
    EXPECT_FALSE(reads("投注成功"));
    tap("确定");
    selectTab(Tab::Home);
    EXPECT_TRUE(comesToRead("投注成功"));
}

TEST_F(BettingTest, whoRegistersInTheLoginsPlaceCanBet)
{
    VLUserInfo::sharedUserInfo().h5LoginStatus = 1;
    openBetting();
    follow("velora://lotid=5");
    registerOnPage(Mobile);
    // Registering took the login's place, so the customer is back at the numbers without a bet and
    // follows the link anew.
    goBack();
    ASSERT_TRUE(comesToRead("红球，选 6 个"));
    follow("velora://lotid=5");
    EXPECT_TRUE(comesToRead("完善领奖信息"));
}

TEST_F(BettingTest, onlyThePartnerBets)
{
    const QByteArray bet = "velora://lotid=6&MultiNum=99";
    LocalServer stranger;
    stranger.on("/jump", { "<script>location = '" + bet + "'</script>" });
    stranger.on("/top", { "<script>top.location = '" + bet + "'</script>" });
    stranger.on("/away", { .status = 302, .headers = { { "Location", bet } } });
    const auto framing = [&](const QString &path) {
        // The sandbox lets the frame run scripts and lead the whole page elsewhere without a tap,
        // which "/top" tries. The other path keeps to its own frame.
        constexpr auto Frame = "<iframe src='%1' sandbox='allow-scripts allow-top-navigation'></iframe>";
        return "document.body.insertAdjacentHTML('beforeend', `" + QString(Frame).arg(stranger.url(path)) + "`)";
    };
    const auto leadingTo = [&](const QString &path) { return "location = '" + stranger.url(path) + "'"; };

    logIn("lin");
    for (const QString &lure : { framing("/jump"), framing("/top"), leadingTo("/jump"), leadingTo("/away") }) {
        openBetting();
        const qsizetype before = stranger.requests().size();
        // The numbers are compared with those before each attempt, because the shop's record goes
        // on growing through the loop.
        const qsizetype betsBefore = sent(Status).size();
        page.get()->run(lure);
        ASSERT_TRUE(eventually([&] { return stranger.requests().size() > before; }));
        // That nothing happens cannot be waited for, so a bet gets 0.7 seconds to show itself
        // after the stranger's page was requested.
        runFor(0.7);
        EXPECT_EQ(sent(Status).size(), betsBefore) << qPrintable(lure);
        goBack();
    }

    // The address that the shop names may lead on to the partner.
    stranger.on(
        "/entry", { .status = 302, .headers = { { "Location", shop.outsideAddress("/lottery/bet.html").toUtf8() } } });
    // The value is given as JSON text, hence the inner quotes. Passing through a stranger's
    // redirect does no harm here, as the page that finally loads is the partner's and its link may
    // bet.
    shop.on("lottery_redirect_to_html5").set("/lottery_html5", '"' + stranger.url("/entry").toUtf8() + '"');
    openBetting();
    follow("velora://lotid=5");
    EXPECT_TRUE(comesToRead("投注成功"));
}

TEST_F(BettingTest, aBetWaitsForALapsedLoginAndOneWhoseAnswerIsLostSaysWhereToLook)
{
    logIn("lin");
    const qsizetype before = shop.customer("lin").tickets.size();
    openBetting();
    shop.on(Status).error(96);
    // The two rules for the order are used in turn: the first attempt is told that the login has
    // lapsed, and the second, after logging in again, is carried out but its answer is lost.
    shop.on(Submit).error(96);
    shop.on(Submit).hangUp();
    follow("velora://lotid=5");
    typeLogin("lin", "velora1");
    ASSERT_TRUE(eventually([&] { return shop.requests(Submit).size() == 1; }));
    waitForReplies();
    // The field already holds the remembered password, seven dots for "velora1", and a line break
    // is enough to send it.
    typeInto("•••••••", "\n"); // The login remembers the last one.
    EXPECT_TRUE(comesToReadPart("投注可能已经提交"));
    // Exactly one more ticket: the bet was placed although the client could not know, which is why
    // the message says only that it may have been.
    EXPECT_EQ(shop.customer("lin").tickets.size(), before + 1);
}

TEST_F(BettingTest, escapeLeavesAPageThatHasFailedOrIsStillAwaited)
{
    for (const bool fails : { true, false }) {
        auto address
            = fails ? shop.on("lottery_redirect_to_html5").error(7) : shop.on("lottery_redirect_to_html5").hold();
        // Not openBetting(), which would wait for numbers that do not come in either round.
        show("betting");
        ASSERT_TRUE(fails ? comesToRead("页面加载失败")
                          : testing::AssertionResult(eventually([&] { return address.hits() == 1; })));
        ui::Customer::pressKey(Qt::Key_Escape);
        skipAnimations();
        EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 1);
    }
}

TEST_F(BettingTest, everyFailureToGetThePageIsShown)
{
    // In turn: the shop refuses the address, leaves it out of its reply, the page itself fails,
    // and the address leads where no server answers. Each lasts for one attempt, so that "刷新" then
    // gets the real page.
    const QList<std::function<void()>> failures {
        [&] { shop.on("lottery_redirect_to_html5").error(7); },
        [&] { shop.on("lottery_redirect_to_html5").remove("/lottery_html5"); },
        [&] { shop.on("/lottery/bet.html").status(503); },
        [&] { shop.on("lottery_redirect_to_html5").set("/lottery_html5", "\"http://localhost:1/\""); },
    };
    for (const auto &fail : failures) {
        fail();
        show("betting");
        ASSERT_TRUE(comesToRead("页面加载失败"));
        savePicture("lottery-failed");
        tap("刷新");
        ASSERT_TRUE(comesToRead("红球，选 6 个"));
        EXPECT_FALSE(reads("页面加载失败"));
        // Leaves the screen, so that the next round starts with a new one and not with the page
        // just loaded.
        ui::Customer::pressKey(Qt::Key_Escape);
        ASSERT_TRUE(ceasesToRead("红球，选 6 个"));
    }
}

TEST_F(BettingTest, aPaymentThatIsGivenUpIsOfferedAgain)
{
    logIn("lin");
    openBetting();
    follow("velora://lotid=5");
    tap("立即支付");
    ASSERT_TRUE(comesToRead("还需支付"));
    goBack();
    tap("查看彩票订单");
    EXPECT_TRUE(comesToRead("等待到款"));
    EXPECT_TRUE(reads("立即支付"));
    EXPECT_FALSE(reads("金额"));
    savePicture("lottery-unpaid");
}

TEST_F(BettingTest, theDetailOpensThoughTheSuccessPageGotNoReply)
{
    logIn("lin");
    shop.on(Detail).status(503);
    // Opened directly with an existing order, without placing a bet. The failed reply means no
    // payment is offered, but the order's number is enough to open the detail.
    push(make<SuccessLottyViewController>("7200002"));
    waitForReplies();
    EXPECT_FALSE(reads("立即支付"));
    tap("查看彩票订单");
    ASSERT_TRUE(comesToRead("¥200.00"));
    for (const char *text :
        { "开奖号码", "03 08 15 21 26 31 | 09", "03 08 15 21 27 33 | 09", "01 06 12 19 24 30 | 14" })
        EXPECT_TRUE(reads(text)) << text;
    savePicture("lottery-won");
    tap("去选号");
    EXPECT_TRUE(comesToRead("红球，选 6 个"));
}

TEST_F(BettingTest, paymentIsOfferedOnlyByAFreshReplyAndAFailedOneCanBeRepeated)
{
    logIn("lin");
    openBetting();
    follow("velora://lotid=5");
    ASSERT_TRUE(comesToRead("立即支付"));
    tap("查看彩票订单"); // It could be paid there.
    ASSERT_TRUE(comesToRead("等待到款"));
    shop.on(Detail).status(503);
    // Coming back asks the shop again, since the order may have been paid on the detail screen.
    // When that fails, the earlier offer is no longer valid and has to disappear.
    goBack();
    waitForReplies();
    EXPECT_FALSE(reads("立即支付"));
    savePicture("lottery-retry");

    // A reply that arrives but holds an empty order counts as a failure too: the retry line stays,
    // and only the complete answer after it brings the offer back.
    shop.on(Detail).set("/order_detail", "{}");
    tap("加载失败，点击重试");
    waitForReplies();
    EXPECT_FALSE(reads("立即支付"));
    tap("加载失败，点击重试");
    EXPECT_TRUE(comesToRead("立即支付"));
}

}
