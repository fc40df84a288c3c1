#pragma once

#include "base/action.h"
#include "base/value.h"

// The login session. Its file is read once, when it is made; from then on these fields are the truth.
// Whoever changes them calls saveUserInfo(). On the main thread only.
// It belongs to the API host that it came from: while the client talks to another, it is put aside.
class VLUserInfo : public Object {
public:
    static VLUserInfo &sharedUserInfo();
    VLUserInfo();

    bool isUserLogin() const { return flagOf(loginState); }
    void saveUserInfo() const;
    void clearUserInfo(); // Logs out on this device. The e-mail address, the switches and the saved login stay.

    QString loginState = "0";
    QString custId = "0";
    QString nickName = "";
    QString vipType = "";
    QString email = "";
    QString phone = "";
    QString mvlCode = "";
    QString custImage = "";
    QString tokenId = ""; // Of the web login.
    QString loginType = "0"; // "1" for an outside account.
    QString thirdFaceURLString = ""; // The outside account's picture.

    // The server's switches.
    QString umtraceSwitch = "";
    QString voiceSearchSwitch = "";
    QString verifyPayPasswordSwitch = "";
    int h5LoginStatus = 1; // 1: login is by web page, and requests carry the token. Never stored.

private:
    Value fields() const;
    void followServer();
    void takeOverOlderFile();

    QString host_;
    Value ofOtherHosts_; // Their fields, by host.
};

// The user name and password of the native login. They lie in the desktop's secret store, or nowhere.
struct SavedLogin {
    QString userName;
    QString password;
};

namespace VLKeyChain {

void save(const SavedLogin &login);
void load(Action<const SavedLogin &> loaded); // Null texts if there is none.

}

// Keys of the user defaults: where the customer wants things delivered.
inline constexpr auto SendAreaKey = "product_saved_send_time_send_area";
inline constexpr auto SendCityIdKey = "product_saved_send_time_city_id";
