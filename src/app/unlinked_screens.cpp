#include "app/unlinked_screens.h"

#include "app/unlinked_lists.h"
#include "core/request/service_call.h"
#include "features/account/address/add_address_view_controller.h"
#include "features/account/settings/settings_table_view_controller.h"
#include "features/club/offers/yb_product_list_controller.h"
#include "features/club/signon_folders.h"
#include "features/home/home_view_controller.h"
#include "features/home/pages/cms_html_view_controller.h"
#include "features/lottery/betting/lottertichket_view_controller.h"
#include "features/lottery/betting/my_lottery_detail_view_ctrlr.h"
#include "features/magazines/reader/introduction_view.h"
#include "features/magazines/shelf/magazine_controller.h"
#include "features/old_lists/browser/category_view_controller.h"
#include "features/old_lists/list/search_result_view_controller.h"
#include "features/orders/older/express_list_controller.h"
#include "features/reviews/writing/my_review_image_vc.h"
#include "features/settlement/older/checkout_view_controller.h"
#include "features/settlement/older/choose_order_flow_controller.h"
#include "features/settlement/older/payment_view_controller.h"
#include "features/settlement/order_settlement_view_controller.h"
#include "features/wallet/coupons/activate_coupons_view_controller.h"
#include "shell/developer/action_menu.h"
#include "shell/developer/traffic_controller.h"
#include "shell/login_presenter.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"

namespace UnlinkedScreens {
namespace {

enum class For { Anybody, Customers };

struct Row {
    const char *name;
    For whom;
    void (*open)();
};

template <class Screen, class... Args>
void push(Args &&...args)
{
    VLUIUtils::selectedTab()->push(make<Screen>(std::forward<Args>(args)...));
}

void showPavilionPanel()
{
    VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
    if (auto *const home = dynamic_cast<HomeViewController *>(VLUIUtils::topScreen()))
        home->guanAction();
}

void showHtmlPage()
{
    const auto page = make<CMSHtmlViewController>("3033");
    page->update();
    VLUIUtils::selectedTab()->push(page);
}

void showPreviewDate()
{
    const auto settings = make<SettingsTableViewController>();
    settings->configPreview();
    VLUIUtils::selectedTab()->push(settings);
}

template <class Inspector>
void inspectRequest()
{
    VLTabBarController::current()->present(make<Inspector>(signedAddress({ "get_time" })));
}

const std::initializer_list<Row> Rows = {
    // Promotions.
    { "pavilion-panel", For::Anybody, showPavilionPanel },
    { "html-page", For::Anybody, showHtmlPage },
    { "preview-date", For::Anybody, showPreviewDate },

    // Lists and products.
    { "old-categories", For::Anybody, push<categoryViewController> },
    { "old-list", For::Anybody, showOldList },
    { "old-search", For::Anybody, [] { push<SearchResultViewController>("台灯"); } },
    { "old-filter", For::Anybody, showOldFilter },
    { "category-picker", For::Anybody, showCategoryPicker },
    { "attribute-picker", For::Anybody, showAttributePicker },
    { "brand-picker", For::Anybody, showBrandPicker },
    { "shop-type-picker", For::Anybody, showShopTypePicker },
    { "buy-together", For::Anybody, showBuyTogether },
    { "book-review", For::Customers, showBookReview },
    { "review-replies", For::Anybody, showReviewWithReplies },
    { "list-suggestions", For::Anybody, showListSuggestions },
    { "review-photo", For::Anybody,
        [] { push<VLMyReviewImageVC>(VLMyReviewImageVC::Type::Save, ui::Image("shop-banner-home")); } },

    // Settlement.
    { "settlement", For::Customers, [] { push<OrderSettlementViewController>("0"); } },
    { "older-payment-result", For::Customers,
        [] {
            push<PaymentViewController>(PaymentViewController::Paid { "8021296054", "118.00", true, 1 });
        } },
    { "older-order-chooser", For::Anybody, [] { push<ChooseOrderFlowController>(); } },
    { "older-settlement", For::Customers, [] { push<CheckoutViewController>("2001"); } },

    // Orders and addresses.
    { "older-parcels", For::Anybody, [] { push<ExpressListController>(); } },
    { "older-address-editor", For::Customers, [] { push<AddAddressViewController>(); } },

    // Wallet and welfare club.
    { "older-activation", For::Customers, [] { push<ActivateCouponsViewController>(); } },
    { "sign-on-folders", For::Anybody, [] { push<SignonFolders>(); } },
    { "yuanbao-products", For::Anybody,
        [] { push<YBProductListController>(YBProductListController::Type::Offer, "501"); } },

    // Magazines and lottery.
    { "magazines", For::Anybody,
        [] { VLUIUtils::selectedTab()->present(make<MagazineController>(), ui::Entrance::Landscape); } },
    { "magazine-hint", For::Anybody, [] { IntroductionView::showYourself(ui::window()); } },
    { "betting", For::Anybody, [] { push<LottertichketViewController>(); } },
    { "winning-ticket", For::Customers, [] { push<MyLotteryDetailViewCtrlr>("7200002"); } },

    // For developers.
    { "developer-menu", For::Anybody,
        [] { ActionMenu::sharedMenu().callActionMenuOnCtrlor(*VLTabBarController::current()); } },
    { "request-answer", For::Anybody, inspectRequest<AMDatasCtrlor> },
    { "request-parameters", For::Anybody, inspectRequest<AMParamCtrlor> },
    { "traffic", For::Anybody, push<TrafficController> },
};

}

QStringList names()
{
    QStringList names;
    for (const Row &row : Rows)
        names += row.name;
    return names;
}

void show(const QString &name)
{
    const auto row = std::ranges::find(Rows, name, [](const Row &row) { return QString(row.name); });
    if (row == Rows.end())
        return;
    const auto open = Action<>::unowned(row->open);
    const auto openInSight
        = [whom = row->whom, open] { whom == For::Customers ? VLUIUtils::whenLoggedIn(open) : open(); };
    ui::window().whenUncovered(Action<>::unowned(openInSight));
}

}
