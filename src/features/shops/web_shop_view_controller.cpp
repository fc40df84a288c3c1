/*
 * Shows a shop's web page and decides, for each link it tries to load, whether the page goes there
 * or the app acts instead. shouldLoad lets through web addresses that contain "shop.php" and
 * refuses the others; of those, it passes what the customer may have meant to follow, which picks
 * a screen or a route by scheme. An activity replaces the page in the same frame, while the
 * categories are fetched when first wanted and then kept.
 */
#include "features/shops/web_shop_view_controller.h"

#include "core/request/identity.h"
#include "core/support/data.h"
#include "core/support/links.h"
#include "features/shops/shop_cate_view_controller.h"
#include "features/shops/shop_products_view_controller.h"
#include "kit/overlays/toast.h"
#include "net/http.h"
#include "shell/links/router.h"
#include "shell/tab_bar_controller.h"

#include <QRegularExpression>

// A scheme with an underscore is none to the engine, which takes such a link for a path in the page's folder.
static QString asWrittenInPage(const QString &url)
{
    static const QRegularExpression schemeLink(R"(\A\w+://)");
    const QString folder = Client::prefix(Prefix::Shop).section('/', 0, -2) + '/';
    const QString rest = url.mid(folder.size());
    return url.startsWith(folder, Qt::CaseInsensitive) && rest.contains(schemeLink) ? rest : url;
}

QString WebShopViewController::shopIndexPageUrl(const QString &shopId, const QString &pageId)
{
    const QString address = VLShopService::getShopHTML(shopId);
    const bool hasFragment = !address.isEmpty() && VLFunction::checkStringValid(pageId);
    return hasFragment ? address + "#page_id=" + pageId : address;
}

WebShopViewController::WebShopViewController(const QString &shopId, const QString &pageId)
    : shopId_(shopId)
    , pageId_(pageId)
{
    setTitle("店铺");
}

void WebShopViewController::viewDidLoad()
{
    webView_->setUp({ .hosts = { VLFunction::hostOf(Client::prefix(Prefix::Shop)) },
        .retry = { this, &WebShopViewController::loadPage } });
    webView_->setDelegate(this);
    webView_->page().setFitsWidth(true);
    webView_->fill(*this);
    loadPage();
}

void WebShopViewController::loadPage()
{
    if (!shopId_.isEmpty())
        webView_->load({ shopIndexPageUrl(shopId_, pageId_) });
}

bool WebShopViewController::shouldLoad(ui::WebPage &page, const QString &url, bool tapped)
{
    const QString link = asWrittenInPage(url);
    if (VLFunction::isWebAddress(link) && link.contains("shop.php"))
        return true;
    // A frame that loads an advert or a counter is no wish to go there.
    const bool isEmbedded = page.linkSource().way == ui::LinkSource::Way::Frame && !tapped
        && (VLFunction::isWebAddress(link) || link.startsWith("about:"));
    // Returning false only stops the page from loading the link. The app still acts on it, but not
    // while another screen covers the page, so a hidden page can't push screens.
    if (VLUIUtils::isInFront(page) && !isEmbedded)
        follow(link);
    return false;
}

void WebShopViewController::follow(const QString &link)
{
    const auto route = [this](const QString &to) { VLUIUtils::actionForLinkURL(to, shopId_, LogPage::ShopHome); };
    const QString scheme = link.section(':', 0, 0);
    if (scheme == "back")
        leave();
    else if (scheme == "login")
        route("login://");
    else if (scheme == "shop_search" || scheme == "shop_category")
        push(make<ShopProductsViewController>(shopId_, ShopListing::forPageLink(link)));
    else if (scheme == "shop_desc")
        route("shop_desc://id=" + shopId_);
    else if (scheme == "shop_category_list")
        showCategories();
    else if (scheme == "shop_activity")
        turnTo(VLFunction::getProperty("page_id", link));
    else
        route(link);
}

// If it doesn't come, the page that is there stays.
void WebShopViewController::turnTo(const QString &pageId)
{
    // Kept before the load, because loadPage reads it: a retry then asks for this activity and not
    // for the one the screen was opened with.
    pageId_ = pageId;
    webView_->page().load({ shopIndexPageUrl(shopId_, pageId_) });
}

void WebShopViewController::showCategories()
{
    // Runs both at the tap and when the reply comes. If the customer has moved on in the meantime,
    // the categories stay stored but no screen is pushed over the new one.
    if (!VLUIUtils::isInFront(view()))
        return;
    if (categories_)
        push(make<ShopCateViewController>(*categories_));
    else if (!service_.isBusy())
        service_.getShopProfile(shopId_, { this, &WebShopViewController::categoriesDidLoad });
}

void WebShopViewController::categoriesDidLoad(const VLShopstore &shop)
{
    if (shop.hasError)
        return VLToast::showToast(shop.getErrorMsg());
    // Must be set before showCategories is called again, or that would ask the server once more.
    // Even an empty list counts as an answer, since the optional then holds a value.
    categories_ = shop.categories;
    showCategories();
}
