#include "features/lottery/lottery_view_controller.h"

#include "kit/tab_bar_flag.h"
#include "shell/login_presenter.h"
#include "ui/views/window.h"

LotteryViewController::LotteryViewController(const QString &actionType)
    : page_(*this, actionType == "1" ? "lottery_partner_order_list" : "lottery_partner")
{
    setTitle("Velora彩票");
    setHidesTabBarWhenViewWillAppear(*this);
}

void LotteryViewController::viewDidLoad()
{
    page_.show(this);
    view().add(backBtn_).setFrame({ 25, ui::StatusBar::Height + 14, 20, 20 });
    ui::Keys::setRole(*backBtn_, ui::Keys::Role::Cancel).setImage("nav_back");
    backBtn_->on(ui::Tapped, { this, [this] { leave(); } });
}

bool LotteryViewController::shouldLoad(ui::WebPage &, const QString &url, bool)
{
    if (url.contains("login://")) {
        const Action<> hideBackButton { this, [this] { backBtn_->setHidden(true); } };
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
    backBtn_->setHidden(true);
}

void LotteryViewController::didFailLoad(ui::WebPage &page)
{
    BusyWhileLoading::didFailLoad(page);
    backBtn_->setHidden(false);
}
