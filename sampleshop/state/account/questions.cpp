/*
 * Runs the talks between customers and customer service. Past questions are loaded with their
 * remarks; an open one gets its type's answer once `answerDue` has passed. `GuardedWorld` looks
 * for due answers before each piece of work, so no timer is needed. An answer leaves an unread
 * mark and a message, and the mark is found again by its type and the question's id.
 */
#include "sampleshop/state/account/questions.h"

#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

const QuestionType *findQuestionType(Id id)
{
    // Read once and never changed afterwards, so the pointers given out stay valid.
    static const QList<QuestionType> types = [] {
        const Json data = dataJson("questions.json");
        QList<QuestionType> all;
        for (const Json &line : listAt(data, "types")) {
            // Greeting and receipt stand at the top of the data and are the same for each type;
            // tips and answer are its own.
            all.append({ numberAt(line, "id"), textAt(line, "tips"), textAt(data, "greeting"), textAt(data, "receipt"),
                textAt(line, "answer") });
        }
        return all;
    }();
    const auto found = std::ranges::find(types, id, &QuestionType::id);
    return found == types.end() ? nullptr : &*found;
}

void addPastQuestions(World &world)
{
    const Json data = dataJson("questions.json");
    for (const Json &line : listAt(data, "questions")) {
        // `answerDue` stays 0, so past questions get no further answer by themselves.
        Question question { numberAt(line, "id"), numberAt(line, "type"), numberAt(line, "order") };
        for (const Json &remark : listAt(line, "remarks")) {
            question.remarks.append({ !flagAt(remark, "service"), textAt(remark, "text"), textAt(remark, "photo"),
                world.now() - numberAt(remark, "minutes") * Minute });
        }
        Customer *customer = world.findCustomer(textAt(line, "of"));
        // `answerQuestion` uses the type without a check, so an unknown one must be stopped here.
        if (!customer || !findQuestionType(question.type) || question.remarks.isEmpty())
            qFatal("A question lacks its customer, type or remarks: %s", line.dump().c_str());
        customer->questions.append(question);
    }
}

// Holds a copy of the id, so the test does not depend on the question living on.
static auto marksAnswerTo(const Question &question)
{
    return
        [id = question.id](const UnreadMark &mark) { return mark.type == MessageType::Answer && mark.relation == id; };
}

void answerQuestion(World &world, Customer &customer, Question &question, Time time)
{
    // Without this, `answerDueQuestions` would give the same answer again at each visit.
    question.answerDue = 0;
    question.remarks.append({ false, findQuestionType(question.type)->answer, {}, time });
    // While an earlier answer is unread, the new remark is enough; a second mark and message would
    // only repeat the notice.
    if (hasUnreadAnswer(customer, question))
        return;
    const QString link = QString("fb://id=%1&tid=%2").arg(idText(question.id), idText(Id(MessageType::Answer)));
    customer.mailbox.unread.append({ MessageType::Answer, world.newId(), question.id, "bagcs://" });
    customer.mailbox.messages.append({ world.newId(), time, "客服回复", "客服回复了您的提问，点击查看。", link });
}

void answerDueQuestions(World &world)
{
    for (Customer &customer : world.customers) {
        for (Question &question : customer.questions) {
            // The answer is dated when it was due, not when somebody happened to look.
            if (question.answerDue != 0 && question.answerDue <= world.now())
                answerQuestion(world, customer, question, question.answerDue);
        }
    }
}

bool hasUnreadAnswer(const Customer &customer, const Question &question)
{
    return std::ranges::any_of(customer.mailbox.unread, marksAnswerTo(question));
}

void markAnswerRead(Customer &customer, const Question &question)
{
    customer.mailbox.unread.removeIf(marksAnswerTo(question));
}

}
