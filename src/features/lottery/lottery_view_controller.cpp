#include "features/lottery/lottery_view_controller.h"

#include "core/support/links.h"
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
        const Action<> hideBackButton { this, [this] { page_.showBackButton(false); } };
        if (!VLUIUtils::isLogin())
            VLUIUtils::showloginViewControllerSuccess(hideBackButton, hideBackButton);
    } else if (url.contains("back://")) {
        leave();
        return false;
    }
    return true;
}

void LotteryViewController::didFinishLoad(ui::WebPage &page)
{
    BusyWhileLoading::didFinishLoad(page);
    page_.showBackButton(false);
}

void LotteryViewController::didFailLoad(ui::WebPage &page)
{
    BusyWhileLoading::didFailLoad(page);
    if (VLFunction::isWebAddress(page.url())) // The page before still shows.
        page_.showBackButton(true);
    else
        page_.showFailure();
}
