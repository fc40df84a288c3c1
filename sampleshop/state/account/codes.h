#pragma once

#include "sampleshop/units.h"

#include <functional>
#include <map>

namespace sampleshop {

// What a visitor must read somewhere and hand back: codes by SMS or e-mail, and captchas.
class Codes {
public:
    static constexpr Time Lifetime = 10 * Minute;

    void send(const QString &recipient, Time now); // Replaces the last one.
    bool redeem(const QString &recipient, const QString &code, Time now); // A code is good once.
    QString lastSentTo(const QString &recipient) const;

    QString newCaptcha(); // Gives its key.
    QString captchaText(const QString &key) const; // Null for an unknown key.
    bool solvesCaptcha(const QString &key, const QString &answer); // After a wrong answer it shows another text.
    void dropCaptcha(const QString &key) { captchas_.erase(key); }

    std::function<void(const QString &line)> print; // Stands in for the recipient's phone.

private:
    struct Sent {
        QString code;
        Time time = 0;
    };

    std::map<QString, Sent> sent_;
    std::map<QString, QString> captchas_;
};

}
