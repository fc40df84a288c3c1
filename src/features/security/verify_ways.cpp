#include "features/security/verify_ways.h"

#include "features/login/contacts.h"

static QList<VerifyWay> waysTo(const QStringList &addresses)
{
    QList<VerifyWay> ways;
    for (const QString &address : addresses) {
        if (isMobileNumber(address))
            ways.append({ VerifyWay::Kind::Mobile, address });
        else if (isEmailAddress(address))
            ways.append({ VerifyWay::Kind::Email, address });
    }
    return ways;
}

QString VerifyWay::title() const
{
    switch (kind) {
    case Kind::Mobile:
        return QString("手机 [%1]").arg(encryptionMobile(address));
    case Kind::Email:
        return QString("邮箱 [%1]").arg(encryptionEmail(address));
    case Kind::PaymentPassword:
        break;
    }
    return "通过支付密码验证";
}

VerifyWays VerifyWays::of(const VLUserContacts &contacts, bool offersPaymentPassword)
{
    const QList<VerifyWay> mobile = waysTo({ contacts.mobile_phone });
    const QList<VerifyWay> orders = waysTo(contacts.order_tels);
    const QList<VerifyWay> email = waysTo({ contacts.email });
    QList<VerifyWay> password;
    if (offersPaymentPassword)
        password.append({ VerifyWay::Kind::PaymentPassword });

    VerifyWays all;
    all.groups = { { "通过绑定的手机号验证", mobile }, { "通过历史订单手机号验证", orders },
        { "通过注册邮箱验证", email }, { "", password } };
    all.groups.removeIf([](const Group &group) { return group.ways.isEmpty(); });
    if (const QList<VerifyWay> preferred = mobile + email + orders + password; !preferred.isEmpty())
        all.first = preferred.first();
    return all;
}
