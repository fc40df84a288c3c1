/*
 * Recognises mobile numbers and e-mail addresses by pattern, and masks them for display.
 */
#include "features/login/contacts.h"

#include <QRegularExpression>

bool isMobileNumber(const QString &text)
{
    static const QRegularExpression pattern(R"(^1[3|4|5|8]\d{9}\z)");
    return text.contains(pattern);
}

bool isEmailAddress(const QString &text)
{
    // The \z refuses a trailing line break, which $ would let through.
    static const QRegularExpression pattern(
        R"(^([a-zA-Z0-9]+([\.+_-][a-zA-Z0-9]+)*)@(([a-zA-Z0-9]+((\.|[-]{1,2})[a-zA-Z0-9]+)*)\.[a-zA-Z]{2,6})\z)");
    return text.contains(pattern);
}

QString encryptionMobile(const QString &mobile)
{
    // Keeps digits 1 to 3 and everything from the eighth on.
    return mobile.left(3) + "****" + mobile.mid(7);
}

QString encryptionEmail(const QString &email)
{
    QString local = email.section('@', 0, 0);
    // "xiaoman" becomes "xia***an", "lily" becomes "li***", and "ab" just "***".
    if (local.size() >= 6)
        local = local.first(3) + "***" + local.last(2);
    else if (local.size() >= 3)
        local = local.first(2) + "***";
    else if (!local.isEmpty())
        local = "***";
    return local + '@' + email.section('@', -1);
}
