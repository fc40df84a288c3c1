#pragma once

#include <QString>

// Mobile numbers and e-mail addresses, as the shop's accounts know them.

bool isMobileNumber(const QString &text);
bool isEmailAddress(const QString &text);

QString encryptionMobile(const QString &mobile); // "138****5678"
QString encryptionEmail(const QString &email); // "xia***an@example.com"

// Of login and payment passwords alike.
inline constexpr int ShortestPassword = 6;
inline constexpr int LongestPassword = 20;

inline bool hasPasswordLength(const QString &password)
{
    return password.size() >= ShortestPassword && password.size() <= LongestPassword;
}
