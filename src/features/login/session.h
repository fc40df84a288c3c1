#pragma once

#include "services/account/user_records.h"

enum class LoginType { Own, Outside };

// Makes that user the one who is logged in, and tells the application. `faceURL` is an outside account's picture.
void beginSession(const VLUserModel &user, LoginType type, const QString &faceURL = "");

void showLoginToast(const QString &text);
