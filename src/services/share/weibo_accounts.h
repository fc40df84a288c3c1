#pragma once

#include "base/object.h"

#include <QString>
#include <array>

// The two microblogs.
enum class Weibo { Sina = 0, Tencent = 1 };

// What the client holds of the customer's account at one of them.
struct WeiboAccount {
    QString accessToken = {}; // Empty: not authorised. It counts as valid until the service rejects it.
    QString userId = {};
    QString name = {};
    QString image = {};
};

// The token file. It is read once, when this is made, and written with each change.
class WeiboAccounts : public Object {
public:
    static WeiboAccounts &shared() { return singleInstance<WeiboAccounts>(); }
    WeiboAccounts() { loadData(); }

    const WeiboAccount &at(Weibo service) const { return accounts_[int(service)]; }
    void set(Weibo service, const WeiboAccount &account);

private:
    void loadData();
    void saveData() const;

    std::array<WeiboAccount, 2> accounts_;
};
