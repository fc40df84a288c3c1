/*
 * Chooses between small and full pictures by the kind of network, and reports the network in the
 * status bar. The customer's setting can refuse small pictures, and a stored mark keeps the
 * explanation from coming twice.
 */
#include "app/bandwidth.h"

#include "base/user_defaults.h"
#include "core/support/utilities.h"
#include "kit/dialogs/alert_view.h"
#include "net/reach.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "shell/tab_bar_controller.h"
#include "ui/views/window.h"

static constexpr auto WasExplainedKey = "showChangeImageToSmallIndicator";

static void statusShowMsg(const QString &text)
{
    ui::StatusBar::say(text, 3);
}

static void handleSettingWWAN()
{
    VLUIUtils::tabBarSelectIndex(Tab::Account);
    VLUIUtils::showViewControllerByCMSlink("setting://");
}

void checkBandwidth()
{
    // Only "NO" refuses; a setting that was never made counts as consent.
    const bool savesData = net::reach() == net::Reach::Mobile && UserDefaults::value(SmallImagesKey).text() != "NO";
    // Called with false as well, so that a return to Wi-Fi switches the small pictures off again.
    Utilities::openSmallImageModelue(savesData);
    if (!savesData)
        return;

    statusShowMsg("使用省流量模式");
    if (UserDefaults::value(WasExplainedKey))
        return;
    VLAlertView::callAlertWhenFree("网络连接超时", "已经为你开启省流量模式。您可在我的Velora设置显示模式。", { "确定" },
        { { "设置", Action<>::unowned(handleSettingWWAN) } });
    // Stored whichever button is chosen, even if the customer never opens the settings.
    UserDefaults::set(WasExplainedKey, "YES");
}

void showNetStatus()
{
    switch (net::reach()) {
    case net::Reach::Wifi:
        return statusShowMsg("wifi连接!");
    case net::Reach::Mobile:
        return statusShowMsg("网络已连接!");
    case net::Reach::None:
        return statusShowMsg("网络无连接，离线数据...");
    }
}
