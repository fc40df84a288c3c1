#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/review.h"
#include "sampleshop/state/photos.h"
#include "sampleshop/state/world.h"

// Reviews, their votes and replies. A customer reviews each product of a completed package once.

namespace sampleshop {

namespace {

constexpr int MostPhotos = 5;
constexpr int FeaturedCount = 3;

struct Purchase {
    Id package;
    Item item;
    const Review *review; // Null until it is written.
};

// The newest first.
QList<Purchase> purchasesOf(const World &world, const Customer &customer)
{
    QList<Purchase> purchases;
    const auto add = [&](Id package, const Item &item) {
        const auto isSame
            = [&](const Purchase &other) { return other.package == package && other.item.product == item.product; };
        const auto review = std::ranges::find_if(world.reviews,
            [&](const Review &review) { return review.order == package && review.product == item.product->id; });
        if (std::ranges::none_of(purchases, isSame))
            purchases.prepend({ package, item, review == world.reviews.end() ? nullptr : &*review });
    };
    for (const Order &order : customer.orders) {
        for (const Package &package : order.packages) {
            for (const OrderLine &line : package.lines) {
                if (package.state == OrderState::Completed && !line.isGift)
                    add(package.id, catalogue().item(line.item));
            }
        }
    }
    return purchases;
}

Json purchaseShapes(const Viewer &viewer, const QList<Purchase> &purchases)
{
    return listOf(purchases, [&](const Purchase &purchase) {
        Json shape {
            { "order_id", idText(purchase.package) },
            { "write", int(purchase.review != nullptr) },
            { "total_points", purchase.review ? purchase.review->points() : 0 },
            { "product", reviewedProductShape(viewer, purchase.item) },
        };
        if (!purchase.item.product->isPublication()) // Or clients would ask whether he has read his cooker.
            shape["product"]["is_b2c"] = 1;
        if (purchase.review)
            shape["review"] = reviewShape(viewer, *purchase.review);
        return shape;
    });
}

Paging reviewPagingOf(const Call &call, qsizetype total)
{
    return { total, call.number("page"), call.number("pagesize", call.number("page_size")) };
}

Json reviewShapes(const Viewer &viewer, const QList<Id> &ids, Json (*shape)(const Viewer &, const Review &))
{
    return listOf(ids, [&](Id id) { return shape(viewer, *findReview(viewer.world, id)); });
}

template <Reply (*answer)(const Viewer &, const Call &, const Product &)>
Reply aboutProduct(World &world, const Call &call)
{
    const auto item = catalogue().findItem(call.id("product_id"));
    return item ? answer(Viewer(world, call), call, *item->product) : Reply::refuse("该商品不存在或已下架");
}

template <Reply (*answer)(World &, const Call &, const Review &)>
Reply aboutReview(World &world, const Call &call)
{
    const auto review = findReview(world, call.id("review_id"));
    return review ? answer(world, call, *review) : Reply::refuse("该评论不存在或已删除");
}

Reply listReviews(const Viewer &viewer, const Call &call, const Product &product)
{
    const auto verdict = Verdict(call.number("filtertype", int(Verdict::Any)));
    if (verdict < Verdict::Any || verdict > Verdict::Bad)
        return Reply::refuse("没有这类评论");
    const QList<Id> ids = reviewsOf(viewer.world, product, verdict);
    const Paging paging = reviewPagingOf(call, ids.size());
    return Reply::ok({
        { "pageinfo", paging.shapeB() },
        { "product", reviewedProductShape(viewer, product) },
        { "summary", ratingsShape(viewer.world.ratings(product)) },
        { "review_list", reviewShapes(viewer, paging.of(ids), reviewShape) },
    });
}

Reply getReview(World &world, const Call &call, const Review &review)
{
    const Viewer viewer(world, call);
    const QList<ReviewReply> replies = repliesTo(world, review);
    const Paging paging = reviewPagingOf(call, replies.size());
    return Reply::ok({
        { "product", reviewedProductShape(viewer, catalogue().item(review.product)) },
        { "review", reviewShape(viewer, review) },
        { "pageinfo", paging.shapeB() },
        { "feedbacks",
            listOf(paging.of(replies), [&](const ReviewReply &reply) { return replyShape(viewer, reply); }) },
    });
}

Reply listPurchases(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const QList<Purchase> purchases = purchasesOf(world, *viewer.customer);
    const Paging paging = reviewPagingOf(call, purchases.size());
    const int reviewCount = std::ranges::count(world.reviews, viewer.customer->id, &Review::customer);
    return Reply::ok({ { "pageinfo", paging.shapeB() }, { "item_list", purchaseShapes(viewer, paging.of(purchases)) },
        { "cust_info", reviewerLevelShape(reviewCount) } });
}

Reply addReview(World &world, const Call &call)
{
    Customer &customer = world.customer(call);
    const QList<Purchase> purchases = purchasesOf(world, customer);
    const auto purchase = std::ranges::find_if(purchases, [&](const Purchase &each) {
        return each.package == call.id("order_id") && each.item.product->id == call.id("product_id");
    });
    if (purchase == purchases.end())
        return Reply::refuse("交易成功后才能评论该商品");
    if (purchase->review)
        return Reply::refuse("您已经评论过该商品");
    if (call.number("score") < 1 || call.number("score") > 5)
        return Reply::refuse("请为商品评分");
    if (call.request.files.size() > MostPhotos)
        return Reply::refuse(QString("最多上传 %1 张图片").arg(MostPhotos));

    Review review { world.newId(), call.id("product_id"), customer.id, purchase->package, call.number("score"),
        call.text("title"), call.text("body"), world.now(), writerOf(customer) };
    for (const Upload &file : call.request.files) {
        const QString path = keepPhoto(world, file.bytes);
        review.photos.append({ path, path });
    }
    customer.points += review.points();
    world.reviews.append(review);
    return Reply::ok();
}

Reply addVote(World &world, const Call &call, const Review &review)
{
    QSet<Id> &voters = world.reactions[review.id].voters;
    if (voters.contains(world.customer(call).id))
        return Reply::refuse("您已经投过票了");
    voters.insert(world.customer(call).id);
    return Reply::ok();
}

Reply addReply(World &world, const Call &call, const Review &review)
{
    world.reactions[review.id].replies.append({ writerOf(world.customer(call)), call.text("content"), world.now() });
    return Reply::ok();
}

Reply addSuggestion(World &world, const Call &call)
{
    world.suggestions.append({ call.text("content"), call.text("mobile") });
    return Reply::ok();
}

// The older interface. It knows one order only, whatever "sort" says.

Reply listFeatured(const Viewer &viewer, const Call &, const Product &product)
{
    const QList<Id> ids = reviewsOf(viewer.world, product, Verdict::Good).mid(0, FeaturedCount);
    return Reply::ok({ { "comm_info",
        { { "subject_id", idText(product.id) }, { "items", reviewShapes(viewer, ids, olderReviewShape) } } } });
}

Reply listOlderReviews(const Viewer &viewer, const Call &call, const Product &product)
{
    const QList<Id> ids = reviewsOf(viewer.world, product, Verdict::Any);
    return Reply::ok({ { "counts", ids.size() },
        { "items", reviewShapes(viewer, reviewPagingOf(call, ids.size()).of(ids), olderReviewShape) } });
}

template <bool isReviewed>
Reply listOlderPurchases(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    QList<Purchase> purchases = purchasesOf(world, *viewer.customer);
    purchases.removeIf([](const Purchase &purchase) { return bool(purchase.review) != isReviewed; });
    return Reply::ok({ { "counts", purchases.size() },
        { "items", purchaseShapes(viewer, reviewPagingOf(call, purchases.size()).of(purchases)) } });
}

const Parameter productId = required("product_id", Kind::Id);
const Parameter reviewId = required("review_id", Kind::Id);
const Parameter page = optional("page", Kind::Number);
const Parameter pagesize = optional("pagesize", Kind::Number);
const Parameter page_size = optional("page_size", Kind::Number);

const Area reviews {
    { "get_product_reviews", Method::Get, { productId, page, pagesize, optional("filtertype", Kind::Number) },
        Login::Optional, aboutProduct<listReviews> },
    { "get_review_and_feedbacks", Method::Get, { reviewId, page, page_size, optional("is_my_review", Kind::Flag) },
        Login::Optional, aboutReview<getReview> },
    { "get_my_review_product", Method::Get, { page, pagesize }, Login::Needed, listPurchases },
    { "add_review", Method::Post,
        { required("order_id", Kind::Id), productId, required("score", Kind::Number),
            optional("title", Kind::Text, Place::Either), required("body", Kind::Text, Place::Either),
            optional("image_file_*", Kind::File, Place::Body) },
        Login::Needed, addReview },
    { "add_vote", Method::Get, { reviewId, required("vote_type", Kind::Flag) }, Login::Needed, aboutReview<addVote> },
    { "add_review_feedback", Method::Get, { reviewId, required("content") }, Login::Needed, aboutReview<addReply> },
    { "add_feedback", Method::Get,
        { required("content"), optional("feedback_type", Kind::Number), optional("mobile"), required("phone_model") },
        Login::Optional, addSuggestion },

    { "get_wonderful_review", Method::Get, { productId }, Login::Optional, aboutProduct<listFeatured> },
    { "get_review_list", Method::Get, { productId, page, page_size, optional("sort") }, Login::Optional,
        aboutProduct<listOlderReviews> },
    { "get_my_review", Method::Get, { page, page_size }, Login::Needed, listOlderPurchases<true> },
    { "get_review_buy", Method::Get, { page, page_size }, Login::Needed, listOlderPurchases<false> },
};

}

}
