#pragma once

#include "core/request/model.h"

struct VLUserModel {
    // `viptype`: "0" ordinary, "1" gold, "2" diamond, "3" silver.
    TEXT_FIELDS(custid, nickname, viptype, email, phone, cust_img, mvl_code, account, password, token_id)

    int loginOrNot = 0;
};

// The result of every kind of login. Whoever receives it copies the user into the session.
struct VLUserLogin : VLModel {
    Shared<VLUserModel> userInfo;
};

struct VLCaptcha : VLModel {
    TEXT_FIELDS(captcha_url, captcha_key)
};

// How many unread messages lie behind one link of a composed page.
struct VLCmessageInfo {
    TEXT_FIELDS(link_url, unread_count)
};

struct VLCMSmessage : VLModel {
    Records<VLCmessageInfo> unread;
    QString msg_data_count;
};

struct VLCustInfo : VLModel {
    TEXT_FIELDS(changed_points, cust_cash, cust_id)
};

// The head of the account tab. `user_vlmoney` is what is left on gift cards.
struct VLMyveloraInfo : VLModel {
    TEXT_FIELDS(face_url, nickname, viptype, changed_points, user_vlmoney, cust_cash, valid_coupon_count)
};

// Where the shop can send a code that proves who the customer is.
struct VLUserContacts : VLModel {
    QString email;
    QString mobile_phone;
    QStringList order_tels; // The receivers of earlier orders.
};

struct VLPaymentPasswordState : VLModel {
    bool PaymentPassIsset_flg = false;
};

namespace ErrorCode {
enum : int {
    CaptchaNeeded = 45, // `errorMsg` is the captcha's key, and the reply's "url" its picture.
    CaptchaWrong = 46,
    ImageCaptchaNeeded = 111 // From now on, with the security requests. The client fetches one.
};
}
