/*
 * Sends the review requests and turns the replies into records. A read names an action, its
 * parameters and an assembler that makes the model which `done` receives. The assemblers fill the
 * flat text fields by name, then set by hand what is nested or has another key in the reply. The
 * writes and the last two lists have no assembler, so their `done` takes a plain VLModel. Nothing
 * is kept here between calls.
 */
#include "services/product/review_service.h"

#include "core/support/utilities.h"
#include "device/profile.h"

static Shared<VLProductReviewItem> assembleProductReview(const Value &entry)
{
    const auto review = recordFrom<VLProductReviewItem>(entry);
    // The photos come under "experience_ids", not under the field's own name, so filling by name
    // would miss them.
    review.edit().reviewImages = entry["experience_ids"].elements();
    return review;
}

static VLProductReviewsInfo assembleProductReviews(const Value &reply)
{
    // The summary is copied out of its shared record, because the page and the list are added to a
    // plain value that is returned.
    VLProductReviewsInfo reviews = *recordFrom<VLProductReviewsInfo>(reply["summary"]);
    reviews.pageInfo = recordFrom<CommonPageInfo>(reply["pageinfo"]);
    reviews.reviewList = recordsFrom(reply["review_list"], assembleProductReview);
    // The reply says once, for the product, whether it is a merchant's. Each review gets its own
    // copy, so that it can be shown without the reply. This has to follow the filling of the list.
    for (const auto &review : reviews.reviewList)
        review.edit().is_b2c = reply["product"]["is_b2c"].flag();
    return reviews;
}

static VLReviewDetail assembleReviewDetail(const Value &reply)
{
    VLReviewDetail detail;
    // Three dictionaries of the reply are laid into one flat record, which is why VLReviewDetail
    // has the fields of product, review and paging side by side.
    for (const char *part : { "product", "review", "pageinfo" })
        Utilities::setValueForModel(detail, reply[part]);
    const Value review = reply["review"];
    // Stars, photos and points are nested in the review, so they aren't among the text fields
    // filled above.
    detail.stars = recordFrom<CommonStar>(review["stars"]);
    detail.experience_ids = review["experience_ids"].elements();
    detail.point_items = dictionaryFrom(review["point_items"]);
    detail.subreviews = recordsFrom<VLReviewDetailResponse>(reply["feedbacks"]);
    return detail;
}

static Shared<VLMyReviewItem> assembleMyReview(const Value &entry)
{
    // The item is made by create() and not from the entry, so without this test an entry of
    // another kind would still yield a blank item.
    if (!entry.isDictionary())
        return {};
    const auto item = Shared<VLMyReviewItem>::create();
    // The fields are spread over the nested review, the nested product and the entry itself, so
    // all three are read into the same item.
    for (const Value &part : { entry["review"], entry["product"], entry })
        Utilities::setValueForModel(item.edit(), part);
    item.edit().star = recordFrom<CommonStar>(entry["review"]["stars"]);
    return item;
}

static VLMyReviewsInfo assembleMyReviews(const Value &reply)
{
    VLMyReviewsInfo reviews = *recordFrom<VLMyReviewsInfo>(reply["cust_info"]);
    reviews.pageInfo = recordFrom<CommonPageInfo>(reply["pageinfo"]);
    reviews.reviewList = recordsFrom(reply["item_list"], assembleMyReview);
    return reviews;
}

static Shared<WonderfulReviewItem> assembleFeaturedReview(const Value &entry)
{
    const auto item = recordFrom<WonderfulReviewItem>(entry);
    // An entry whose id reads as 0, or that lacks a title or a body, gives an empty handle instead
    // of a record. Only null texts count as lacking: a title of "" passes.
    if (integerOf(item->review_id) == 0 || item->title_filtered.isNull() || item->body_filtered.isNull())
        return {};
    return item;
}

static WonderfulReview assembleWonderfulReview(const Value &reply)
{
    WonderfulReview featured;
    featured.commInfo = recordFrom<WonderfulReviewCommInfo>(reply["comm_info"]);
    // The items are read separately so that they go through the test in assembleFeaturedReview.
    // `commInfo` must be set first, since this edits the record it holds.
    featured.commInfo.edit().items = recordsFrom(reply["comm_info"]["items"], assembleFeaturedReview);
    return featured;
}

static VLReviewList assembleOlderReviews(const Value &reply)
{
    VLReviewList reviews;
    reviews.counts = reply["counts"];
    reviews.items = recordsFrom<VLReviewItem>(reply["items"]);
    return reviews;
}

Records<ReviewList> assembleReviewList(const Value &list)
{
    return recordsFrom<ReviewList>(list, [](const Value &entry) {
        // `stars` is a record of its own inside the entry, so it is read in a second step, as in
        // assembleReviewDetail.
        const auto review = recordFrom<ReviewList>(entry);
        review.edit().stars = recordFrom<CommonStar>(entry["stars"]);
        return review;
    });
}

void VLReviewService::getReviewListByProductId(const QString &productId, Action<const VLProductReviewsInfo &> done)
{
    // Page, page size and filter are left to the server; the reply has the same form as that of
    // the longer overload.
    asynRead({ "get_product_reviews", { { "product_id", productId } } }, done, assembleProductReviews);
}

void VLReviewService::getReviewListByProductId(
    const QString &productId, int page, int pagesize, ReviewFilter filter, Action<const VLProductReviewsInfo &> done)
{
    // The filter travels as its number, from 1 for All to 4 for Bad, so the order in ReviewFilter
    // is part of the request. This action spells "pagesize" as one word, while others want
    // "page_size".
    const Params params { { "product_id", productId }, { "page", page }, { "pagesize", pagesize },
        { "filtertype", int(filter) } };
    asynRead({ "get_product_reviews", params }, done, assembleProductReviews);
}

void VLReviewService::getReviewDetailWithReviewId(
    const QString &reviewId, int page, int pageSize, ReviewWriter writer, Action<const VLReviewDetail &> done)
{
    // "is_my_review" is sent in either case here: 0 for Anybody and 1 for Me. The order in
    // ReviewWriter therefore matters.
    const Params params { { "review_id", reviewId }, { "page", page }, { "page_size", pageSize },
        { "is_my_review", int(writer) }, { "img_size", "b" } };
    asynRead({ "get_review_and_feedbacks", params }, done, assembleReviewDetail);
}

void VLReviewService::getMyReviewsForPage(int page, int pageSize, Action<const VLMyReviewsInfo &> done)
{
    asynRead({ "get_my_review_product", { { "page", page }, { "pagesize", pageSize } } }, done, assembleMyReviews);
}

void VLReviewService::addReview(const ReviewDraft &review, Done done)
{
    // A merchant's product has no title, but the server wants the parameter all the same.
    const QString title = review.title.isNull() ? QString("") : review.title;
    // The score goes out as the draft has it, with 5 as the best. A review that is read counts the
    // other way: its score of 1 shows 6 − 1 = 5 stars. Don't copy one into the other without
    // converting it.
    const Params params { { "order_id", review.orderId }, { "product_id", review.productId }, { "title", title },
        { "body", review.body }, { "score", review.score } };
    // Title and body are sent twice, as parameters and as UTF-8 parts of the form.
    QList<net::FormPart> form { { "title", title.toUtf8() }, { "body", review.body.toUtf8() } };
    // The parts are numbered from 1: two photos become "image_file_1" and "image_file_2". Without
    // photos the form has just its two texts.
    for (int number = 1; const QByteArray &photo : review.photos)
        form.append({ "image_file_" + QByteArray::number(number++), photo, "image.jpg", "image/jpeg" });
    asynPost({ .action = "add_review", .params = params, .form = form }, done);
}

void VLReviewService::add_voteByReviewID(const QString &reviewId, Done done)
{
    asynGet({ "add_vote", { { "review_id", reviewId }, { "vote_type", 1 } } }, done);
}

void VLReviewService::add_review_feedback_actionByReviewID(const QString &reviewId, const QString &reply, Done done)
{
    asynGet({ "add_review_feedback", { { "review_id", reviewId }, { "content", reply } } }, done);
}

void VLReviewService::addFeedback(const QString &content, const QString &feedbackType, const QString &mobile, Done done)
{
    const Params params { { "content", content }, { "feedback_type", feedbackType }, { "mobile", mobile },
        { "phone_model", "iPhone" } };
    asynGet({ "add_feedback", params }, done);
}

void VLReviewService::getWonderfulReview(const QString &productId, Action<const WonderfulReview &> done)
{
    asynRead({ "get_wonderful_review", { { "product_id", productId } } }, done, assembleWonderfulReview);
}

void VLReviewService::getReviewListById(
    const QString &productId, int page, int pageSize, const QString &sort, Action<const VLReviewList &> done)
{
    // Screens with a scale above 1 ask for "b", others for "m": a scale of 2 gives "b", a scale of
    // 1 gives "m".
    const Params params { { "product_id", productId }, { "page", page }, { "sort", sort }, { "page_size", pageSize },
        { "img_size", device::profile().scale > 1 ? "b" : "m" } };
    asynRead({ "get_review_list", params }, done, assembleOlderReviews);
}

void VLReviewService::getReviewDetailByReviewID(
    const QString &reviewId, ReviewWriter writer, int page, Action<const VLReviewDetail &> done)
{
    constexpr int PageSize = 20;
    // Unlike in getReviewDetailWithReviewId, the switch is "1" for Me and a null text for Anybody.
    // The page size is fixed, so a caller can choose only the page.
    const Params params { { "review_id", reviewId }, { "page_size", PageSize }, { "page", page },
        { "is_my_review", writer == ReviewWriter::Me ? "1" : QString() } };
    asynRead({ "get_review_and_feedbacks", params }, done, assembleReviewDetail);
}

static Params pageWithPictures(int page, int pageSize)
{
    return { { "page", page }, { "page_size", pageSize }, { "img_size", Utilities::chooseImageSize() } };
}

void VLReviewService::getMyReviewListForPage(int page, int pageSize, Done done)
{
    asynRead({ "get_my_review", pageWithPictures(page, pageSize) }, done);
}

void VLReviewService::getUnReviewListForPage(int page, int pageSize, Done done)
{
    asynRead({ "get_review_buy", pageWithPictures(page, pageSize) }, done);
}
