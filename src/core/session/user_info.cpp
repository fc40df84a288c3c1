#include "core/session/user_info.h"

#include "base/configuration.h"
#include "base/files.h"
#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "core/support/file_manager.h"
#include "device/keychain.h"

namespace {

constexpr auto SessionFile = "VLUserInfo.plist";
constexpr auto OlderSessionFile = "userInfo.plist";
constexpr auto HostKey = "API_HOST";
constexpr auto OtherHostsKey = "OTHER_HOSTS";

// The older file is a list or a dictionary, by its age.
constexpr struct {
    QString VLUserInfo::*member;
    const char *key;
    const char *olderKey = nullptr;
    int olderIndex = 0;
} StoredFields[] = {
    { &VLUserInfo::loginState, "LOGIN_STATE", "loginOrNot", 1 },
    { &VLUserInfo::custId, "CUST_ID", "custid", 2 },
    { &VLUserInfo::nickName, "NICK_NAME", "nickname", 3 },
    { &VLUserInfo::vipType, "VIP_TYPE", "viptype", 4 },
    { &VLUserInfo::email, "EMAIL", "email", 5 },
    { &VLUserInfo::phone, "PHONE", "phone", 6 },
    { &VLUserInfo::mvlCode, "MVL_CODE", "mvl_code", 7 },
    { &VLUserInfo::custImage, "CUST_IMAGE", "cust_img" },
    { &VLUserInfo::tokenId, "TOKEN_ID", "token_id" },
    { &VLUserInfo::loginType, "LOGIN_TYPE" },
    { &VLUserInfo::umtraceSwitch, "UMTRACE_SWITCH" },
    { &VLUserInfo::voiceSearchSwitch, "VOICE_SEARCH_SWITCH" },
    { &VLUserInfo::verifyPayPasswordSwitch, "VERIFY_PAYPASSWORD_SWITCH" },
    { &VLUserInfo::thirdFaceURLString, "THIRD_FACE_URL_STRING" },
};

void takeIfThere(QString &field, const Value &value)
{
    if (value)
        field = value.text();
}

void takeOverOlderCity()
{
    const QString path = Files::caches() + "/CityId.plist";
    if (!Files::exists(path))
        return;
    if (const Value city = Files::readValue(path)[0]) {
        UserDefaults::set(SendAreaKey, city["area"]);
        UserDefaults::set(SendCityIdKey, city["city_ID"]);
    }
    Files::removeLater(path);
}

QByteArray keychainName(const char *ending)
{
    return Configuration::value("application.identifier").text().toUtf8() + '.' + ending;
}

}

VLUserInfo &VLUserInfo::sharedUserInfo()
{
    return singleInstance<VLUserInfo>();
}

VLUserInfo::VLUserInfo()
{
    const Value file = Files::readValue(VLFileManager::getPathForFileName(SessionFile));
    for (const auto &field : StoredFields)
        takeIfThere(this->*field.member, file[field.key]);
    host_ = file[HostKey].text();
    ofOtherHosts_ = file[OtherHostsKey];
    takeOverOlderFile();
    takeOverOlderCity();
    followServer();
    observe(serverWasChosen, { this, &VLUserInfo::followServer });
}

Value VLUserInfo::fields() const
{
    Value all;
    for (const auto &field : StoredFields)
        all.set(field.key, this->*field.member);
    return all;
}

void VLUserInfo::saveUserInfo() const
{
    Value file = fields();
    file.set(HostKey, host_);
    file.set(OtherHostsKey, ofOtherHosts_);
    Files::writeValue(VLFileManager::getPathForFileName(SessionFile), file);
}

// A session that names no host is from before hosts were kept, and stays.
void VLUserInfo::followServer()
{
    const QString host = Client::apiHost();
    if (host.isEmpty() || host == host_)
        return;
    if (!host_.isEmpty()) {
        const Value kept = ofOtherHosts_[host.toUtf8()];
        ofOtherHosts_.set(host.toUtf8(), {});
        ofOtherHosts_.set(host_.toUtf8(), fields());
        for (const auto &field : StoredFields)
            this->*field.member = "";
        loginState = custId = loginType = "0";
        for (const auto &field : StoredFields)
            takeIfThere(this->*field.member, kept[field.key]);
    }
    host_ = host;
    saveUserInfo();
}

void VLUserInfo::clearUserInfo()
{
    loginState = custId = "0";
    nickName = vipType = phone = mvlCode = custImage = tokenId = loginType = thirdFaceURLString = "";
    saveUserInfo();
}

void VLUserInfo::takeOverOlderFile()
{
    const QString olderPath = VLFileManager::getPathForFileName(OlderSessionFile);
    const Value older = Files::readValue(olderPath);
    if (!older.isList() && !older.isDictionary())
        return;

    const auto entry = [&](const char *key, int index) {
        return older.isList() ? (index > 0 ? older[index] : Value()) : (key ? older[key] : Value());
    };
    for (const auto &field : StoredFields)
        takeIfThere(this->*field.member, entry(field.olderKey, field.olderIndex));
    loginState = QString::number(isUserLogin());
    if (const Value userName = entry("account", 10), password = entry("password", 9); userName && password)
        VLKeyChain::save({ userName.text(), password.text() });

    saveUserInfo();
    onWorkerThread([olderPath, path = VLFileManager::getPathForFileName(SessionFile)] {
        Files::flush();
        if (Files::readValue(path).isDictionary())
            Files::removeLater(olderPath);
    });
}

void VLKeyChain::save(const SavedLogin &login)
{
    device::Keychain::save(keychainName("usernamepassword"),
        Value::dictionary(
            { { keychainName("username"), login.userName }, { keychainName("password"), login.password } }));
}

void VLKeyChain::load(Action<const SavedLogin &> loaded)
{
    device::Keychain::load(
        keychainName("usernamepassword"), Action<const Value &>::unowned([loaded](const Value &item) {
            loaded({ item[keychainName("username")].text(), item[keychainName("password")].text() });
        }));
}
