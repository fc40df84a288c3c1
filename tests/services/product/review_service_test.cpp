/*
 * Covers reading and writing product reviews. The table fixes the requests, two tests feed
 * prepared replies to show how their parts are merged and which entries are dropped, and the last
 * writes a review with photos to the sample shop and reads it back. That last test depends on the
 * order of its steps: count, send, inspect the request, then count again.
 */
#include "services/product/review_service.h"

#include "graphics/image.h"
#include "services/wire_test.h"

TEST_F(WireTest, reviewRequests)
{
    using enum ReviewWriter;
    // Two methods ask for get_review_and_feedbacks in different ways. getReviewDetailWithReviewId
    // takes a page size and states is_my_review=0 for Anybody, while getReviewDetailByReviewID
    // uses pages of 20 and mentions is_my_review just for Me. ReviewFilter::Bad is sent as 4.
    VLReviewService s;
    expectSent({
        { [&] { s.getReviewListByProductId("7", {}); }, "get_product_reviews&product_id=7" },
        { [&] { s.getReviewListByProductId("7", 2, 10, ReviewFilter::Bad, {}); },
            "get_product_reviews&product_id=7&page=2&pagesize=10&filtertype=4" },
        { [&] { s.getReviewDetailWithReviewId("8", 1, 10, Anybody, {}); },
            "get_review_and_feedbacks&review_id=8&page=1&page_size=10&is_my_review=0&img_size=b" },
        { [&] { s.add_voteByReviewID("8", {}); }, "add_vote&review_id=8&vote_type=1" },
        { [&] { s.add_review_feedback_actionByReviewID("8", "1+1&a=5%", {}); },
            "add_review_feedback&review_id=8&content=1%2B1%26a%3D5%25" },
        { [&] {
             // The draft holds the order, product, score, title, body and photos in that order. A
             // null title is still sent, as an empty parameter, and the photos turn the request
             // into a POST with files.
             s.addReview({ "6", "7", 4, {}, "a b", { "photo" } }, {});
         },
            "add_review&order_id=6&product_id=7&title=&body=a%20b&score=4 | POST with files" },
        { [&] { s.getMyReviewsForPage(2, 10, {}); }, "get_my_review_product&page=2&pagesize=10" },
        { [&] { s.addFeedback("hi", "0", "", {}); },
            "add_feedback&content=hi&feedback_type=0&mobile=&phone_model=iPhone" },
        { [&] { s.getWonderfulReview("7", {}); }, "get_wonderful_review&product_id=7" },
        { [&] { s.getReviewListById("7", 2, 10, "1", {}); },
            "get_review_list&product_id=7&page=2&sort=1&page_size=10&img_size=b" },
        { [&] { s.getMyReviewListForPage(2, 10, {}); }, "get_my_review&page=2&page_size=10&img_size=b" },
        { [&] { s.getUnReviewListForPage(2, 10, {}); }, "get_review_buy&page=2&page_size=10&img_size=b" },
        { [&] { s.getReviewDetailByReviewID("8", Anybody, 2, {}); },
            "get_review_and_feedbacks&review_id=8&page_size=20&page=2" },
        { [&] { s.getReviewDetailByReviewID("8", Me, 2, {}); },
            "get_review_and_feedbacks&review_id=8&page_size=20&page=2&is_my_review=1" },
    });
}

TEST_F(ServiceTest, aLaterPartOfAReviewReplyHoldsOverAnEarlierOne)
{
    VLReviewService service;
    // The parts are laid over each other as product, review, pageinfo. The id 7 comes from the
    // product, the review's title replaces the product's, and page 2 replaces the review's page 1,
    // giving "7review2".
    shop.on("get_review_and_feedbacks").body(R"({"product": {"id": 7, "title": "product"},
        "review": {"title": "review", "page": 1}, "pageinfo": {"page": 2}})");
    const auto detail = await<VLReviewDetail>(
        [&](auto done) { service.getReviewDetailWithReviewId("8", 2, 10, ReviewWriter::Anybody, done); });
    EXPECT_EQ(detail.vl_id + detail.title + detail.page, "7review2");
    EXPECT_FALSE(detail.stars);

    logIn("lin");
    // Here the review comes first, then the product, then the entry itself: the product's id 7
    // replaces the review's 8, and the entry's name replaces the product's. The stars remain from
    // the review, and the null entry is skipped.
    shop.on("get_my_review_product").body(R"({"item_list": [null,
        {"name": "entry", "review": {"id": 8, "stars": {"full_star": 4}}, "product": {"id": 7, "name": "product"}}]})");
    const auto mine = await<VLMyReviewsInfo>([&](auto done) { service.getMyReviewsForPage(1, 10, done); });
    ASSERT_EQ(mine.reviewList.size(), 1);
    EXPECT_EQ(mine.reviewList[0]->vl_id + mine.reviewList[0]->name, "7entry");
    EXPECT_EQ(mine.reviewList[0]->star->full_star, "4");
}

TEST_F(ServiceTest, incompleteFeaturedReviewsAreDropped)
{
    // A featured review needs a nonzero id, a title and a body. The first three entries each lack
    // one of these, so review 3 alone remains.
    shop.on("get_wonderful_review").body(R"({"comm_info": {"items": [
        {"review_id": 0, "title_filtered": "t", "body_filtered": "b"}, {"review_id": 1, "body_filtered": "b"},
        {"review_id": 2, "title_filtered": "t"}, {"review_id": 3, "title_filtered": "t", "body_filtered": "b"}]}})");
    VLReviewService service;
    const auto featured = await<WonderfulReview>([&](auto done) { service.getWonderfulReview("7", done); });
    ASSERT_EQ(featured.commInfo->items.size(), 1);
    EXPECT_EQ(featured.commInfo->items[0]->review_id, "3");
}

TEST_F(ServiceTest, aWrittenReviewHeadsTheProductsReviewsWithItsPhotos)
{
    logIn("lin");
    VLReviewService service;
    // Asks the shop anew on each call, so the list before and after the review can be compared.
    const auto reviews = [&] {
        return await<VLProductReviewsInfo>([&](auto done) { service.getReviewListByProductId("1607", done); });
    };
    // The count is text in the reply and has to be converted before 1 can be added.
    const qint64 countBefore = integerOf(reviews().total_score_count);
    const QByteArray photo = graphics::Image::solid(Qt::red).jpeg(ReviewDraft::PhotoQuality);
    // The body contains a percent sign, an ampersand, an equals sign and a line break, which would
    // corrupt the form if they were not encoded. The same photo is attached twice and must still
    // arrive as two files.
    const ReviewDraft draft { "7912875", "1607", 4, {}, "100% 好 & a=b\n第二行", { photo, photo } };
    EXPECT_FALSE(await<VLModel>([&](auto done) { service.addReview(draft, done); }).hasError);

    const sampleshop::Request sent = lastRequest("add_review");
    ASSERT_EQ(sent.files.size(), 2);
    // The field names count from 1, so the second file is image_file_2, while both photos share
    // one file name.
    const sampleshop::Upload &file = sent.files[1];
    EXPECT_EQ(QStringList({ file.name, file.fileName, file.type }).join(' '), "image_file_2 image.jpg image/jpeg");
    ASSERT_EQ(sent.form.size(), 2);
    EXPECT_EQ(sent.form[1].value, draft.body);

    const VLProductReviewsInfo after = reviews();
    EXPECT_EQ(integerOf(after.total_score_count), countBefore + 1);
    // The new review must head the list. Its score of 4 reads back as 2.
    const auto review = elementAt(after.reviewList, 0);
    EXPECT_EQ(review->body, draft.body);
    EXPECT_EQ(review->score, "2");
    EXPECT_TRUE(review->is_b2c);
    EXPECT_EQ(review->reviewImages.size(), 2);
}
