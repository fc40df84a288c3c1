/*
 * Fills a shop's home with two requests in a row: the shop's record, then its banners once that
 * record has been accepted. Success and failure of the second request both end in
 * LayoutContentView, which joins what has come and hands it to the content view. Taps and
 * redirects return from that view as links, and handleLocalLinkURL sorts them by scheme into
 * screens of the shop or passes them to the router.
 */
#include "features/shops/shop_view_controller.h"

#include "cms/templates/engine.h"
#include "core/support/data.h"
#include "core/support/links.h"
#include "features/shops/shop_cate_view_controller.h"
#include "features/shops/shop_info_view_controller.h"
#include "features/shops/shop_products_view_controller.h"
#include "features/shops/shop_search_panel.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"

ShopViewController::ShopViewController(const QString &shopID)
    : shopID_(shopID)
{
    setTitle(UnnamedShopTitle);
}

void ShopViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), contentView_);
    contentView_->setDelegate(this);
    loader_.setUp({ .failure = FailureCover::line(),
        .toast = LoaderOptions::Toast::Never,
        .didFail = { this, VLToast::showShopsReason } });
    scrollLoader_.setUp({ .failure = FailureCover::none(), // The page does without its banners.
        .toast = LoaderOptions::Toast::Never,
        .didFail = { this, &ShopViewController::LayoutContentView } });
    if (!shopID_.isEmpty())
        loader_.load();
}

void ShopViewController::loadShopHome()
{
    service_.getShopHome(shopID_, loader_.expect(this, &ShopViewController::shopHomeDidLoad));
}

void ShopViewController::shopHomeDidLoad(const VLShopstore &shop)
{
    // Rejected before shop_ is written, so a reply without a dictionary leaves the earlier record
    // as it was and asks for no banners.
    if (!shop.dictOriginalData.isDictionary())
        return loader_.reject(shop);
    shop_ = shop;
    if (VLFunction::checkStringValid(shop.shop_name))
        setTitle(shop.shop_name);
    scrollLoader_.load();
}

void ShopViewController::loadShopScroll()
{
    service_.getShopScroll(shopID_, scrollLoader_.expect(this, &ShopViewController::LayoutContentView));
}

void ShopViewController::LayoutContentView(const VLModel &banners)
{
    Value shopData = shop_.dictOriginalData;
    // The template gets one dictionary, with the banners under "scrolls". After a failed banner
    // request the key is not set here, and the rest of the page is still shown.
    if (!banners.hasError)
        shopData.set("scrolls", banners.dictOriginalData);
    contentView_->refreshBaseView(TempleteEngine::bundleFile("templete_shop_home"), shopData);
}

void ShopViewController::handleLocalLinkURL(const QString &link)
{
    const QString scheme = link.section("://", 0, 0);
    if (scheme == "local_back") {
        leave();
    } else if (scheme == "local_searchbar") {
        if (!VLFunction::getProperty("from_tag", link).isEmpty())
            ShopSearchPanel::show({ this, &ShopViewController::triggerShopSearch });
    } else if (scheme == "local_shopsearch" || scheme == "local_shopnew" || scheme == "local_shopproducts") {
        push(make<ShopProductsViewController>(shopID_, link));
    } else if (scheme == "local_shopinfo") {
        // The record is filled by shopHomeDidLoad, so until then a tap on the shop's details or
        // its categories does nothing.
        if (shop_.shop_info)
            push(make<ShopInfoViewController>(VLFunction::getProperty("shop_id", link)));
    } else if (scheme == "local_shopcates") {
        if (!shop_.categories.isEmpty())
            push(make<ShopCateViewController>(shop_.categories));
    } else if (!VLFunction::isWebAddress(link)) {
        // Gets the links that are neither local nor web addresses. A plain web address gets no
        // action at all.
        VLUIUtils::actionForLinkURL(link, shopID_, LogPage::ShopHome);
    }
}

void ShopViewController::triggerShopSearch(const QString &keyword)
{
    if (!keyword.isEmpty())
        push(make<ShopProductsViewController>(shopID_, ShopListing::search(keyword)));
}
