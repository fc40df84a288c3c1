/*
 * Searches without a keyboard, by the picture of a barcode and by voice, with device::StandIns in
 * place of camera and microphone. What a test shows or says has to arrive in the request that the
 * shop receives. Scanning begins in a launched shop, while each Speaking test launches for itself
 * and chooses whether the home page is shown. A photo is offered before the tap that takes it, and
 * words are said only while the panel listens, except where a test is about words that come too
 * late.
 */
#include "core/session/message_center.h"
#include "device/stand_ins.h"
#include "features/search/voice/voice_search_controller.h"
#include "net/http.h"
#include "services/search/search_option.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"

#include <future>

namespace {

using device::StandIns::say;

constexpr auto FarMountains = "远山";

class Scanning : public ShopTest {
protected:
    ui::Image pictureAt(const QString &path)
    {
        // The address is worked out on the calling thread when the capture is made; only the fetch
        // runs on the other. get() blocks until the bytes are there.
        auto reply = std::async(std::launch::async, [url = shop.address(path)] { return net::fetch({ url }).body; });
        return ui::Image::decode(reply.get());
    }
};

TEST_F(Scanning, aPictureOfABarcodeFindsItsBookAndOneWithoutSaysSo)
{
    device::StandIns::connectCamera(true);
    // A book's cover has no barcode, so the first picture leads to the message and the scanner
    // stays open for another try.
    device::StandIns::offerPhoto(pictureAt("/img/1401_1_e.jpg"));
    open("barcodescan://");
    EXPECT_TRUE(comesToRead("没有识别到条形码，请再试一次"));
    savePicture("scanner-nothing");

    // As a photo is: on its side, and not quite sharp.
    const QImage code
        = pictureAt("/img/barcode_1401.png").pixels().transformed(QTransform().rotate(84), Qt::SmoothTransformation);
    // 84 degrees leave the bars six degrees off the upright, and JPEG at 0.6 blurs their edges;
    // the code must be read all the same.
    device::StandIns::offerPhoto(ui::Image::decode(ui::Image(code).jpeg(0.6)));
    tap("扫描");
    EXPECT_TRUE(comesToReadPart(FarMountains));
    EXPECT_EQ(lastRequest("list_isbn_product").value("isbn"), "9787999014010");
    EXPECT_FALSE(VLUIUtils::topScreen()->presented());
    savePicture("scan-result");

    skipAnimations();
    tap("远山（精装典藏版）");
    waitForReplies();
    EXPECT_EQ(lastRequest("get_product").value("pid"), "1401");
}

TEST_F(Scanning, withoutACameraACodeIsTypedAndAnUnknownOneSaysSo)
{
    selectTab(Tab::Search);
    tapPicture("home_btn_scan");
    EXPECT_TRUE(comesToRead("没有可用的相机，请输入条形码"));
    savePicture("scanner");
    // The field is still empty. The panel has to stay, for the number is typed into it next.
    tap("查找");
    shop.on("list_isbn_product").status(503);
    // The letter is dropped: 69x01234567892 becomes 6901234567892, as the message below shows.
    type("69x01234567892");
    tap("查找");
    waitForReplies();
    savePicture("scan-failed");
    // A failed request says nothing about the code, so scanning anew is offered only once the
    // server has answered that it knows no such product.
    EXPECT_FALSE(reads("重新扫描"));
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("没有找到条形码为 6901234567892 的商品"));
    savePicture("scan-unknown");

    tap("重新扫描");
    tap("取消");
    EXPECT_TRUE(ceasesToRead("输入条形码"));
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 1);
}

TEST_F(Scanning, aPictureThatIsReadAfterCancellingOpensNothing)
{
    open("barcodescan://");
    device::StandIns::connectCamera(true);
    device::StandIns::offerPhoto(pictureAt("/img/barcode_1401.png"));
    ui::Customer::tap("扫描");
    // Cancelling follows at once, while the picture is still to be read. Its result must then be
    // thrown away without a request.
    ui::Customer::tap("取消");
    waitForReplies();
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 1);
    EXPECT_TRUE(sent("list_isbn_product").isEmpty());
}

class Speaking : public UnlaunchedShopTest {
protected:
    static constexpr auto Listening = "请说出你想找的商品";

    static bool tapMicrophone()
    {
        // The microphone has one of two pictures, depending on the place.
        const auto isMicrophone = [](ui::View &view) {
            const auto *const button = dynamic_cast<ui::Button *>(&view);
            return button && (button->image() == "search_voice" || button->image() == "search_voice_icon_gray");
        };
        ui::View *const button = frontView(isMicrophone);
        if (button)
            tap(*button);
        // The pointer becomes a bool, so the same helper also proves that there is no microphone.
        return button;
    }
    static void openPavilionSearch()
    {
        open("guan://page_id=3020");
        waitForReplies();
        tap(*VLUIUtils::topScreen()->navigationItem().right().first());
    }
    const std::pair<std::function<void()>, QString> places[4] = {
        { [] { selectTab(Tab::Search); }, "保温杯" },
        { [] { selectTab(Tab::Category); }, "台灯" },
        { [] { selectTab(Tab::Home); }, "奶粉" },
        { openPavilionSearch, "大衣" },
    };
};

TEST_F(Speaking, eachMicrophoneSearchesAndOnlyHomeAndTheSearchTabRemember)
{
    // The home page is one of the places visited below.
    launch({ .showsHome = true });
    waitForReplies();
    for (const auto &[goThere, words] : places) {
        goThere();
        ASSERT_TRUE(tapMicrophone()) << words.toStdString();
        EXPECT_TRUE(reads(Listening));
        say(words);
        EXPECT_TRUE(ceasesToRead(Listening));
        waitForReplies();
        EXPECT_EQ(lastRequest("all_search").value("keyword"), words);
        EXPECT_NE(lastRequest("all_search").value("cid"), "1100");
        goBack();
    }
    // Words from the category tab and the pavilion are searched but not kept. The history runs
    // from the oldest to the latest.
    EXPECT_EQ(SearchOption::searchOptions(), (QStringList { "保温杯", "奶粉" }));
}

TEST_F(Speaking, silenceAsksAgainAPriceNarrowsAndCancellingStopsListening)
{
    launch();
    waitForReplies();
    selectTab(Tab::Search);
    tapMicrophone();
    savePicture("voice");
    tap("取消");
    // The panel is gone, so these words must not open a list.
    say("耳机");
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 1);

    tapMicrophone();
    // A lone space counts as silence; the microphone in the panel then starts another attempt.
    say(" ");
    EXPECT_TRUE(reads("没有听清，请点话筒再说一次"));
    // The expected text is keyword, lowest and highest price. "200 元以下的耳机" gives 耳机 with a highest
    // price of 200; "99元以上" names no goods, so the whole phrase stays the keyword beside the
    // lowest price 99.
    const std::pair<QString, QString> cases[] = { { "200 元以下的耳机", "耳机||200" }, { "99元以上", "99元以上|99|" } };
    tapPicture("voice_microphone");
    for (const auto &[words, search] : cases) {
        say(words);
        waitForReplies();
        const auto sent = lastRequest("all_search");
        EXPECT_EQ(QStringList({ sent.value("keyword"), sent.value("lowp"), sent.value("highp") }).join('|'), search);
        goBack();
        // Each round needs a listening panel at its start, so this one opens it for the next.
        tapMicrophone();
    }
}

TEST_F(Speaking, theServersSwitchTakesThePanelAndAllMicrophonesAway)
{
    launch({ .showsHome = true });
    waitForReplies();
    selectTab(Tab::Search);
    ASSERT_TRUE(tapMicrophone());
    shop.on("get_config").set("/voice_search", "0");
    // The switch takes effect when the configuration is fetched again, even for a panel that is
    // already open.
    VLMessageCenter::getConfig();
    EXPECT_TRUE(ceasesToRead(Listening));
    for (const auto &[goThere, words] : places) {
        goThere();
        EXPECT_FALSE(tapMicrophone()) << words.toStdString();
    }
}

}
