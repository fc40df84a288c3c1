#pragma once

#include "core/session/timestamp_service.h"

// The client's tree of provinces, cities and districts, for screens that look regions up by name. It is kept up to date
// apart from the pickers' table, VLAddressManager. The reply that updates it also names the client's newest version.
class LocationAddress : public Object {
public:
    struct Region {
        QString id;
        QString name; // Begins with "*" where the shop delivers to the door, or takes cash there.
        QString is_available;
        QString pid, is_cod, is_to_door; // Null until an update has touched it.
        bool hasArray = false; // A district can't have regions inside.
        QList<Region> array = {};
    };

    static LocationAddress &shared() { return singleInstance<LocationAddress>(); }

    void updateAddressInfo(); // At the launch: reads the table, which is empty until then, and asks for changes.

    // A path is the name of a province, then maybe of a city in it, then of a district in that.
    QStringList namesIn(const QStringList &path) const; // Of those that may be chosen. Without a path: the provinces.
    QString codeOf(const QStringList &path) const; // Null if there is no such region.

    // By id; null if there is none. Of several provinces the first, of several cities or districts the last.
    const Region *findItemInProvincesBykeyword(const QString &id) const;
    const Region *findItemInCitesBykeyword(const QString &id) const { return lastWithId(country_, 2, id); }
    const Region *findItemInAreaBykeyword(const QString &id) const { return lastWithId(country_, 3, id); }
    const Region *recurrenceFindByKeyword(const QString &id) const; // These three in turn.

private:
    static const Region *lastWithId(const Region &parent, int levelsDown, const QString &id);
    void updateAddress(const VLTimestamp &reply);
    void apply(const VLAddressInfo &change);
    const Region *findByPath(const QStringList &path) const;

    VLTimestampService updateService_;
    Region country_;
};
