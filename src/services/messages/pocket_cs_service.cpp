/*
 * Carries the customer's talks with customer service: lists the questions, loads one with its
 * messages, starts new ones and adds to them. The replies of the two paged reads become typed
 * records here, with content types and roles narrowed to known values. An outgoing message is
 * first packed as a `Post`, whose body is a form for words or the bare bytes of a photo, while its
 * type and time travel as parameters. Starting a question and adding to one share an action, but
 * send different ids.
 */
#include "services/messages/pocket_cs_service.h"

// Checks before the cast, so that an unknown number such as 3 becomes `Other` and not an enum
// value without a name.
FeedbackContent feedbackContentOf(const Value &number)
{
    const qint64 kind = number.integer();
    return kind == 1 || kind == 2 ? FeedbackContent(kind) : FeedbackContent::Other;
}

// "a|b" gives a small and b large, and "a" gives a for both. Empty parts are skipped, so "|b"
// gives b for both, and an empty text leaves both empty. The small address must be set first, as
// the large one falls back on it.
void VLFeedbackMessage::setImgurls(const QString &joined)
{
    const QStringList addresses = joined.split('|', Qt::SkipEmptyParts);
    smallImgurl = addresses.value(0);
    largeImgurl = addresses.value(1, smallImgurl);
}

static Shared<VLFeedback> listedFeedbackFrom(const Value &entry)
{
    const auto record = recordFrom<VLFeedback>(entry);
    const Value first = entry["content"]["first"];
    const Value last = entry["content"]["last"];
    // Refers to the shared record itself, so what is written here is in the record returned.
    VLFeedback &feedback = record.edit();
    feedback.firstContent = first["content"].text();
    feedback.firstContentType = feedbackContentOf(first["content_type"]);
    feedback.firstDate = first["creation_date"].text();
    feedback.lastContent = last["content"].text();
    feedback.lastContentType = feedbackContentOf(last["content_type"]);
    // Must follow recordFrom(), which fills the same field from the entry's own date. In the list
    // the latest message's date replaces it.
    feedback.creation_date = last["creation_date"].text();
    return record;
}

static VLFeedbacklistInfo assembleFeedbacklist(const Value &reply)
{
    VLFeedbacklistInfo list;
    list.readPaging(reply);
    list.feedbacklist = recordsFrom(reply["feedback_list"], listedFeedbackFrom);
    // The reply names the type once for the whole list, so it is copied to each question.
    for (const auto &feedback : std::as_const(list.feedbacklist))
        feedback.edit().message_type_id = reply["message_type_id"].text();
    return list;
}

static Shared<VLFeedbackMessage> feedbackMessageFrom(const Value &entry)
{
    using Role = VLFeedbackMessage::Role;
    // Gives null for a malformed entry instead of a message made of defaults.
    if (!entry.isDictionary())
        return {};
    VLFeedbackMessage message;
    // Any number but the customer's counts as customer service, so `Tips` never comes out of a
    // reply.
    message.roleType = entry["role_type"].integer() == int(Role::Customer) ? Role::Customer : Role::Service;
    message.contentType = feedbackContentOf(entry["content_type"]);
    message.date = entry["creation_date"].text();
    // Everything but text is read as picture addresses, `Other` included, and `content` then stays
    // empty.
    if (message.contentType == FeedbackContent::Text)
        message.content = entry["content"].text();
    else
        message.setImgurls(entry["content"].text());
    return Shared<VLFeedbackMessage>::create(message);
}

static VLFeedbackDetail assembleFeedbackDetail(const Value &reply)
{
    VLFeedbackDetail detail;
    detail.readPaging(reply);
    detail.message_type_id = reply["message_type_id"].text();
    detail.feedback = recordFrom<VLFeedback>(reply["feedback"]);
    detail.messagelist = recordsFrom(reply["feedback_detail_list"], feedbackMessageFrom);
    // Turns round this page only; pages aren't joined here.
    std::ranges::reverse(detail.messagelist);
    return detail;
}

// The target decides what happens: a type's id starts a question, a question's id adds to it.
// Words and photos go in the body, never among the parameters.
static ServiceCall feedbackPublication(const Param &target, const VLPocketCSService::Post &post)
{
    return { .action = "user_publish_feedback",
        .params = { target, { "content_type", int(post.contentType) }, { "time", post.time } },
        .body = post.body };
}

VLPocketCSService::Post VLPocketCSService::Post::text(const QString &words, const QString &time)
{
    return { FeedbackContent::Text, formBody({ Param("content", words) }), time };
}

VLPocketCSService::Post VLPocketCSService::Post::photo(const QByteArray &bytes, const QString &time)
{
    return { FeedbackContent::Photo, bytes, time };
}

void VLPocketCSService::isHaveUnreadFeedback(const QString &custId, Action<const VLFeedbackisHaveUnread &> done)
{
    asynRead({ "is_have_unread_feedback", { { "cust_id", custId } } }, done);
}

void VLPocketCSService::getFeedbacklist(int page, int pageSize, Action<const VLFeedbacklistInfo &> done)
{
    asynRead({ "get_user_feedback_list", { { "page", page }, { "pagesize", pageSize } } }, done, assembleFeedbacklist);
}

void VLPocketCSService::getFeedbackDetail(
    const QString &feedbackId, int page, int pageSize, Action<const VLFeedbackDetail &> done)
{
    const Params params { { "user_feedback_id", feedbackId }, { "page", page }, { "pagesize", pageSize } };
    asynRead({ "get_user_feedback_detail", params }, done, assembleFeedbackDetail);
}

void VLPocketCSService::chooseRelationId(const QString &feedbackId, const QString &orderId, Done done)
{
    asynGet({ "user_choose_relation_id", { { "user_feedback_id", feedbackId }, { "relation_id", orderId } } }, done);
}

void VLPocketCSService::getFeedbackType(const QString &typeId, Done done)
{
    asynRead({ "get_feedback_type", { { "feedback_type_id", typeId } } }, done);
}

void VLPocketCSService::createFeedback(const QString &typeId, const Post &post, Done done)
{
    asynPost(feedbackPublication({ "feedback_type_id", typeId }, post), done);
}

void VLPocketCSService::publishFeedback(const QString &feedbackId, const Post &post, Done done)
{
    ServiceCall call = feedbackPublication({ "user_feedback_id", feedbackId }, post);
    // The shared builder leaves the port at its default, which createFeedback() keeps, so it is
    // set here for this call alone.
    call.port = 8281;
    asynPost(call, done);
}
