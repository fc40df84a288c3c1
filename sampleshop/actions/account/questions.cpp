/*
 * Keeps conversations between a customer and customer service, each a question holding a list of
 * remarks from oldest to newest. A remark either opens a new question of some type or continues
 * one, and publishRemark handles both. A new question at once gets the customer's remark and an
 * automatic receipt, so the functions that shape questions can rely on a first and a last remark.
 * Questions themselves are stored with the newest in front.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/state/photos.h"
#include "sampleshop/state/world.h"

// Written questions to customer service.

namespace sampleshop {

namespace {

constexpr int TextRemark = 1;
constexpr int PhotoRemark = 2;
constexpr char NoSuchQuestion[] = "提问不存在";
constexpr char NoSuchQuestionType[] = "没有这种问题类型";

// The pointer leads into the customer's own list and must not be used after questions have been
// added or removed. Only this customer's questions are searched, so the id of anyone else's finds
// nothing.
Question *askedQuestion(Customer &customer, const Call &call)
{
    const auto found = std::ranges::find(customer.questions, call.id("user_feedback_id"), &Question::id);
    return found == customer.questions.end() ? nullptr : &*found;
}

QString photoAddresses(const Remark &remark, const Call &call)
{
    // A photo is stored as a path below the root. The client gets its full address twice, with a
    // bar between, or an empty text if there is no photo.
    const QString address = call.root() + remark.photo;
    return remark.photo.isEmpty() ? "" : address + '|' + address;
}

Json remarkShape(const Remark &remark, const Call &call)
{
    // Whether a photo is set decides the type of a remark; a text that came along with a photo is
    // not shown.
    const bool isText = remark.photo.isEmpty();
    return { { "role_type", remark.isCustomers ? 1 : 2 }, { "content_type", isText ? TextRemark : PhotoRemark },
        { "content", isText ? remark.text : photoAddresses(remark, call) },
        { "creation_date", dateTimeText(remark.sent) } };
}

Json questionShape(const Customer &customer, const Question &question)
{
    // The dates come from the first and the last remark, so a question without remarks must never
    // get here.
    return { { "id", idText(question.id) }, { "cust_id", idText(customer.id) },
        { "relation_id", idText(question.order) }, { "is_have_unread", int(hasUnreadAnswer(customer, question)) },
        { "creation_date", dateTimeText(question.remarks.first().sent) },
        { "last_change_date", dateTimeText(question.remarks.last().sent) } };
}

Reply checkAnswers(World &world, const Call &call)
{
    const Customer &customer = world.customer(call);
    const auto isUnread = [&](const Question &question) { return hasUnreadAnswer(customer, question); };
    return Reply::ok({ { "is_have_unread", int(std::ranges::any_of(customer.questions, isUnread)) } });
}

Reply getQuestionType(World &world, const Call &call)
{
    const QuestionType *type = findQuestionType(call.id("feedback_type_id"));
    if (!type)
        return Reply::refuse(NoSuchQuestionType);
    return Reply::ok({ { "result",
        { { "id", idText(type->id) }, { "tips_content", type->tips }, { "system_content", type->greeting },
            { "first_content", type->receipt }, { "time", dateTimeText(world.now()) } } } });
}

Reply listQuestions(World &world, const Call &call)
{
    const Customer &customer = world.customer(call);
    const auto shape = [&](const Question &question) {
        Json entry = questionShape(customer, question);
        entry["content"] = { { "first", remarkShape(question.remarks.first(), call) },
            { "last", remarkShape(question.remarks.last(), call) } };
        return entry;
    };
    // As new questions are put in front, the first page holds the latest ones.
    const Paging paging(customer.questions.size(), call.number("page"), call.number("pagesize"));
    return Reply::ok({ { "message_type_id", idText(Id(MessageType::Answer)) }, { "pagedata", paging.shapeB() },
        { "feedback_list", listOf(paging.of(customer.questions), shape) } });
}

Reply getQuestion(World &world, const Call &call)
{
    Customer &customer = world.customer(call);
    const Question *question = askedQuestion(customer, call);
    if (!question)
        return Reply::refuse(NoSuchQuestion);
    // Marking comes before shaping, so this very reply already shows the question without an
    // unread answer.
    markAnswerRead(customer, *question);
    // Remarks are stored oldest first but paged from the newest, so the order is turned in a copy
    // and the stored list stays as it is.
    const QList<Remark> newestFirst(question->remarks.rbegin(), question->remarks.rend());
    const Paging paging(newestFirst.size(), call.number("page"), call.number("pagesize"));
    const auto shape = [&](const Remark &remark) { return remarkShape(remark, call); };
    return Reply::ok({ { "message_type_id", idText(Id(MessageType::Answer)) }, { "pagedata", paging.shapeB() },
        { "feedback", questionShape(customer, *question) },
        { "feedback_detail_list", listOf(paging.of(newestFirst), shape) } });
}

// A text comes in a form, a photo as the bare body.
Reply publishRemark(World &world, const Call &call)
{
    // The two are equal when both are given or neither is, so this asks for exactly one of them.
    if (call.has("user_feedback_id") == call.has("feedback_type_id"))
        return Reply::complain("消息要么属于一个提问，要么指明问题类型");
    // The bytes of the body decide whether this is a photo, and the type the client claims has to
    // agree with them. A text must also bring its content.
    const bool isPhoto = !photoType(call.request.body).isNull();
    if (call.number("content_type") != (isPhoto ? PhotoRemark : TextRemark) || (!isPhoto && !call.has("content")))
        return Reply::complain("消息内容与类型不符");

    Customer &customer = world.customer(call);
    const QuestionType *newType = findQuestionType(call.id("feedback_type_id"));
    // No return may come between this and the adding of the first remark, or a question without
    // remarks would stay in the list.
    if (newType)
        customer.questions.prepend({ world.newId(), newType->id });
    // The address is taken after the new question was put in, since adding to the list can move
    // its elements. An unknown type leaves newType null and no question id to search by, so the
    // message below is chosen by which id was sent.
    Question *question = newType ? &customer.questions.first() : askedQuestion(customer, call);
    if (!question)
        return Reply::refuse(call.has("feedback_type_id") ? NoSuchQuestionType : NoSuchQuestion);

    // By the time on his own device, the customer's client knows its message again.
    const QDateTime written = QDateTime::fromString(call.text("time"), "yyyy-MM-dd HH:mm:ss");
    const Remark remark { true, call.text("content"), isPhoto ? keepPhoto(world, call.request.body) : QString(),
        written.isValid() ? written.toSecsSinceEpoch() : world.now() };
    // The customer's remark goes before the receipt, because the date of the first remark counts
    // as the date of the question.
    question->remarks.append(remark);
    if (newType)
        question->remarks.append({ false, newType->receipt, {}, world.now() });
    // With a pace of 30 the answer is due 30 seconds from now, and another remark before then puts
    // it off again. Without a pace the time is 0.
    question->answerDue = world.pace > 0 ? world.now() + world.pace : 0;
    return Reply::ok({ { "last_user_feedback_id", idText(question->id) }, { "time", dateTimeText(world.now()) },
        { "img_url", photoAddresses(remark, call) } });
}

Reply tieQuestionToOrder(World &world, const Call &call)
{
    Customer &customer = world.customer(call);
    Question *question = askedQuestion(customer, call);
    if (!question)
        return Reply::refuse(NoSuchQuestion);
    // The order is looked up among the customer's own, and the question is changed only once both
    // are found.
    if (!findOrdered(customer, call.id("relation_id")))
        return Reply::refuse(NoSuchOrder);
    question->order = call.id("relation_id");
    return Reply::ok();
}

// The content of a remark is optional here because a photo has none; publishRemark itself insists
// on it for texts.
const Area customerService {
    { "is_have_unread_feedback", Method::Get, { required("cust_id", Kind::Id) }, Login::Needed, checkAnswers },
    { "get_feedback_type", Method::Get, { required("feedback_type_id", Kind::Id) }, Login::Needed, getQuestionType },
    { "get_user_feedback_list", Method::Get, { required("page", Kind::Number), required("pagesize", Kind::Number) },
        Login::Needed, listQuestions },
    { "get_user_feedback_detail", Method::Get,
        { required("user_feedback_id", Kind::Id), optional("page", Kind::Number), optional("pagesize", Kind::Number) },
        Login::Needed, getQuestion },
    { "user_publish_feedback", Method::Post,
        { optional("feedback_type_id", Kind::Id), optional("user_feedback_id", Kind::Id),
            required("content_type", Kind::Number), required("time"), optional("content", Kind::Text, Place::Body) },
        Login::Needed, publishRemark },
    { "user_choose_relation_id", Method::Get,
        { required("user_feedback_id", Kind::Id), required("relation_id", Kind::Id) }, Login::Needed,
        tieQuestionToOrder },
};

}

}
