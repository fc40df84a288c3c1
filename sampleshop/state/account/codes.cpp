/*
 * Makes random codes and captcha texts, remembers them by recipient or key, and compares what
 * comes back. A code goes from `send` to `redeem`, which removes it when it matches. A captcha is
 * made by `newCaptcha`, read by key, and changes its text after a wrong answer but keeps its key.
 */
#include "sampleshop/state/account/codes.h"

#include <QRandomGenerator>
#include <QUuid>

namespace sampleshop {

static QString randomText(int length, const QString &letters)
{
    QString text;
    while (text.size() < length)
        text += letters[QRandomGenerator::system()->bounded(letters.size())];
    return text;
}

static QString randomCaptcha()
{
    return randomText(4, "34679ACDEFHKMNPRTWXY"); // None that looks like another.
}

void Codes::send(const QString &recipient, Time now)
{
    const QString code = randomText(6, "0123456789");
    sent_[recipient] = { code, now };
    if (print)
        print(QString("Code for %1: %2").arg(recipient, code));
}

bool Codes::redeem(const QString &recipient, const QString &code, Time now)
{
    const auto found = sent_.find(recipient);
    // A failed try leaves the code in place. One that is exactly `Lifetime` old still passes.
    if (found == sent_.end() || found->second.code != code || now - found->second.time > Lifetime)
        return false;
    sent_.erase(found);
    return true;
}

QString Codes::lastSentTo(const QString &recipient) const
{
    const auto found = sent_.find(recipient);
    return found == sent_.end() ? QString() : found->second.code;
}

QString Codes::newCaptcha()
{
    const QString key = QUuid::createUuid().toString(QUuid::Id128);
    captchas_[key] = randomCaptcha();
    return key;
}

QString Codes::captchaText(const QString &key) const
{
    const auto found = captchas_.find(key);
    return found == captchas_.end() ? QString() : found->second;
}

bool Codes::solvesCaptcha(const QString &key, const QString &answer)
{
    const auto found = captchas_.find(key);
    if (found == captchas_.end())
        return false;
    // A right answer keeps the captcha, so it can be checked again until `dropCaptcha`.
    if (found->second.compare(answer, Qt::CaseInsensitive) == 0)
        return true;
    found->second = randomCaptcha();
    return false;
}

}
