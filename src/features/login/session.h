#pragma once

#include "services/account/user_records.h"

enum class LoginType { Own, Outside };

// Makes that user the one who is logged in, and tells the application. `faceURL` is an outside account's picture.
void beginSession(const VLUserModel &user, LoginType type, const QString &faceURL = "");

// After the server has logged the customer out. The saved login keeps its name and loses its password.
void endSession();

// Whom the shop serves, though the client knows of no login: one that was given up has worked. A guest would see and
// change that customer's cart as his own.
void logOutStranger();
bool whenStrangerIsOut(const Action<> &then); // For a login, which might be overtaken. False if it has to wait.

// A member of whatever logs somebody in. If that is given up although the server may have taken it, nobody is
// logged in any more: the former customer must not go on under what may by now be another's account. If it was his own,
// he goes on as if it had worked, until the server says otherwise.
class LoginAttempt {
public:
    LoginAttempt() = default;
    LoginAttempt(const LoginAttempt &) = delete;
    ~LoginAttempt() { giveUp(); }

    void begin(const QString &userName = {});
    void didEnd(const VLModel &reply); // A lost answer leaves a doubt, also if the next attempt is refused.
    void giveUp(); // Nothing, once anybody has logged in after it.

private:
    void doubt();

    // The number of sessions before the attempt that is under way, and before one in doubt.
    int underWay_ = None;
    int inDoubt_ = None;
    bool isFormerCustomers_ = false; // The last one.
    bool areDoubtsFormerCustomers_ = true;
    static constexpr int None = -1;
};

void showLoginToast(const QString &text);
