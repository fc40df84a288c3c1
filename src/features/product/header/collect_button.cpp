#include "features/product/header/collect_button.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "kit/products/product_item_view.h"
#include "shell/app_notices.h"
#include "shell/loading/lapsed_login.h"
#include "shell/login_presenter.h"
#include "ui/views/animation.h"

CollectButton::CollectButton(const QString &productId)
    : Button({ 0, 0, 36, 36 })
    , productId_(productId)
{
    setBackground(Palette::white);
    setRadius(width() / 2);
    setBorder(0.5, Palette::line);
    setImage("icon_list_star_normal");
    setImage("icon_list_star_selected", ui::Selected);
    setImage("icon_list_star_selected", ui::SelectedHighlighted);
    observe(AppNotice::customerDidChange, { this, &CollectButton::requestWishList });
    requestWishList();
}

void CollectButton::requestWishList()
{
    constexpr int All = 10000;
    sending_.cancel();
    service_.cancelService();
    setSelected(false);
    if (VLUIUtils::isLogin())
        service_.listWishlist(0, All, { this, &CollectButton::wishListDataDidLoad });
}

void CollectButton::wishListDataDidLoad(const VLWishlist &wishes)
{
    setSelected(std::ranges::any_of(wishes.list, [this](const auto &wish) { return wish->vl_id == productId_; }));
}

void CollectButton::didTap(QPointF)
{
    UserOperateLog::addUserOperate(LogPage::Product, LogEvent::AddToWishes, { productId_ });
    VLUIUtils::whenLoggedIn({ this, [this, wishes = !isSelected()] { setWished(wishes); } });
}

void CollectButton::setWished(bool wishes)
{
    const auto didAnswer = [this, wishes](const VLModel &reply) {
        if (!reply.hasError)
            return notify(favorFinishedNotice, Value::list({ productId_, wishes ? "1" : "0" }));
        flipTo(!wishes);
        if (!logInAgainAfter(reply, *this, { this, [this, wishes] { setWished(wishes); } }))
            UIFactory::showErrorMsg(reply.getErrorMsg());
    };
    const auto done = sending_.begin<VLModel>(*this, Waiting::none(), { this, didAnswer });
    if (!done)
        return;
    service_.cancelService(); // A list that is still on its way would undo the tap.
    if (wishes)
        service_.addWishlist(productId_, done);
    else
        service_.deleteWishlist(productId_, done);
    flipTo(wishes);
}

void CollectButton::flipTo(bool selected)
{
    ui::transition(*this, ui::Transition::FlipFromBottom, 0.5, [this, selected] { setSelected(selected); });
}
