#include "features/lottery/lottery_view_controller.h"

#include "kit/tab_bar_flag.h"
#include "shell/login_presenter.h"

LotteryViewController::LotteryViewController(const QString &actionType)
    : page_(*this, actionType == "1" ? "lottery_partner_order_list" : "lottery_partner")
{
    setTitle("Velora彩票");
    setHidesTabBarWhenViewWillAppear(*this);
}

bool LotteryViewController::shouldLoad(ui::WebPage &, const QString &url, bool)
{
    if (url.contains("login://")) {
        if (!VLUIUtils::isLogin())
            VLUIUtils::showloginViewControllerSuccess({});
    } else if (url.contains("back://")) {
        leave();
        return false;
    }
    return true;
}
