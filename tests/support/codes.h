#pragma once

#include "sampleshop/sample_shop.h"
#include "sampleshop/state/world.h"

// What a customer reads off a message or a picture.

inline QString codeSentTo(sampleshop::SampleShop &shop, const QString &recipient)
{
    QString code;
    shop.withWorld([&](sampleshop::World &world) { code = world.codes.lastSentTo(recipient); });
    return code;
}

// With which the wallet app logs its owner in.
inline QString walletLoginLink(sampleshop::SampleShop &shop)
{
    constexpr auto Owner = "alipay:2088";
    shop.withWorld([](sampleshop::World &world) { world.codes.send(Owner, world.now()); });
    return "velora://safepay?alipay_user_id=2088&auth_code=" + codeSentTo(shop, Owner);
}

// The text of the picture that was fetched last. Null if there was none.
inline QString shownCaptcha(sampleshop::SampleShop &shop)
{
    const auto fetched = shop.requests("/captcha/");
    const QString key = fetched.isEmpty() ? QString() : fetched.last().path.section('/', 2).section('.', 0, 0);
    QString text;
    shop.withWorld([&](sampleshop::World &world) { text = world.codes.captchaText(key); });
    return text;
}
