#include "app/unlinked_lists.h"

#include "features/lists/product_list_vc.h"
#include "features/old_lists/list/product_filter_view_controller.h"
#include "features/old_lists/pickers/filter_attribute_select_vc.h"
#include "features/old_lists/pickers/filter_category_select_vc.h"
#include "features/product/single_product_view_controller.h"
#include "features/product/together/partner_view_controller.h"
#include "features/reviews/my_review_detail_vc.h"
#include "features/reviews/writing/my_review_edit_vc.h"
#include "kit/overlays/toast.h"
#include "shell/navigation_controller.h"
#include "shell/tab_bar_controller.h"

namespace UnlinkedScreens {
namespace {

constexpr auto SampleCategory = "1100";

struct SampleOpener : Object {
    VLFilterService filters;
    VLProductService products;
    VLReviewService reviews;
};

void sayFailed(const VLModel &reply)
{
    VLToast::showToast(reply.getErrorMsg());
}

template <class Reply>
Action<const Reply &> unlessFailed(std::function<void(const Reply &)> open)
{
    return Action<const Reply &>::unowned(
        [open](const Reply &reply) { reply.hasError ? sayFailed(reply) : open(reply); });
}

void presentWithFilter(std::function<Ref<ui::ViewController>(const VLFilter &)> makeScreen)
{
    const auto present = [makeScreen](const VLFilter &filter) {
        VLTabBarController::current()->present(make<VLNavigationController>(makeScreen(filter)));
    };
    singleInstance<SampleOpener>().filters.getCateFilterWithCategoryId(
        SampleCategory, {}, unlessFailed<VLFilter>(present));
}

void withProduct(const QString &id, std::function<void(const ProductV2 &)> open)
{
    const auto openIfAny
        = [open](const ProductV2 &product) { product.productInfoNew ? open(product) : sayFailed(product); };
    singleInstance<SampleOpener>().products.getProductV2(
        id, VLProductService::WholePage, unlessFailed<ProductV2>(openIfAny));
}

ProductListViewController::Opening sampleOldList()
{
    return { "潮流女装", { SampleCategory } };
}

}

void showOldList()
{
    VLUIUtils::selectedTab()->push(make<ProductListViewController>(sampleOldList()));
}

void showOldFilter()
{
    presentWithFilter(
        [](const VLFilter &filter) { return make<ProductFilterViewController>(sampleOldList(), filter); });
}

void showCategoryPicker()
{
    using Picker = VLFilterCategorySelectVC;
    presentWithFilter([](const VLFilter &filter) {
        return make<Picker>(
            Picker::Inputs { filter.categoryPath, filter.categories, SampleCategory }, Picker::Finished());
    });
}

void showAttributePicker()
{
    presentWithFilter([](const VLFilter &filter) {
        return make<VLFilterAttributeSelectVC>(
            *elementAt(filter.att, 0), Shared<VLFilterValue>(), VLFilterAttributeSelectVC::Delegate());
    });
}

void showBrandPicker()
{
    presentWithFilter([](const VLFilter &filter) {
        return make<VLFilterAttributeSelectVC>(filter.brands, std::nullopt, VLFilterAttributeSelectVC::Delegate());
    });
}

void showShopTypePicker()
{
    presentWithFilter([](const VLFilter &filter) {
        return make<VLFilterAttributeSelectVC>(filter.shop_type, QString(), VLFilterAttributeSelectVC::Delegate());
    });
}

void showBuyTogether()
{
    withProduct("1601", [](const ProductV2 &product) {
        const auto page = make<SingleProductViewController>(product.productInfoNew->product_id);
        VLUIUtils::selectedTab()->push(page, ui::Animated::No);
        VLUIUtils::selectedTab()->push(make<PartnerViewController>(product, page->partnerSelection()));
    });
}

void showBookReview()
{
    withProduct("1424", [](const ProductV2 &product) {
        const ProductInfoNewV2 &book = *product.productInfoNew;
        const ReviewSubject subject { ReviewType::Own, book.product_id, "8019655789", book.images.value(0),
            book.product_name };
        VLUIUtils::selectedTab()->push(make<VLMyReviewEditVC1>(subject, Action<>()));
    });
}

void showReviewWithReplies()
{
    const auto open = [](const VLProductReviewsInfo &reviews) {
        if (reviews.reviewList.isEmpty())
            return sayFailed(reviews);
        const auto screen = make<VLMyReviewDetailVC>(reviews.reviewList.first()->review_id, ReviewWriter::Anybody);
        screen->listReplies();
        screen->navigationItem().setRight({ ui::barButton("回应", { screen.get(), &VLMyReviewDetailVC::addFeedBack }),
            ui::barButton("赞", { screen.get(), &VLMyReviewDetailVC::addVote }) });
        VLUIUtils::selectedTab()->push(screen);
    };
    singleInstance<SampleOpener>().reviews.getReviewListByProductId("1201", unlessFailed<VLProductReviewsInfo>(open));
}

void showListSuggestions()
{
    VLProductFilter filter;
    filter.keyWord = "台灯";
    const auto list = make<VLProductListVC>(ProductListType::Search, filter);
    VLUIUtils::selectedTab()->push(list, ui::Animated::No);
    list->beginSuggesting();
}

}
