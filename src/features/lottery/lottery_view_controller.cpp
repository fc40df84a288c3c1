#include "features/lottery/lottery_view_controller.h"

#include "kit/tab_bar_flag.h"
#include "shell/login_presenter.h"
#include "shell/tab_bar_controller.h"

LotteryViewController::LotteryViewController(const QString &actionType)
    : page_(*this, actionType == "1" ? "lottery_partner_order_list" : "lottery_partner")
{
    setTitle("Velora彩票");
    setHidesTabBarWhenViewWillAppear(*this);
}

bool LotteryViewController::shouldLoad(ui::WebPage &page, const QString &url, bool)
{
    const bool isInFront = VLUIUtils::isInFront(page);
    if (isInFront && url.contains("login://") && !VLUIUtils::isLogin())
        VLUIUtils::showloginViewControllerSuccess({});
    else if (isInFront && url.contains("back://"))
        leave();
    return !url.contains("back://");
}
