#include "core/request/identity.h"
#include "support/shop_test.h"
#include "ui/web/web_page.h"

namespace {

class PartnerTest : public ShopTest {};

TEST_F(PartnerTest, itsSiteAsksForTheLoginAndSellsATicket)
{
    // This failure is spent on the first request, so the tap on 刷新 gets the ordinary reply without
    // a reset.
    shop.on("lottery_redirect_to_html5").status(503);
    open("lottery://actionid=2");
    tap("刷新");
    ASSERT_TRUE(comesToReadPart("大乐透"));
    savePicture("lottery-home");
    tapInPage("去选号");
    tapInPage("机选");
    ASSERT_TRUE(comesToRead("1 注，2 元"));
    tapInPage("演示支付");
    typeLogin("lin", "velora1");
    // The login comes between choosing and paying; the chosen ticket must outlast it, and paying
    // takes a second tap.
    ASSERT_TRUE(comesToRead("1 注，2 元"));
    tapInPage("演示支付");
    ASSERT_TRUE(comesToReadPart("未开奖"));
    savePicture("lottery-orders");

    for (const sampleshop::Request &request : shop.requests("/lottery/"))
        EXPECT_FALSE(request.address.contains(Utilities::vlUniqueIdentifier()));
    // Escape goes back inside the page while it has somewhere to go, and closes the view after
    // that.
    ui::Customer::pressKey(Qt::Key_Escape);
    ASSERT_TRUE(comesToReadPart("仅为演示"));
    tapInPage("我的彩票");
    ASSERT_TRUE(comesToReadPart("未开奖"));
    ui::Customer::pressKey(Qt::Key_Escape);
    ASSERT_TRUE(comesToReadPart("仅为演示"));
    ui::Customer::pressKey(Qt::Key_Escape);
    EXPECT_TRUE(eventually([] { return !findView<ui::WebPage>(); }));
}

TEST_F(PartnerTest, actionOneIsTheListOfTicketsAndAPageThatFailsLeavesAWayBack)
{
    logIn("lin");
    open("lottery://actionid=1");
    EXPECT_TRUE(comesToReadPart("中奖 200.00 元"));
    ui::Customer::pressKey(Qt::Key_Escape);
    EXPECT_TRUE(eventually([] { return !findView<ui::WebPage>(); }));

    shop.on("/lottery/home.html").status(503);
    open("lottery://actionid=2");
    // The request is awaited first, since a page that has not begun to load is not loading either.
    ASSERT_TRUE(eventually([&] { return !shop.requests("/lottery/home.html").isEmpty(); }));
    ASSERT_TRUE(eventually([] { return !findView<ui::WebPage>()->isLoading(); }));
    EXPECT_TRUE(eventually([] {
        tapPicture("nav_back");
        return !findView<ui::WebPage>();
    }));
}

TEST_F(PartnerTest, aTicketsPageGetsItsFieldsInItsOwnQueryAndItsLinksAreRouted)
{
    const QString address = shop.address("/m/ticket.php?from=a%20b#top");
    shop.on("list_cms_info").set("/ret/0/content/value/0/h5_url", '"' + address.toUtf8() + '"');
    // What follows the bar becomes lottery_id, so "6&x 1" must arrive as 6%26x%201 and not split
    // the query.
    open("ticket://page_id=3601|6&x 1");
    ASSERT_TRUE(comesToRead("中奖了怎么办？"));
    EXPECT_TRUE(reads("彩票玩法"));
    savePicture("lottery-rules");
    const QString sent = lastRequest("/m/ticket.php").address;
    // The address keeps its own query as it was encoded, the new fields follow it, and #top stays
    // behind.
    EXPECT_TRUE(sent.startsWith("/m/ticket.php?from=a%20b&lottery_id=6%26x%201&udid=")) << qPrintable(sent);
    EXPECT_EQ(shop.requests("/m/ticket.php").size(), 1);

    tapInPage("带上幸运小熊");
    EXPECT_TRUE(comesToReadPart("小熊挂件"));
}

TEST_F(PartnerTest, aReplyWithoutAnAddressThatAnswersCanBeAskedForAgain)
{
    shop.on("lottery_redirect_to_html5").remove("/lottery_partner");
    open("lottery://actionid=2");
    tap("刷新");
    EXPECT_TRUE(comesToReadPart("大乐透"));
    goBack();

    // Here the reply is whole, but its address does not answer.
    shop.on("lottery_redirect_to_html5").set("/lottery_partner", R"("http://localhost:1/")");
    open("lottery://actionid=2");
    tap("刷新");
    EXPECT_TRUE(comesToReadPart("大乐透"));
    goBack();

    shop.on("list_cms_info").remove("/ret/0/content/value/0/h5_url");
    open("ticket://page_id=3601|5");
    waitForReplies();
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("中奖了怎么办？"));
}

}
