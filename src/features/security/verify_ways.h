#pragma once

#include "services/account/user_records.h"

// A way in which customers can show who they are.
struct VerifyWay {
    enum class Kind { Mobile, Email, PaymentPassword };

    Kind kind;
    QString address = {}; // Where the code goes.

    bool operator==(const VerifyWay &) const = default;
    QString title() const; // With the address masked.
};

struct VerifyWays {
    struct Group {
        QString title;
        QList<VerifyWay> ways;
    };

    // Leaves out what is neither a mobile number nor an e-mail address: no code could be sent there.
    static VerifyWays of(const VLUserContacts &contacts, bool offersPaymentPassword);

    QList<Group> groups;
    std::optional<VerifyWay> first; // None only if there is no way at all.
};
