#pragma once

#include "core/request/model.h"
#include "core/request/page_info.h"
#include "services/product/common_product.h"

// In a review that is read, a `score` of 1 is the best: it shows 6 − score stars.
// A photo is a dictionary with the addresses "small_src" and "src".

// `cust_level_simple` names the picture of the writer's level.
struct VLProductReviewItem {
    TEXT_FIELDS(review_id, creation_date, cust_name, cust_img, cust_level_simple, title, body, total_feedback_num,
        total_helpful_num, score)

    QList<Value> reviewImages;
    bool is_b2c = false; // Of a merchant's product.
};

// One page of a product's reviews, and how many there are: all, good, middling and bad.
struct VLProductReviewsInfo : VLModel {
    TEXT_FIELDS(total_score_count, total_crazy_count, total_indifferent_count, total_detest_count)

    Shared<CommonPageInfo> pageInfo;
    Records<VLProductReviewItem> reviewList;
};

// A reply to a review.
struct VLReviewDetailResponse {
    TEXT_FIELDS(cust_id, cust_name, cust_level_simple, cust_lev, cust_img, title, body, creation_date)
};

// One review, with one page of its replies.
struct VLReviewDetail : VLModel {
    // clang-format off
    TEXT_FIELDS(
        // The product.
        vl_id, product_id, name, image_url, is_b2c,
        // The review and its writer.
        review_id, title, body, score, creation_date, total_points, total_feedback_num, total_helpful_num,
        cust_id, cust_name, cust_img, cust_lev,
        // The paging of the replies.
        total, page_count, start, page)
    // clang-format on

    Shared<CommonStar> stars;
    QList<Value> experience_ids; // The photos.
    Value point_items; // The points that it has earned, by what for.
    Records<VLReviewDetailResponse> subreviews;
};

// Something that the customer has bought. `write` is 0 until it is reviewed.
struct VLMyReviewItem {
    TEXT_FIELDS(order_id, review_id, write, total_points, vl_id, name, is_b2c, image_url)

    Shared<CommonStar> star;
};

// The next level needs `next_review` reviews; `sub_review_count` of them are still missing.
struct VLMyReviewsInfo : VLModel {
    TEXT_FIELDS(curr_lev, curr_level_simple, next_lev, review_count, sub_review_count, next_review)

    Shared<CommonPageInfo> pageInfo;
    Records<VLMyReviewItem> reviewList;
};

// The rest belongs to the server's older interface.

struct WonderfulReviewItem {
    TEXT_FIELDS(review_id, customer_id, creation_date, last_changed_date, title_filtered, body_filtered, body2_filtered,
        total_feedback_num, total_vote_count, total_helpful_count, creation_ip_addr, last_update_ip_addr,
        customer_email, score, emotion_factor, location_factor, wonderful_flag, display_id, buy_shop_id, show_type,
        score_list, suit_list, body3, device_type, q_question_type, q_question_id, q_customer_nickname,
        q_customer_email, review_has_img, q_creation_ip_addr, q_body_filtered, q_last_changed_date, q_title_filtered,
        q_last_update_ip_addr, q_answer1_body_filtered, q_display_id, q_creation_date, q_customer_id,
        q_answer1_title_filtered, q_buy_shop_id, q_total_answer_num)
};

struct WonderfulReviewCommInfo {
    TEXT_FIELDS(subject_id)

    Records<WonderfulReviewItem> items;
};

// A product's featured reviews.
struct WonderfulReview : VLModel {
    Shared<WonderfulReviewCommInfo> commInfo;
};

struct VLReviewItem {
    TEXT_FIELDS(review_id, product_id, creation_date, img_path, form_source, is_wonderful, title, advantage,
        helpful_count, vote_count, score, nick_name, from_platform, is_buy, defect)
    static constexpr Alias aliases[] = { { "reivew_id", "review_id" } };
};

struct VLReviewList : VLModel {
    Value counts;
    Records<VLReviewItem> items;
};

// A review as the oldest lists have it. Their paging is a CommonPageInfo.
struct ReviewList {
    TEXT_FIELDS(review_id, creation_date, title, body, total_feedback_num, score, custom_id)

    Shared<CommonStar> stars;
};

Records<ReviewList> assembleReviewList(const Value &list);
