#pragma once

#include "services/account/user_records.h"

enum class LoginType { Own, Outside };

// Makes that user the one who is logged in, and tells the application. `faceURL` is an outside account's picture.
void beginSession(const VLUserModel &user, LoginType type, const QString &faceURL = "");

// After the server has logged the customer out. The saved login keeps its name and loses its password.
void endSession();

void showLoginToast(const QString &text);
