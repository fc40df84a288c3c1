/*
 * Loads a shop's profile and lays it out through a bundled template. Before that, each service in
 * the profile is given a colour worked out from its id, which the template gets along with the
 * other data. Loading starts once the view exists and the loader is set up.
 */
#include "features/shops/shop_info_view_controller.h"

#include "cms/base_view.h"
#include "cms/templates/engine.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"

// The coloured services are gathered in a new list, which then takes the old one's place under the
// same key.
static Value withServiceColors(Value shopInfo)
{
    Value services = Value::list();
    for (Value service : shopInfo["serviceList"].elements()) {
        service.set("color", ShopInfoViewController::getColorStringForServiceID(service["id"].text()));
        services.append(service);
    }
    shopInfo.set("serviceList", services);
    return shopInfo;
}

QString ShopInfoViewController::getColorStringForServiceID(const QString &id)
{
    static const QStringList colors { "{140,185,130,1}", "{255,150,50,1}", "{255,130,150,1}" };
    const qint64 number = integerOf(id);
    // The colours repeat after three: id "5" gives (5 - 1) % 3 = 1, the second one. Numbers below
    // 1 get a fully transparent white.
    return number > 0 ? colors[(number - 1) % colors.size()] : "{255,255,255,0}";
}

ShopInfoViewController::ShopInfoViewController(const QString &shopId)
    : shopId_(shopId)
{
    setTitle("商家信息");
}

void ShopInfoViewController::viewDidLoad()
{
    view().setBackground(Palette::pale);
    loader_.setUp({ .toast = LoaderOptions::Toast::Never, .didFail = { this, VLToast::showShopsReason } });
    if (!shopId_.isEmpty())
        loader_.load();
}

void ShopInfoViewController::getShopInfo()
{
    service_.getShopProfile(shopId_, loader_.expect(this, &ShopInfoViewController::layoutContents));
}

void ShopInfoViewController::layoutContents(const VLShopstore &shop)
{
    // A reply can arrive without a profile; it is then turned down and no template is filled.
    if (!shop.shop_info)
        return loader_.reject(shop);
    const Value templete = TempleteEngine::bundleFile("templete_shop_info");
    fillWith(view(), make<CMSBaseView>(QRectF(), templete, withServiceColors(shop.shop_info)));
}
