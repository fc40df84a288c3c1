/*
 * Holds both accounts in memory and mirrors them in one property list. Loading and saving walk the
 * same table, so a key can't be read into one field and written from another.
 */
#include "services/share/weibo_accounts.h"

#include "base/files.h"
#include "core/support/file_manager.h"

namespace {

// Each row ties a file key to a field of one account: "tcNick" stands for accounts_[1].name.
constexpr struct {
    const char *key;
    Weibo service;
    QString WeiboAccount::*member;
} TokenEntries[] = {
    { "sinaAccessToken", Weibo::Sina, &WeiboAccount::accessToken },
    { "sinaUid", Weibo::Sina, &WeiboAccount::userId },
    { "sinaScreenName", Weibo::Sina, &WeiboAccount::name },
    { "sinaImage", Weibo::Sina, &WeiboAccount::image },
    { "tcAccessToken", Weibo::Tencent, &WeiboAccount::accessToken },
    { "tcOpenid", Weibo::Tencent, &WeiboAccount::userId },
    { "tcNick", Weibo::Tencent, &WeiboAccount::name },
    { "tcImage", Weibo::Tencent, &WeiboAccount::image },
};

QString tokenFile()
{
    return VLFileManager::getPathForFileName("shareInfo.plist");
}

}

void WeiboAccounts::set(Weibo service, const WeiboAccount &account)
{
    accounts_[int(service)] = account;
    saveData();
}

void WeiboAccounts::loadData()
{
    const Value file = Files::readValue(tokenFile());
    for (const auto &[key, service, member] : TokenEntries)
        accounts_[int(service)].*member = file[key].text();
    // Without a readable file, one is written at once, with all keys of the table.
    if (!file)
        saveData();
}

void WeiboAccounts::saveData() const
{
    Value file;
    for (const auto &[key, service, member] : TokenEntries) {
        const QString &text = at(service).*member;
        // A null string is written as empty text, so the key still gets a text value.
        file.set(key, text.isNull() ? "" : text);
    }
    Files::writeValue(tokenFile(), file);
}
