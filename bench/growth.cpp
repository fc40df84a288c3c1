// What must not take longer and longer as the shop grows: a composed page of many components, and one more page of
// reviews after many. Each sample is the longest that the main thread was at work from one frame to the next.

#include "measure.h"
#include "stage.h"

#include "app/app_delegate.h"
#include "base/clock.h"
#include "core/support/views.h"
#include "features/reviews/comments_view_controller.h"
#include "sampleshop/json.h"
#include "services/product/product_page.h"
#include "shell/links/router.h"
#include "shell/tab_bar_controller.h"
#include "support/customer.h"
#include "ui/screens/navigation_controller.h"

namespace {

// Prints the same two measurements at two sizes each, so that growth shows as a gap between the
// lines: opening a page of 100 and of 400 components, and loading more reviews after 500 and after
// 2,000. Each is taken nine times, and the client goes home after each, so that every opening
// starts from the same place.
constexpr int Openings = 9;
constexpr int CharactersInReview = 500;
constexpr auto ComposedPage = "cms://page_id=0";
constexpr auto ReviewedProduct = "1201";

// The empty run's result is dropped: its frames take up the work of leaving, which would otherwise
// count towards the next sample.
void goHome()
{
    VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
    longestFrame([] {});
}

Samples openPages(sampleshop::SampleShop &shop, int components)
{
    // Twice the items make each grid grow, and push down all that lies below it.
    const auto lengthen = [=](sampleshop::Json &page) {
        sampleshop::Json few = page["ret"];
        for (sampleshop::Json &component : few) {
            sampleshop::Json &items = component["content"]["value"];
            // Has to be a copy, because inserting a list's own range into itself would use
            // iterators that the insertion makes invalid.
            const sampleshop::Json again = items;
            items.insert(items.end(), again.begin(), again.end());
        }
        page["ret"] = sampleshop::Json::array();
        // Repeats the shop's components in their order. With 7 of them, index 99 takes number 1.
        // There must be at least one, or the remainder divides by zero.
        for (int index = 0; index < components; ++index)
            page["ret"].push_back(few[index % few.size()]);
    };
    auto longer = shop.on("list_cms_info").edit(lengthen).always();
    Samples samples;
    for (int opening = 0; opening < Openings; ++opening) {
        samples.add(longestFrame([] { VLUIUtils::actionForLinkURL(ComposedPage); }));
        goHome();
    }
    // Ended before the return, since the next call brings an edit with its own count.
    longer.end();
    return samples;
}

VLProductReviewsInfo pageOfReviews(int count)
{
    VLProductReviewsInfo page;
    page.total_score_count = QString::number(count);
    page.pageInfo = Shared<CommonPageInfo>::create(CommonPageInfo { .page_total = QString::number(count) });
    for (int number = 0; number < count; ++number) {
        VLProductReviewItem review;
        // Repeated more than enough, then cut, so each review has exactly 500 characters.
        review.body
            = QString("第%1条评价，东西很好。").arg(number).repeated(CharactersInReview).left(CharactersInReview);
        page.reviewList.append(Shared<VLProductReviewItem>::create(review));
    }
    return page;
}

Samples loadMoreReviews(int loaded)
{
    ProductV2 product;
    product.productInfoNew = Shared<ProductInfoNewV2>::create();
    product.productInfoNew.edit().product_id = ReviewedProduct;
    const VLProductReviewsInfo page = pageOfReviews(loaded);
    Samples samples;
    for (int opening = 0; opening < Openings; ++opening) {
        const auto screen = make<CommentsViewController>(product, page, make<ui::View>());
        VLUIUtils::selectedTab()->push(screen, ui::Animated::No);
        const auto table = VLFunction::findAllSpecifyViewByClass<ui::TableView>(screen->view()).first();
        // Far beyond any end, so the table comes to rest at its bottom, where the button is
        // tapped.
        table->setContentOffset(table->nearestRest({ 0, 1e9 }));
        longestFrame([] {});
        samples.add(longestFrame([] { ui::Customer::tap("加载更多"); }));
        // One row for each loaded review and one besides means that the tap added nothing, and the
        // sample would be worthless.
        if (table->numberOfRows(0) == loaded + 1)
            qFatal("No more reviews came.");
        goHome();
    }
    return samples;
}

}

int main(int argc, char **argv)
{
    Stage stage(argc, argv);
    ui::LifeCycle::launch(make<vlDemoAppDelegate>(vlDemoAppDelegate::Opening::Skipped));
    Clock::hold();
    goHome();
    for (const int components : { 100, 400 })
        openPages(stage.shop(), components).print(qPrintable(QString("page_%1").arg(components)));
    for (const int loaded : { 500, 2000 })
        loadMoreReviews(loaded).print(qPrintable(QString("reviews_%1").arg(loaded)));
}
