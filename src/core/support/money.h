#pragma once

#include <QString>

// An amount. Replies give money as texts in yuan; it is added up in whole cents, so that no sum loses any.
class Money {
public:
    constexpr Money() = default;
    static Money fromYuan(QStringView yuan); // Lenient as realOf(). Absurd amounts are capped, so that sums stay safe.
    static constexpr Money fromCents(qint64 cents) { return Money(cents); }

    qint64 cents() const { return cents_; }
    QString yuan() const; // "59.00"

    Money operator+(Money other) const { return Money(cents_ + other.cents_); }
    Money operator-(Money other) const { return Money(cents_ - other.cents_); }
    Money operator*(qint64 count) const; // Capped too.
    Money &operator+=(Money other) { return *this = *this + other; }
    Money &operator-=(Money other) { return *this = *this - other; }
    auto operator<=>(const Money &) const = default;

private:
    constexpr explicit Money(qint64 cents)
        : cents_(cents)
    {
    }

    qint64 cents_ = 0;
};

// The ways in which the shop writes an amount.
enum class Yuan {
    Tight, // "¥59.00"
    Spaced, // "¥ 59.00"
    Wide, // "￥59.00"
    WideSpaced, // "￥ 59.00"
};

QString moneyText(Money amount, Yuan format);
QString moneyText(const QString &asSent, Yuan format); // The server's own digits: "59" stays "59".
