#include "features/product/header/collect_button.h"

#include "core/logs/user_operate_log.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "shell/login_presenter.h"
#include "ui/views/animation.h"

CollectButton::CollectButton(const QString &productId)
    : Button({ 0, 0, 36, 36 })
    , productId_(productId)
{
    constexpr int All = 10000;
    setBackground(Palette::white);
    setRadius(width() / 2);
    setBorder(0.5, Palette::line);
    setImage("icon_list_star_normal");
    setImage("icon_list_star_selected", ui::Selected);
    setImage("icon_list_star_selected", ui::SelectedHighlighted);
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
    VLUIUtils::whenLoggedIn({ this, &CollectButton::toggle });
}

void CollectButton::toggle()
{
    const auto done = sending_.begin(*this, Waiting::none(), this, &CollectButton::didToggle);
    if (!done)
        return;
    service_.cancelService(); // A list that is still on its way would undo the tap.
    if (isSelected())
        service_.deleteWishlist(productId_, done);
    else
        service_.addWishlist(productId_, done);
    flip();
}

void CollectButton::didToggle(const VLModel &reply)
{
    if (!reply.hasError)
        return;
    flip();
    UIFactory::showErrorMsg(reply.getErrorMsg());
}

void CollectButton::flip()
{
    ui::transition(*this, ui::Transition::FlipFromBottom, 0.5, [this] { setSelected(!isSelected()); });
}
