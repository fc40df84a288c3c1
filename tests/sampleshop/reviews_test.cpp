/*
 * Checks that review lists match their summaries, that votes and replies show up, and that a
 * purchase can be reviewed once. Reading reviews needs no login, while voting does. The tests that
 * write do so as lin, whose past orders decide what may be reviewed.
 */
#include "sampleshop/shop_fixture.h"

namespace sampleshop {

TEST_F(Shop, reviewsAgreeWithTheirSummary)
{
    const Json summary = get("get_product_reviews", "product_id=1201")["summary"];
    // Each filter is tied to its count in the summary and to the scores it lets through: 2 takes
    // scores 1 and 2, 3 takes score 3, and 4 takes 4 and 5. The patterns allow blanks because
    // column joins the scores with them.
    const struct {
        int filter;
        const char *count;
        const char *scores;
    } cases[] = { { 1, "total_score_count", "[1-5 ]+" }, { 2, "total_crazy_count", "[12 ]+" },
        { 3, "total_indifferent_count", "[3 ]+" }, { 4, "total_detest_count", "[45 ]*" } };
    for (const auto &[filter, count, scores] : cases) {
        const Json page = get("get_product_reviews", "product_id=1201&filtertype=" + QString::number(filter));
        EXPECT_EQ(page["pageinfo"]["total"], summary[count]);
        EXPECT_THAT(column(page["review_list"], "score"), testing::MatchesRegex(scores));
    }
    EXPECT_EQ(get("get_product_reviews", "product_id=1218")["review_list"], Json::array());
}

TEST_F(Shop, aReviewCollectsVotesAndReplies)
{
    const Json before = get("get_product_reviews", "product_id=1201")["review_list"][0];
    const QString review = "review_id=" + before["review_id"].get<QString>();
    // Nobody is logged in yet, so the vote is refused and must not count.
    expectCodes({ { "add_vote", review + "&vote_type=1", 96 } });
    logIn("lin");
    expectCodes({
        { "add_vote", review + "&vote_type=1" },
        { "add_vote", review + "&vote_type=1", 1 },
        { "add_review_feedback", review + "&content=同感" },
        { "get_review_and_feedbacks", "review_id=5", 1 },
        { "get_review_and_feedbacks", "review_id=112019999", 1 },
        { "get_product_reviews", "product_id=1201&filtertype=5", 1 },
        { "add_feedback", "content=好用&phone_model=iPhone" },
        { "get_my_review", "" },
        { "get_review_buy", "" },
    });
    const Json after = get("get_review_and_feedbacks", review);
    EXPECT_EQ(after["review"]["body"], before["body"]);
    // Three votes were sent, but only the first one after the login counts.
    EXPECT_EQ(after["review"]["total_helpful_num"], before["total_helpful_num"].get<int>() + 1);
    EXPECT_EQ(after["feedbacks"][0]["body"], "同感");
}

TEST_F(Shop, onlyCompletedPurchasesAreReviewedAndOnlyOnce)
{
    const auto review = [](const QString &query, int code) { return Case { "add_review", query, code, "body=很好" }; };
    logIn("new");
    expectCodes({ review("order_id=7912875&product_id=1607&score=5", 1) });
    logIn("lin");
    // The first three rows fail for the order, the product and the score in turn. The same review
    // is then accepted once and refused when repeated.
    expectCodes({
        review("order_id=7921310&product_id=1401&score=5", 1),
        review("order_id=7912875&product_id=1043&score=5", 1),
        review("order_id=7912875&product_id=1607&score=6", 1),
        review("order_id=7912875&product_id=1607&score=5", 0),
        review("order_id=7912875&product_id=1607&score=5", 1),
    });
    const Json mine = get("get_my_review_product", "pagesize=99");
    // Counts the products marked 1 in the joined text, which must equal the number of reviews the
    // customer has written.
    EXPECT_EQ(QByteArray::fromStdString(column(mine["item_list"], "write")).count('1'), 5);
    EXPECT_EQ(mine["cust_info"]["review_count"], 5);
}

}
