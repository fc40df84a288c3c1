#pragma once

#include "services/account/user_records.h"

enum class LoginType { Own, Outside };

// Makes that user the one who is logged in, and tells the application. `faceURL` is an outside account's picture.
void beginSession(const VLUserModel &user, LoginType type, const QString &faceURL = "");

// After the server has logged the customer out. The saved login keeps its name and loses its password.
void endSession();

// A login has been given up although the server may have taken it. Whoever was logged in before must not go on under
// what may by now be another's account.
void dropDoubtfulSession();

void showLoginToast(const QString &text);
