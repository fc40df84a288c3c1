/*
 * Keeps the heart in step with the server's wish list and with changes made elsewhere. It starts
 * unselected, is set from the list that requestWishList() fetches, and follows
 * favorFinishedNotice, which this button also sends after its own successful change. A tap flips
 * the heart without waiting for the reply, and a failure flips it back. The notice and the tap
 * both cancel a list under way in service_, so the latest wish wins.
 */
#include "features/product/header/collect_button.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "kit/products/product_item_view.h"
#include "shell/app_notices.h"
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
    observe(AppNotice::customerDidChange, { this, &CollectButton::customerDidChange });
    observe(favorFinishedNotice, { this, &CollectButton::wishDidChange });
    requestWishList();
}

void CollectButton::customerDidChange()
{
    // The new customer's list isn't known yet, and after a logout none is asked for.
    setSelected(false);
    requestWishList();
}

// Here, or in a list.
void CollectButton::wishDidChange(const Value &change)
{
    // The notice carries the product's id and then "1" or "0", as setWished() builds it.
    if (change[0].text() != productId_)
        return;
    service_.cancelService(); // A list that is still on its way may be older.
    setSelected(flagOf(change[1].text()));
}

void CollectButton::requestWishList()
{
    constexpr int All = 10000;
    service_.cancelService();
    if (VLUIUtils::isLogin())
        service_.listWishlist(0, All, { this, &CollectButton::wishListDataDidLoad });
}

void CollectButton::wishListDataDidLoad(const VLWishlist &wishes)
{
    // After a network failure the heart stays as it was.
    if (!wishes.isNetworkFailure())
        setSelected(wishes.productIds.contains(productId_));
}

void CollectButton::didTap(QPointF)
{
    UserOperateLog::addUserOperate(LogPage::Product, LogEvent::AddToWishes, { productId_ });
    // The wish is fixed at the tap. A login in between makes the button fetch the list, and a
    // heart selected by that list would otherwise turn "add" into "remove".
    VLUIUtils::whenLoggedIn({ this, [this, wishes = !isSelected()] { setWished(wishes); } });
}

void CollectButton::setWished(bool wishes)
{
    if (sending_.isBusy())
        return;
    service_.cancelService(); // A list that is still on its way would undo the tap.
    sending_.setUp({ .waiting = Waiting::none(),
        .isHarmlessTwice = true,
        .notDone = { this, [this, wishes] { flipTo(!wishes); } },
        .reload = { this, &CollectButton::requestWishList } });
    const auto didChange = [change = Value::list({ productId_, wishes ? "1" : "0" })](
                               const VLModel &) { notify(favorFinishedNotice, change); };
    sending_.send(Action<const VLModel &>::unowned(didChange),
        wishes ? &VLWishlistService::addWishlist : &VLWishlistService::deleteWishlist, productId_);
    flipTo(wishes);
}

void CollectButton::flipTo(bool selected)
{
    ui::transition(*this, ui::Transition::FlipFromBottom, 0.5, [this, selected] { setSelected(selected); });
}
