/*
 * Checks that questions to the shop stay with the customer who asked them, and that answers come
 * after a delay and count as unread until fetched.
 */
#include "sampleshop/shop_fixture.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

TEST_F(Shop, questionsAreTheirCustomersOwn)
{
    expectCodes({ { "get_user_feedback_list", "page=1&pagesize=10", 96 }, { "news_notification_get", "type=0" },
        { "news_notification_get", "type=1", 96 } });
    logIn("new");
    // Question 6001 is lin's, so another customer can neither read nor continue it. The last row
    // sends bytes with & and % in them, which must not be taken for form fields.
    expectCodes({
        { "get_user_feedback_detail", "user_feedback_id=6001", 1 },
        { "user_publish_feedback", "user_feedback_id=6001&content_type=1&time=T", 1, "content=a" },
        { "user_publish_feedback", "feedback_type_id=99&content_type=1&time=T", 1, "content=a" },
        { "user_publish_feedback", "content_type=1&time=T", Case::Complaint, "content=a" },
        { "user_publish_feedback", "feedback_type_id=1&content_type=2&time=T", Case::Complaint, "content=a" },
        { "user_publish_feedback", "feedback_type_id=1&content_type=2&time=T", 0, "\x89PNG&x=%&x" },
    });
    logIn("lin");
    expectCodes({ { "user_choose_relation_id", "user_feedback_id=6001&relation_id=5", 1 } });
}

TEST_F(Shop, anAnswerComesAtThePaceAndIsUnreadUntilFetched)
{
    logIn("lin");
    shop.withWorld([](World &world) { world.pace = Hour; });
    const auto unread = [&] { return get("is_have_unread_feedback", "cust_id=20140001")["is_have_unread"].get<int>(); };
    post("user_publish_feedback", "user_feedback_id=6001&content_type=1&time=T", "content=a");
    EXPECT_EQ(unread(), 0);

    // The pace is one hour, so a second past it the answer is due.
    shop.withWorld([](World &world) { world.setClock(world.now() + Hour + 1); });
    EXPECT_EQ(unread(), 1);
    // The newest comes first: the answer, then the question "a". This fetch also marks the answer
    // as read.
    const Json newest = get("get_user_feedback_detail", "user_feedback_id=6001&page=1&pagesize=2");
    EXPECT_EQ(column(newest["feedback_detail_list"], "content"), "可以，已为您登记换新。 a");
    EXPECT_EQ(unread(), 0);
}

}
