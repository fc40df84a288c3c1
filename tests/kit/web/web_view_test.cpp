#include "kit/overlays/overlay_test.h"
#include "kit/web/web_view.h"
#include "kit/web/web_view_controller.h"
#include "support/local_server.h"
#include "support/waiting.h"

using WebView = OverlayTest;

TEST_F(WebView, opensNothingButWebAddresses)
{
    const std::pair<QString, QString> cases[] = {
        { "https://shop.invalid/a", "https://shop.invalid/a" },
        { "", "https://shop.invalid/a" },
        { "shop.invalid/?next=http://b", "http://shop.invalid/?next=http://b" },
        { "file:///etc/passwd#http://", "http://file:///etc/passwd#http://" },
    };
    const auto view = make<VLWebView>(page().bounds());
    for (const auto &[given, loaded] : cases) {
        view->showWebforURL(given);
        EXPECT_EQ(view->webShowURL(), loaded);
    }
}

TEST_F(WebView, screenPrefersItsAddressToItsText)
{
    Clock::resume();
    LocalServer server;
    server.on("/help", { "<p>帮助中心</p>" });
    screen->push(make<VLWebViewController>(server.url("/help"), "<p>条款</p>"), ui::Animated::No);
    EXPECT_TRUE(eventually([] { return ui::Customer::reads("帮助中心"); }));
    screen->push(make<VLWebViewController>("", "<p>条款</p>"), ui::Animated::No);
    EXPECT_TRUE(eventually([] { return ui::Customer::reads("条款"); }));
}

TEST_F(WebView, offersARetryOnlyWhileItHasNoPage)
{
    using ui::Customer::reads;
    Clock::resume();
    LocalServer server;
    server.on("/help", { .delivery = LocalServer::Delivery::HungUp });
    VLWebView &view = page().add(make<VLWebView>(page().bounds()));
    view.showWebforURL(server.url("/help"));
    ASSERT_TRUE(eventually([] { return reads("刷新一下"); }));

    server.on("/help", { "<p>帮助中心</p>" });
    tapAndSettle("刷新一下");
    ASSERT_TRUE(eventually([] { return reads("帮助中心") && !reads("刷新一下"); }));

    server.on("/more", { .delivery = LocalServer::Delivery::HungUp });
    view.page().run("location.href = '/more'");
    ASSERT_TRUE(eventually([] { return reads("页面加载失败"); }));
    EXPECT_TRUE(reads("帮助中心"));
    EXPECT_FALSE(reads("刷新一下"));
}
