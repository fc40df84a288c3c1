/*
 * Plays a customer at the magazine shelf: an issue is fetched, leafed through, and bought from by
 * way of hot-spots and a product pop-up. The helpers build on each other: openShelf(), then
 * download(), then openIssue(), and readIssueWith() runs all three on an archive made for the
 * test. A downloaded issue lives in the caches, so counting the requests shows what was read from
 * there. Bars and hot-spots vanish by themselves, which is why the clock is held around taps on
 * them.
 */
#include "base/clock.h"
#include "base/files.h"
#include "features/magazines/reader/magazine_reader_view.h"
#include "features/magazines/shelf/magazine_controller.h"
#include "features/magazines/shelf/magazine_small.h"
#include "sampleshop/catalogue/archive.h"
#include "sampleshop/json.h"
#include "sampleshop/state/account/customer.h"
#include "support/shop_test.h"
#include "ui/views/window.h"

#include <QDir>

namespace {

using sampleshop::Json;

// The date of the issue under FirstCover, which is also the name of its folder in the caches.
constexpr auto Newest = "2014-12-01";
constexpr auto Archives = "/magazines/";
// Positions are those of the 568 by 320 window that the shelf and the reader use.
constexpr QPointF FirstCover(124, 130);
constexpr QPointF Margin(100, 305); // Of a page, where no hot-spot is.

class MagazinesTest : public ShopTest {
protected:
    // Those that can be seen or scrolled to, from the front.
    static QList<ui::Button *> buttonsWith(const ui::Image &image)
    {
        QList<ui::Button *> buttons;
        frontView([&](ui::View &view) {
            if (auto *const button = dynamic_cast<ui::Button *>(&view); button && button->image() == image)
                buttons.prepend(button);
            // False keeps the search going through all views. Prepending turns its order round, so
            // that index 0 is the first hot-spot of a page or the first button of the shelf.
            return false;
        });
        return buttons;
    }

    static void openShelf()
    {
        show("magazines");
        waitForReplies();
    }

    static void download()
    {
        // An issue loses this button once it is downloaded, so index 0 is the first one still to
        // be fetched.
        tap(*buttonsWith("MdlBtn").at(0));
        waitForReplies();
    }

    static void openIssue()
    {
        tapAt(FirstCover);
        // A failed ASSERT leaves this helper alone; the calling test goes on.
        ASSERT_TRUE(findView<MagazineReaderView>());
        waitForReplies();
    }

    // An issue of one page, with a hot-spot for each of these.
    void readIssueWith(const QList<int> &products)
    {
        // The first four children of a row are no hot-spots, so the items have to follow them.
        QByteArray row = "<row><a/><b/><c/><d/>";
        // The spots stand side by side at x = 60, 120, 180 and so on, far enough apart to be
        // tapped singly.
        for (int x = 0; const int product : products)
            row += QString("<i><pid>%1</pid><px>%2</px><py>100</py></i>").arg(product).arg(x += 60).toUtf8();
        shop.on(Archives).body(sampleshop::zipOf({ { "config.ini", row + "</row>" } }), "application/zip");
        openShelf();
        download();
        openIssue();
    }

    static void tapHotSpot(int index)
    {
        skipTime(2);
        Clock::hold(); // They show only for a moment.
        tapAt(Margin);
        tap(*buttonsWith("Mtap").at(index));
        // Not before the tap: once time runs, the spots go and the index would find nothing.
        Clock::resume();
    }

    static void addToCart() { tap(*buttonsWith("gouwuche").at(0)); }
    static void closeProduct() { tapAt({ 505, 200 }); }
};

TEST_F(MagazinesTest, anIssueIsDownloadedLeafedThroughAndBoughtFrom)
{
    logIn("new");
    openShelf();
    EXPECT_EQ(ui::window().size(), QSizeF(568, 320));
    savePicture("magazines");
    // Without its files an issue does not open, so this tap must leave the shelf in front.
    tapAt(FirstCover);
    EXPECT_FALSE(findView<MagazineReaderView>());
    download();
    openIssue();
    savePicture("magazine-page");

    ui::Customer::drag({ 450, 200 }, { 150, 200 });
    skipTime(1);
    tapHotSpot(1);
    ASSERT_TRUE(comesToReadPart("双面羊毛呢大衣"));
    // Nothing is chosen yet. The colour is asked for first, and the size only when the colour is
    // there.
    addToCart();
    EXPECT_TRUE(comesToRead("请选择颜色"));
    tap("樱花粉");
    addToCart();
    EXPECT_TRUE(comesToRead("请选择尺码"));
    skipTime(3);
    tap("L");
    savePicture("magazine-product");
    // With the reply held back, the second tap falls while the first is under way and must not
    // send another request.
    auto reply = shop.on("add_cart").hold();
    addToCart();
    addToCart();
    reply.release();
    ASSERT_TRUE(comesToRead("已成功添加到购物车中！"));
    savePicture("magazine-added");
    ASSERT_EQ(shop.cart("new").size(), 1);
    EXPECT_EQ(shop.cart("new")[0].item, 100107);
    EXPECT_EQ(sent("add_cart").size(), 1);

    closeProduct();
    ui::Customer::drag({ 450, 200 }, { 150, 200 });
    skipTime(2);
    Clock::hold();
    tapAt(Margin);
    savePicture("magazine-spots");
    tap("Velora画报");
    Clock::resume();
    tap("返回");
    // Leaving the shelf must turn the window upright again and bring the status bar back.
    EXPECT_EQ(ui::window().size(), QSizeF(320, 568));
    EXPECT_FALSE(ui::StatusBar::isHidden());

    openShelf(); // A new shelf knows only what is on the disk, as after a restart.
    openIssue();
    // Still the one request of the first download: the second reading came from the disk.
    EXPECT_EQ(sent(Archives).size(), 1);
}

TEST_F(MagazinesTest, aDownloadThatFailsLeavesNothingAndItsButtonReturns)
{
    // As a folder name this date would mean the folder above the caches.
    shop.on("list_maz").set("/result/2/publish_date", "\"..\"");
    openShelf();
    const auto kinds = QDir::Dirs | QDir::Hidden | QDir::NoDotAndDotDot;
    const QStringList before = QDir(Files::caches()).entryList(kinds);
    // The archive breaks off, is missing at the shop, or arrives whole but without a config.ini.
    // Each is set up just before its download, because a prepared reply serves one request.
    const QList<std::function<void()>> failures {
        [&] { shop.on(Archives).cut(5000); },
        [&] { shop.on(Archives).status(404); },
        [&] {
            shop.on(Archives).body(sampleshop::zipOf({ { "readme", "x" } }), "application/zip");
        },
    };
    for (const auto &fail : failures) {
        fail();
        download();
        EXPECT_TRUE(reads("下载失败，请稍后重试"));
        skipTime(3);
        EXPECT_EQ(buttonsWith("MdlBtn").size(), 4);
        // Neither a half-unpacked folder nor, below, the fetched archive may stay behind.
        EXPECT_EQ(QDir(Files::caches()).entryList(kinds), before);
        EXPECT_EQ(QDir(Files::temporary()).entryList({ "*.zip" }), QStringList());
    }
    tap(*buttonsWith("MdlBtn").at(1));
    waitForReplies();
    EXPECT_EQ(buttonsWith("MdlBtn").size(), 4);
    // The tap on the second button has asked for nothing; the count is still that of the three
    // failures.
    EXPECT_EQ(sent(Archives).size(), failures.size());

    // Holding the archive back gives time to see the progress view, which would otherwise be gone
    // at once.
    auto archive = shop.on(Archives).hold();
    tap(*buttonsWith("MdlBtn").at(0));
    EXPECT_TRUE(findView<VLProgressView>());
    archive.release();
    waitForReplies();
    EXPECT_FALSE(findView<VLProgressView>());
    EXPECT_EQ(buttonsWith("MdlBtn").size(), 3);
}

TEST_F(MagazinesTest, anIssueWithoutPagesCanBeLeft)
{
    // An empty folder of the right name is enough for the shelf to open the issue, here with no
    // page to show.
    QDir(Files::caches()).mkdir(Newest);
    openShelf();
    openIssue();
    Clock::hold();
    tapAt(Margin);
    tap("Velora画报");
    EXPECT_FALSE(findView<MagazineReaderView>());

    openIssue();
    for (int presses = 0; presses < 2; ++presses) { // To the shelf, and out.
        ui::Customer::pressKey(Qt::Key_Escape);
        skipAnimations();
    }
    EXPECT_FALSE(reads("返回"));
}

TEST_F(MagazinesTest, thePopUpNeverShowsTheProductBefore)
{
    // Product 0 gets no hot-spot, so four products give three buttons: index 1 is 1401 and index 2
    // is 1217.
    readIssueWith({ 1651, 0, 1401, 1217 });
    ASSERT_EQ(buttonsWith("Mtap").size(), 3);
    tapHotSpot(0);
    ASSERT_TRUE(comesToReadPart("珐琅铸铁锅"));
    ui::Customer::drag({ 505, 200 }, { 475, 200 });
    skipAnimations();
    addToCart();
    EXPECT_TRUE(comesToRead("请选择颜色")) << "A short drag leaves it open";
    // A drag of 30 left the pop-up open; this one of 205 closes it.
    ui::Customer::drag({ 505, 200 }, { 300, 200 });

    // The reply for the second product is held until the first is on show again, so that it comes
    // too late for its own pop-up.
    auto late = shop.on("get_product").hold();
    tapHotSpot(1);
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    EXPECT_TRUE(texts().filter("珐琅铸铁锅").isEmpty());
    closeProduct();
    tapHotSpot(0);
    late.release();
    waitForReplies();
    EXPECT_TRUE(texts().filter("远山").isEmpty());
    EXPECT_EQ(texts().filter("珐琅铸铁锅").size(), 1);
    // One request for each of the two products: the first was opened twice but fetched once.
    EXPECT_EQ(sent("get_product").size(), 2) << "What has come is kept";

    closeProduct();
    tapHotSpot(2);
    waitForReplies();
    EXPECT_EQ(buttonsWith("stockout").size(), 1);
}

TEST_F(MagazinesTest, onlyAVariantThatExistsIsSent)
{
    logIn("new");
    readIssueWith({ 1002, 1001, 1043 });
    tapHotSpot(0);
    tap("M"); // It has sizes alone.
    addToCart();
    ASSERT_TRUE(comesToRead("已成功添加到购物车中！"));
    EXPECT_EQ(shop.cart("new").value(0).item, 100202);

    closeProduct();
    // Adds sizes 30 to 49 to the two lists of choices, all with the colour 姜黄, but no item to
    // match. The customer can pick 姜黄 and 49, and the pop-up has to notice that there is nothing
    // to send.
    shop.on("get_product").edit([](Json &reply) {
        Json &variants = reply["product_attr"];
        for (int size = 30; size < 50; ++size) {
            variants["attr2"].push_back(std::to_string(size));
            variants["attr2_array"][std::to_string(size)] = { "姜黄" };
        }
    });
    tapHotSpot(1);
    tap("姜黄");
    scrollTo("49");
    tap("49");
    ui::Customer::drag({ 380, 250 }, { 380, 50 });
    skipTime(2);
    addToCart();
    EXPECT_TRUE(comesToRead("该款式暂时缺货"));
    // The one request is that of the first product; the missing variant has not reached the shop.
    EXPECT_EQ(sent("add_cart").size(), 1);

    closeProduct();
    tapHotSpot(2); // It has no variants.
    waitForReplies();
    // The refusal is spent on one tap, so the same product goes into the cart at the next.
    shop.on("add_cart").error(1, "库存不足");
    addToCart();
    ASSERT_TRUE(comesToRead("库存不足"));
    addToCart();
    ASSERT_TRUE(comesToRead("已成功添加到购物车中！"));
    EXPECT_EQ(shop.cart("new").size(), 2);
}

TEST_F(MagazinesTest, aShelfOrAProductThatFailsSaysSoAndComesAtATap)
{
    constexpr auto Failed = "加载失败，请点击屏幕重试";
    shop.on("list_maz").status(503);
    openShelf();
    savePicture("magazines-failed");
    tap(Failed);
    waitForReplies();
    EXPECT_EQ(buttonsWith("MdlBtn").size(), 4);
    tap("返回");

    readIssueWith({ 1651 });
    shop.on("get_product").status(503);
    tapHotSpot(0);
    waitForReplies();
    savePicture("magazine-product-failed");
    tap(Failed);
    EXPECT_TRUE(comesToReadPart("珐琅铸铁锅"));
}

TEST_F(MagazinesTest, aShelfItemTakesAnotherIssueFromADictionary)
{
    openShelf();
    download();
    // The first date has no folder and the second was just downloaded, so the status must follow
    // the new dictionary instead of keeping its first answer.
    const auto item = make<MagazineSmall>(Magazine { .publish_date = "2001-01-01" });
    ASSERT_TRUE(eventually([&] { return item->status() == MagazineSmall::Status::Absent; }));
    item->setIssueInfoDict(Value::dictionary({ { "publish_date", Newest } }));
    EXPECT_TRUE(eventually([&] { return item->status() == MagazineSmall::Status::Ready; }));
}

TEST_F(MagazinesTest, aSnapshotShowsTheShelfAsItIsNow)
{
    openShelf();
    auto *const shelf = dynamic_cast<MagazineController *>(VLUIUtils::topScreen()->presented());
    ASSERT_TRUE(shelf);
    const ui::Image before = shelf->viewSnapshot();
    EXPECT_EQ(before.size(), QSizeF(568, 320));
    download();
    // The download took a button off the shelf; equal pixels would mean that an old picture was
    // handed out again.
    EXPECT_NE(shelf->viewSnapshot().pixels(), before.pixels());
}

}
