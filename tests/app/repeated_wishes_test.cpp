/*
 * Repeats a tap or pull four times while the shop's answer is held back, and checks that one
 * request goes out and that its answer is then shown. Three lists describe the controls as Wish
 * values, which are joined and turned into one named test each. A test logs in, runs the wish's
 * preparation, lets those replies settle and counts what has been sent so far. It then holds
 * further answers, repeats the gesture, compares the count and releases the answer. The lists are
 * built before the tests run, so they hold functions for a test to call and don't touch the shop
 * themselves.
 */
#include "cms/cms_view.h"
#include "cms/components/linked_views.h"
#include "cms/recommendations/guess_you_like_view.h"
#include "features/login/registration/phone_activate_vc.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/tables/table_view.h"

namespace {

constexpr auto Mobile = "13812345678";
constexpr auto ClearFilter = "清空筛选条件";
constexpr auto News = "刚刚上新";

// A control that asks the shop something, and stays within reach until the answer has come.
struct Wish {
    // Also becomes the test's name, so it must be unique across the three lists and made of
    // letters, digits or underscores.
    const char *control;
    const char *action; // What it asks.
    std::function<void(sampleshop::SampleShop &)> prepare; // As "lin", up to the tap …
    std::function<void()> tap; // … or the pull.
    // With null the test ends at the count, as for channelTab and signOnState.
    const char *answer; // A part of what is read then. Null if nothing new is.
    const char *placeOfNews = nullptr; // In the reply, if that has to be told what shows.
};

// googletest finds this by its name and arguments. Without it a failure would show the struct's
// bytes.
void PrintTo(const Wish &wish, std::ostream *out)
{
    *out << wish.control;
}

class RepeatedWishTest : public ShopTest, public testing::WithParamInterface<Wish> {
public:
    static QList<Wish> all() { return inLists() + onPages() + inForms(); }

private:
    static QList<Wish> inLists();
    static QList<Wish> onPages();
    static QList<Wish> inForms();

    static auto opening(const char *link)
    {
        // Keeps the pointer and not the text, which is enough for the string literals passed here.
        return [link](auto &) { open(link); };
    }
    static auto tapping(const char *text)
    {
        return [text] { tap(text); };
    }
    static void pullDown()
    {
        // The finger goes straight down by 300 points, from y 180 to y 480. The animation is
        // skipped so that the next pull starts from rest.
        ui::Customer::drag({ 160, 180 }, { 160, 480 }, 1);
        skipAnimations();
    }
};

QList<Wish> RepeatedWishTest::inLists()
{
    const auto openReviews = [](auto &) {
        open("product://pid=1042");
        tap("好评");
    };
    // The label goes on after the bracket, so it is looked up by its beginning. If no text has it,
    // value(0) gives an empty string.
    const auto tapPraise = [] { tap(texts().filter("好评(").value(0)); };
    const auto tapKeyword = [] {
        findView<ui::TableView>()->setContentOffset({}); // The keywords give way by themselves.
        tap("羊毛大衣");
    };
    const auto openFilter = [](auto &) {
        open("search://key=台灯");
        waitForReplies();
        tap("筛选");
    };
    const auto openOldPanel = [](auto &) {
        show("old-categories");
        tap("潮流女装");
        tap("查看全部潮流女装商品");
        waitForReplies();
        tap("筛选");
    };
    // Holds a copy of the other lambda, since it is called after this function has returned.
    const auto openEndOfOldPanel = [openOldPanel](auto &shop) {
        openOldPanel(shop);
        scrollTo(ClearFilter);
    };
    const auto tapOldCategory = [] { // The panel leaves only the row's left end free.
        tapAt({ 29, ui::Customer::middleOf(*ui::Customer::viewReading("大衣")).y() });
    };
    // Where a second answer would look just like the first, the last column names the value that
    // is replaced, so that its arrival can be read.
    return {
        { "category", "list_category_3st", [](auto &) { selectTab(Tab::Category); }, tapping("手机数码"), "音箱" },
        { "keyword", "all_search", opening("category://cid=1100"), tapKeyword, "羊毛大衣 共" },
        { "filter", "list_search_filter", openFilter, tapping(ClearFilter), News, "/brands/0/Name" },
        { "reviews", "get_product_reviews", openReviews, tapPraise, "面料很舒服" },
        { "oldCategory", "list_category", openOldPanel, tapOldCategory, News, "/products/0/name" },
        { "oldFilter", "list_category", openEndOfOldPanel, tapping(ClearFilter), News, "/products/0/name" },
    };
}

QList<Wish> RepeatedWishTest::onPages()
{
    // The preparation has left the tab, so the first round loads by selecting it and asks again by
    // pulling. Both together must come to one request. In later rounds the tab is already
    // selected.
    const auto pullFreshAccount = [] {
        selectTab(Tab::Account); // Which loads.
        pullDown();
    };
    const auto leaveAccount = [](auto &) {
        selectTab(Tab::Account);
        waitForReplies();
        selectTab(Tab::Home);
    };
    // Builds a page by hand with a single component, a button of 40 by 40 whose link refreshes.
    // The template is JSON text inside another value, as the page gets it in "content".
    const auto composePage = [](auto &) {
        const Value templet = R"({"layoutInfo": [{"component_type": "cms_activitybutton",
            "rect": "local.{0,0,40,40}", "image": "local.refresh", "link_url": "local.local_refresh://"}]})";
        const auto page = make<VLCMSView>(QRectF(0, 0, 320, 400), "3021");
        page->setCmsData(
            Value::dictionary({ { "templetInfo", Value::list({ Value::dictionary({ { "content", templet } }) }) } }));
        const auto screen = blankScreen("页面");
        screen->view().add(page);
        push(screen);
    };
    const auto tapRefresh = [] { tap(*findView<CMSActivityButton>()); };
    const auto turnBackToParcel = [] {
        ui::Customer::drag({ 200, 250 }, { 160, 250 });
        skipTime(1);
    };
    // Both lists fail, so the strip comes up without products and a tap has something to ask for.
    // The faults are set before opening, to be in place when the strip loads.
    const auto openBlankStrip = [](sampleshop::SampleShop &shop) {
        shop.on("list_reco").error(7);
        shop.on("list_product_bestsell").error(7);
        open("express://");
        scrollTo("猜你喜欢");
    };
    const auto tapShare = [] { tapPicture("icon_product_details_share"); };
    const auto tapStrip = [] { tap(*findView<VLGuessYouLikeView>()); };
    return {
        { "channelTab", "channel", opening("chic://"), tapping("男装"), nullptr },
        { "channelOrder", "channel", opening("go://"), tapping("价格"), "¥ 99.00" },
        { "timedSale", "list_cms_info", opening("kill://page_id=3041&seq=2"), pullDown, News,
            "/ret/2/content/value/0/product_name" },
        { "club", "list_cms_info", opening("mybenefits://"), pullDown, News, "/ret/0/content/value/1/link_word" },
        { "signOnState", "get_signon_status", opening("mybenefits://"), pullDown, nullptr },
        { "account", "list_cms_info", leaveAccount, pullFreshAccount, News, "/ret/0/content/value/0/show_word" },
        { "composedPage", "list_cms_info", composePage, tapRefresh, "一盏暖灯" },
        { "share", "/img/", opening("product://pid=1043"), tapShare, "分享到" },
        { "parcel", "get_order_express", opening("express://"), turnBackToParcel, News, "/order_info/SendCompany" },
        { "recommendations", "list_reco", openBlankStrip, tapStrip, "¥ 85.00" },
    };
}

QList<Wish> RepeatedWishTest::inForms()
{
    const auto openActivation
        = [](auto &) { push(make<VLPhoneActivateVC>("13700001111", "velora1", Action<IfNotRegistered>())); };
    const auto openTopUp = [](auto &) { push(screens().topUpAgain(Mobile)); };
    // The field is found by the number that it already shows, and the Return alone confirms it.
    const auto confirmNumber = [] { typeInto(Mobile, "\n"); };
    // The last two rows send the same request from one screen, but what follows differs: the
    // button leads to a confirmation, the number field to a price.
    return {
        { "messages", "news_notification_get", opening("msgcenter://"), tapping("我的消息"), "包裹已经发货" },
        { "activationCode", "reg1", openActivation, tapping("重新发送激活短信"), "激活短信发送成功" },
        { "topUp", "recharge_phone_location", openTopUp, tapping("下一步"), "确认充值信息" },
        { "topUpNumber", "recharge_phone_location", openTopUp, confirmNumber, "¥ 49.50" },
    };
}

}

INSTANTIATE_TEST_SUITE_P(Wishes, RepeatedWishTest, testing::ValuesIn(RepeatedWishTest::all()),
    [](const auto &info) { return info.param.control; });

TEST_P(RepeatedWishTest, isSentOnceAndAnswered)
{
    constexpr int Taps = 4;
    // Within this test, tap is the wish's own gesture and hides the helper of that name.
    const auto &[control, action, prepare, tap, answer, placeOfNews] = GetParam();
    logIn("lin");
    prepare(shop);
    waitForReplies();
    // The preparation may have sent the same action already. If it was 1 before and is 2 after
    // four taps, the difference is the 1 expected.
    const qsizetype before = sent(action).size();
    // Repeated requests are held as well, so that a second one is counted and doesn't end the
    // waiting early.
    auto late = shop.on(action).always().hold();
    // The added quotes make the text a JSON string.
    if (placeOfNews)
        late.set(placeOfNews, '"' + QByteArray(News) + '"');
    for (int count = 0; count < Taps; ++count) {
        tap();
        // The request has to be at the shop before the next tap, so that the later taps fall into
        // the time of waiting.
        ASSERT_TRUE(eventually([&] { return late.hits() > 0; }));
        skipTime(0.5);
    }
    // Compared before the release, because what the answer itself sets off is no repeated wish.
    EXPECT_EQ(sent(action).size() - before, 1);
    late.release();
    if (answer)
        EXPECT_TRUE(comesToReadPart(answer));
}
