/*
 * Asks the server how a shop is to be shown, then leaves and opens the shop's link with the answer
 * in it. The reply and the screen's appearance can come in either order; both call giveWay, and
 * the later one gets through.
 */
#include "features/shops/shop_proload_view_controller.h"

#include "features/shops/shop_view_controller.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "shell/links/router.h"

ShopProloadViewController::ShopProloadViewController(const QString &shopId, const LinkData &logData)
    : shopId_(shopId)
    , logData_(logData)
{
    setTitle(UnnamedShopTitle);
}

void ShopProloadViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    loader_.setUp({ .toast = LoaderOptions::Toast::Never, .didFail = { this, VLToast::showShopsReason } });
    if (!shopId_.isEmpty())
        loader_.load();
}

void ShopProloadViewController::viewDidAppear()
{
    isOnShow_ = true;
    giveWay();
}

void ShopProloadViewController::requestShowType()
{
    service_.getShopShowtype(shopId_, 1, loader_.expect(this, &ShopProloadViewController::showTypeDidLoad));
}

void ShopProloadViewController::showTypeDidLoad(const ShopShowType &reply)
{
    showType_ = integerOf(reply.show_type);
    giveWay();
}

// The router pushes onto the selected tab, so this waits for a customer who has gone elsewhere.
void ShopProloadViewController::giveWay()
{
    // Tests whether a type has arrived, not its value, so a type of 0 goes on as well.
    if (!showType_ || !isOnShow_)
        return;
    // Leaving may drop the last other reference to this controller, and its members are still read
    // for the link below.
    const Ref<ViewController> keep = this;
    leave(ui::Animated::No);
    VLUIUtils::showViewControllerByCMSlink(
        QString("shop://id=%1&show_type_sp=%2").arg(shopId_, QString::number(*showType_)), logData_);
}
