#pragma once

#include "sampleshop/units.h"

#include <QList>

namespace sampleshop {

class World;

// The types of push messages and of unread marks.
enum class MessageType { Order = 1, Club = 2, Answer = 3, BackInStock = 4, PriceDrop = 5, Promotion = 6 };

// Of the message centre. Its content may hold placeholders: see `filledIn`.
struct Message {
    Id id = 0;
    Time sent = 0;
    QString title;
    QString content;
    QString link;
};

// A red dot on the entries that open `link`, until the client reports it read.
struct UnreadMark {
    MessageType type = MessageType::Order;
    Id id = 0;
    Id relation = 0; // What it is about, such as an order.
    QString link;
};

struct Mailbox {
    QList<Message> messages; // The oldest first.
    qsizetype seen = 0; // So many of them have been fetched.
    QList<UnreadMark> unread;
    QList<Id> restocked; // Wishes that were sold out, and are back.
    QList<Id> readDiscounts; // By product.

    bool wantsPersonal = true;
    bool wantsAnnouncements = true;
    QList<MessageType> muted;
};

void addMessages(World &world); // Those of "messages.json".

}
