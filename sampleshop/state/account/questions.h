#pragma once

#include "sampleshop/units.h"

#include <QList>

namespace sampleshop {

class World;
struct Customer;

// What customers may ask about, and what customer service says to it.
struct QuestionType {
    Id id = 0;
    QString tips;
    QString greeting;
    QString receipt; // At once, after the first message.
    QString answer; // Later.
};

struct Remark {
    bool isCustomers = true;
    QString text;
    QString photo; // Its path, in place of a text.
    Time sent = 0;
};

struct Question {
    Id id = 0;
    Id type = 0;
    Id order = 0;
    QList<Remark> remarks = {}; // The oldest first; never empty.
    Time answerDue = 0; // 0: none is coming by itself.
};

const QuestionType *findQuestionType(Id id);
void addPastQuestions(World &world); // Those of "questions.json".

// With an unread mark, and a line in the message centre.
void answerQuestion(World &world, Customer &customer, Question &question, Time time);
void answerDueQuestions(World &world);

bool hasUnreadAnswer(const Customer &customer, const Question &question);
void markAnswerRead(Customer &customer, const Question &question);

}
