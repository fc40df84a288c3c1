#pragma once

#include <QString>

struct SendProductTime;

// What the server last said about bringing one product to the chosen area.
struct DeliveryEntry {
    QString stockInfo = {}; // "有货", "预订" or "无货".
    QString deliveryDay = {}; // "明天"
    QString deliveryDate = {}; // "5月3日"
    QString deliveryDescription = {};

    // `serverTime` is in seconds since 1970; without it no day is named.
    static DeliveryEntry of(const SendProductTime &reply, double serverTime);

    bool operator==(const DeliveryEntry &) const = default;
};

// Kept in the user defaults, across products and launches.
namespace DeliveryStore {

QString area(); // Empty until the customer has chosen one.
QString regionId();
void setArea(const QString &area, const QString &regionId); // The entries of another area go with it.

DeliveryEntry entry(const QString &productId); // Blank if there is none.
void setEntry(const QString &productId, const DeliveryEntry &entry); // A blank one removes it.

}
