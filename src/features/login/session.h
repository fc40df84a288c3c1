#pragma once

#include "services/account/user_records.h"

enum class LoginType { Own, Outside };

// Makes that user the one who is logged in, and tells the application. `faceURL` is an outside account's picture.
void beginSession(const VLUserModel &user, LoginType type, const QString &faceURL = "");

// After the server has logged the customer out. The saved login keeps its name and loses its password.
void endSession();

// A member of each screen that logs somebody in. If that is given up although the server may have taken it, nobody is
// logged in any more: the former customer must not go on under what may by now be another's account.
class LoginAttempt {
public:
    LoginAttempt() = default;
    LoginAttempt(const LoginAttempt &) = delete;
    ~LoginAttempt() { giveUp(); }

    void begin() { isUnderWay_ = true; }
    void didEnd(const VLModel &reply); // A lost answer leaves a doubt, also if the next attempt is refused.
    void settle() { isUnderWay_ = isInDoubt_ = false; } // Somebody is logged in.
    void giveUp();

private:
    bool isUnderWay_ = false;
    bool isInDoubt_ = false;
};

void showLoginToast(const QString &text);
