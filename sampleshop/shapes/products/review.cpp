/*
 * Builds the JSON for reviews, the replies to them, rating counts and a reviewer's level. One
 * review has two forms: reviewShape and olderReviewShape use different keys for much the same
 * data, and both take their score from scoreOf. writerShape supplies the part about the writer,
 * which reviews and replies carry at their top level. Nothing is stored here; votes and replies
 * are counted in the viewer's world at each call.
 */
#include "sampleshop/shapes/products/review.h"

#include "sampleshop/json.h"

namespace sampleshop {

// The score runs against the stars: 5 stars give 1, and 1 star gives 5. A lower score is thus the
// better one.
static int scoreOf(const Review &review)
{
    return 6 - review.stars;
}

// By a member's level. The picture is one of the client's own.
static constexpr struct {
    // A writer's level is the index into this table, so the rows can't be sorted by rank: 1 is
    // gold, 2 is diamond, and silver comes last as 3. A level must lie within 0 to 3.
    const char *name;
    const char *picture;
} memberLevels[] = { { "普通会员", "" }, { "金卡会员", "level-gold" }, { "钻石会员", "level-diamond" },
    { "银卡会员", "level-silver" } };

static Json writerShape(const Viewer &viewer, const Writer &writer, Time written)
{
    return {
        { "cust_name", writer.name },
        { "cust_img", viewer.root + writer.face },
        { "cust_lev", memberLevels[writer.level].name },
        { "cust_level_simple", memberLevels[writer.level].picture },
        { "creation_date", dateTimeText(written) },
    };
}

Json reviewShape(const Viewer &viewer, const Review &review)
{
    const auto photoShape = [&](const Photo &photo) -> Json {
        return { { "small_src", viewer.root + photo.small }, { "src", viewer.root + photo.large } };
    };
    Json shape {
        { "review_id", idText(review.id) },
        { "title", review.title },
        { "body", review.body },
        { "score", scoreOf(review) },
        { "stars", { { "full_star", review.stars }, { "has_half_star", 0 } } },
        { "experience_ids", listOf(review.photos, photoShape) },
        { "total_feedback_num", repliesTo(viewer.world, review).size() },
        { "total_helpful_num", votesFor(viewer.world, review) },
        { "total_points", review.points() },
        { "point_items", Json::object() },
    };
    // The object is put in empty beforehand, so a review that earned nothing still has point_items
    // as {} and not as null.
    for (const auto &[reason, points] : review.earnings())
        shape["point_items"][reason.toStdString()] = points;
    shape.update(writerShape(viewer, review.writer, review.written));
    return shape;
}

Json olderReviewShape(const Viewer &viewer, const Review &review)
{
    return {
        { "review_id", idText(review.id) },
        { "product_id", idText(review.product) },
        { "creation_date", dateTimeText(review.written) },
        { "nick_name", review.writer.name },
        { "score", scoreOf(review) },
        { "title", review.title },
        { "title_filtered", review.title },
        { "advantage", review.body },
        { "body_filtered", review.body },
        { "helpful_count", votesFor(viewer.world, review) },
    };
}

// Here clients show the level as a text.
Json replyShape(const Viewer &viewer, const ReviewReply &reply)
{
    Json shape = writerShape(viewer, reply.writer, reply.written);
    // Replaces the picture's name that writerShape has put there, so this must come after it.
    shape["cust_level_simple"] = memberLevels[reply.writer.level].name;
    shape["body"] = reply.body;
    return shape;
}

Json reviewedProductShape(const Viewer &viewer, const Item &item)
{
    const Product &product = *item.product;
    return {
        { "id", idText(product.id) },
        { "product_id", idText(product.id) },
        { "name", product.name },
        { "image_url", viewer.picture(item) },
        { "is_b2c", int(product.seller->id != Seller::Own) },
    };
}

Json ratingsShape(const Ratings &ratings)
{
    return { { "total_score_count", ratings.count() }, { "total_crazy_count", ratings.good },
        { "total_indifferent_count", ratings.middling }, { "total_detest_count", ratings.bad } };
}

// Finds the first level that is still out of reach; the one before it is the current one. With 12
// reviews that is the level from 20, so the current one is "V2", and 8 reviews are lacking.
Json reviewerLevelShape(int reviewCount)
{
    static constexpr struct {
        const char *name;
        int least;
    } levels[] = { { "新手", 0 }, { "见习评论员", 1 }, { "初级评论员", 10 }, { "中级评论员", 20 }, { "高级评论员", 50 },
        { "资深评论员", 100 }, { "评论达人", 200 }, { "首席评论员", 500 } };

    // This relies on the rows rising by their least count and on the first being 0, so that a
    // count of 0 or more has a row before the one found. From 500 on the search ends past the
    // table, and the fields about a next level are left out.
    const auto next = std::ranges::find_if(levels, [&](const auto &level) { return level.least > reviewCount; });
    const auto current = next - 1;
    Json shape { { "curr_lev", current->name }, { "curr_level_simple", "V" + std::to_string(current - levels) },
        { "review_count", reviewCount } };
    if (next != std::end(levels)) {
        shape.update({ { "next_lev", next->name }, { "next_review", next->least },
            { "sub_review_count", next->least - reviewCount } });
    }
    return shape;
}

}
