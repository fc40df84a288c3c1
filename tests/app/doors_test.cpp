/*
 * A link has to bring its screen into sight whatever covers the window, and it can come by a tap,
 * from a web page, in a push or from another app. covers() lists what can lie on top, with a way
 * to open it, to recognise it and, for some, to end it. expectItOpensInSight takes the link's way
 * in as a function and tries it under each cover in turn. The count of answers must stay at 0
 * throughout, for a link may clear a question away but not answer it. The last two tests check
 * links that lead nowhere and links that need a login.
 */
#include "device/stand_ins.h"
#include "features/home/pages/cms_html_view_controller.h"
#include "features/reviews/see_big_image_view_controller.h"
#include "kit/dialogs/action_sheet.h"
#include "kit/dialogs/alert_view.h"
#include "kit/dialogs/custom_action_sheet.h"
#include "kit/overlays/photo_view.h"
#include "kit/overlays/toast.h"
#include "kit/panels/side_panel.h"
#include "kit/panels/slide_layer.h"
#include "shell/links/router.h"
#include "support/shop_test.h"
#include "ui/overlays/notice.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"
#include "ui/web/web_page.h"

using device::StandIns::sendLink;
using device::StandIns::sendPush;

namespace {

constexpr auto Link = "setting://";
constexpr auto Target = "设置";

struct Cover {
    std::string name;
    std::function<void()> open;
    std::function<bool()> isThere;
    std::function<void()> end = {}; // For one that must stay until then.
};

// What a customer sees and touches in the middle of the window belongs to that screen.
bool isInSight(const QString &title)
{
    ui::ViewController *const top = VLUIUtils::topScreen();
    // The title alone would not do: with a sheet over the top screen the title is still right, but
    // the view hit at the centre lies outside that screen.
    const ui::View *const hit = ui::window().hitTest(ui::window().bounds().center());
    return top && top->title() == title && hit && hit->isInside(top->view());
}

class DoorTest : public ShopTest {
protected:
    // Stands for the choice that has consequences, such as confirming a delivery. It counts how
    // often it was made.
    Action<> answering()
    {
        return Action<>::unowned([this] { ++answers; });
    }

    // The functions in these rows hold this fixture by pointer, so the list must not outlive the
    // test.
    QList<Cover> covers()
    {
        const auto reading = [](const QString &text) { return [text] { return reads(text); }; };
        const auto tapping = [](const QString &text) { return [text] { tap(text); }; };
        const auto presented = [] { return bool(VLTabBarController::current()->presented()); };
        const auto hasPanel = [] { return bool(VLSlideLayer::sharedLayer().slipPage()); };
        const auto slideIn = [] {
            VLSlideLayer::sharedLayer().callSlideLayerWithView(
                make<ui::View>(QRectF(0, 0, 270, 548)), SlideEdge::Right);
            skipAnimations();
        };
        // The panel has to be in before the spinner is shown, because the spinner goes on that
        // panel's content. What show() returns is kept to unlock it later.
        const auto lock = [this, slideIn] {
            slideIn();
            endLock = SidePanel::lockingSpinner().show(VLSlideLayer::sharedLayer().slipPage()->contentView());
        };
        const auto question = [this] {
            VLAlertView::callAlert({}, "确认收货吗？", { "确认收货", answering() }, { { "取消" } });
        };
        const auto login = [] { open("login://"); };
        // A row without an end must give way as soon as the link comes. Those with one make the
        // link wait: the notices until they are tapped, the locked panel and the waiting toast
        // until endLock is called.
        return {
            { "question", question, reading("确认收货吗？") },
            { "notice", [] { VLAlertView::callAlert({}, "库存不足", { "知道了" }); }, reading("库存不足"),
                tapping("知道了") },
            { "news with a choice",
                [] { VLAlertView::callAlertWhenFree({}, "省流量", { "知道了" }, { { "设置流量" } }); },
                reading("省流量"), tapping("知道了") },
            { "question about a repetition",
                [this] {
                    VLAlertView::askWhenFree({}, "再次提交吗？", { "再次提交", answering() }, { { "取消" } });
                },
                reading("再次提交吗？") },
            { "action sheet",
                [this] {
                    VLActionSheet::callWithTitle("照片", { { "拍照", answering() } });
                },
                reading("拍照") },
            { "picker", [this] { make<CustomActionSheet>(260, "地区", answering())->show(); }, reading("地区") },
            { "question of the phone",
                [this] {
                    // Adds the number of the chosen button, so being closed as button 0 leaves the
                    // count at 0, while button 1 would be noticed.
                    const auto chosen = [this](int button) { answers += button; };
                    ui::showAlert("清除吗？", {}, { "取消", "确定" }, Action<int>::unowned(chosen));
                },
                reading("清除吗？") },
            { "notice of the phone", [] { ui::showAlert("无法拨打", {}, { "知道了" }); }, reading("无法拨打"),
                tapping("知道了") },
            { "photo",
                [] {
                    VLPhotoView::showImage("Icon.png", { 0, 100, 50, 50 });
                },
                [] { return bool(findView<VLPhotoView>()); } },
            { "big pictures",
                [] {
                    VLUIUtils::topScreen()->present(
                        make<SeeBigImageViewController>(QStringList { "a", "b" }, 0, ui::Image("Icon.png")));
                },
                presented },
            { "scanner", [] { open("barcodescan://"); }, reading("扫一扫") },
            { "magazines", [] { show("magazines"); }, reading("Velora画报") },
            { "login", login, presented },
            { "panel", slideIn, hasPanel },
            { "locked panel", lock, hasPanel, [this] { endLock(); } },
            { "waiting", [this] { endLock = VLToast::showMaskToast("正在兑换"); }, reading("正在兑换"),
                [this] { endLock(); } },
            { "editor",
                [] {
                    open("sns_publish://type=1&topic_id=84");
                    tap("文字");
                },
                reading("发表文字") },
            { "question over a login",
                [question, login] {
                    // The login goes first so that the question lies above it. The link then has
                    // two covers to clear, not one.
                    login();
                    question();
                },
                reading("确认收货吗？") },
        };
    }

    void expectItOpensInSight(const std::function<void()> &pass)
    {
        // The references keep these screens alive, so that the comparison below and the way back
        // after a row can rely on them.
        const QList<Ref<ui::ViewController>> before = VLUIUtils::selectedTab()->screens();
        for (const Cover &cover : covers()) {
            SCOPED_TRACE(cover.name);
            cover.open();
            skipAnimations();
            ASSERT_TRUE(eventually(cover.isThere));
            pass();
            // A second passes in which the cover must stay and no screen may be pushed beneath it.
            // The link has to be remembered, for it is not sent again after the end.
            if (cover.end) {
                skipTime(1);
                EXPECT_TRUE(cover.isThere());
                EXPECT_EQ(VLUIUtils::selectedTab()->screens(), before);
                cover.end();
            }
            EXPECT_TRUE(eventually([] { return isInSight(Target); }));
            EXPECT_FALSE(cover.isThere());
            EXPECT_EQ(answers, 0);
            // Takes away what the link has pushed, so that the next cover opens over the same
            // screens.
            VLUIUtils::selectedTab()->popTo(*before.last(), ui::Animated::No);
            skipAnimations();
        }
    }

    int answers = 0;
    // Set by a row's open and called by its end. It lives in the fixture because those are two
    // separate functions.
    Action<> endLock;
};

}

TEST_F(DoorTest, aTappedLinkOpensInSight)
{
    expectItOpensInSight([] { VLUIUtils::actionForLinkURL(Link); });
}

TEST_F(DoorTest, aPagesLinkOpensInSightUnlessAScreenCoversThePage)
{
    const auto screen = make<CMSHtmlViewController>("");
    push(screen);
    screen->updateHtmlContentWithHtml(QString("<a href='%1'>去设置</a>").arg(Link), "网页");
    ASSERT_TRUE(comesToRead("去设置"));
    const Ref<ui::WebPage> page = findView<ui::WebPage>();
    expectItOpensInSight([page] {
        // Asked before the page is led, since following the link may itself change what is in
        // front. Behind another screen the page's link must do nothing; the same link is then sent
        // as a tap, so that the checks after the pass hold for this cover too.
        const bool isInFront = VLUIUtils::isInFront(*page);
        leadPage(*page, Link);
        if (!isInFront) { // Nobody can have tapped it.
            skipAnimations();
            EXPECT_FALSE(isInSight(Target));
            VLUIUtils::actionForLinkURL(Link);
        }
    });
}

TEST_F(DoorTest, aPushThatBringsTheClientBackOpensInSight)
{
    expectItOpensInSight([] {
        // The push has to find the client in the background, or it would not be one that brings it
        // back.
        ui::LifeCycle::enterBackground();
        sendPush(Value::dictionary({ { "goto_page", Link } }));
    });
}

TEST_F(DoorTest, aLinkFromAnotherAppOpensInSight)
{
    expectItOpensInSight([] { sendLink("velora://setting//", "browser"); });
}

TEST_F(DoorTest, whatLeadsNowhereLeavesAnUnfinishedPostOpen)
{
    open("sns_publish://type=1&topic_id=84");
    tap("文字");
    typeInto("请输入文字...", "新锅");
    // This push has a text but no page to go to, so tapping its notice must leave the post as it
    // is.
    sendPush(Value::fromJson(R"({"aps":{"alert":"新品到了"}})"));
    tap("新品到了");
    skipAnimations();
    EXPECT_TRUE(reads("新锅"));

    // These links carry no parameters. Each comes in three ways: from another app, in a push whose
    // notice is tapped, and in a push that brings the client back. The alert repeats the scheme so
    // that the tap can find it.
    for (const QString scheme :
        { "nowhere", "product", "search", "paycenter", "sns_publish", "pay_result", "addcart" }) {
        const QString link = scheme + "://";
        sendLink("velora://" + scheme + "//", "browser");
        sendPush(Value::dictionary({ { "goto_page", link }, { "aps", Value::dictionary({ { "alert", scheme } }) } }));
        tap(scheme);
        ui::LifeCycle::enterBackground();
        sendPush(Value::dictionary({ { "goto_page", link } }));
        skipAnimations();
        EXPECT_TRUE(reads("新锅")) << qPrintable(scheme);
    }
}

TEST_F(DoorTest, aGuestsLinkBringsItsLoginWhateverCoversTheWindow)
{
    for (const char *cover : { "barcodescan://", "login://" }) {
        open(cover);
        sendLink("velora://myorder//", "browser");
        // The login is known by its title or by the hint in its first field, whichever is in
        // sight.
        ASSERT_TRUE(eventually([] { return isInSight("登录") || reads("手机号/邮箱/昵称"); }));
        tap("取消");
    }
    open("barcodescan://");
    sendLink("velora://myorder//", "browser");
    // The link is not sent again after the login, so the client must have kept it to reach the
    // orders.
    typeLogin("lin", "velora1");
    EXPECT_TRUE(eventually([] { return isInSight("我的订单"); }));
}
