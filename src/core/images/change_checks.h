#pragma once

#include "net/http.h"

#include <array>

// Asks the server, a few at a time, whether cached pictures still have the size of their files.
class ChangeChecks : public Object {
public:
    explicit ChangeChecks(Action<const QString &> didChange); // Gets the address.

    void check(const QString &url, qint64 fileSize);
    void cancelAll();

private:
    static constexpr int MostAtOnce = 2;

    struct Check {
        QString url;
        qint64 fileSize = 0;
    };
    struct Lane {
        Check check;
        net::Pending pending;
    };

    void startWaiting();
    void didAnswer(Lane &lane, const net::Response &response);

    const Action<const QString &> didChange_;
    QList<Check> waiting_;
    std::array<Lane, MostAtOnce> lanes_;
};
