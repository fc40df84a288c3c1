/*
 * Takes a visitor through registration by mobile phone and hands out the rewards for first steps.
 * `askForActivation` checks number and password, keeps the password aside and sends a code;
 * `activate` turns both into a customer. Until then no customer exists.
 */
#include "sampleshop/state/account/registration.h"

#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

QString objectionToPassword(const QString &password)
{
    return password.size() < 6 || password.size() > 20 ? "密码应为 6 到 20 个字符" : QString();
}

QString objectionToAccount(World &world, const QString &name, const QString &password)
{
    return world.findCustomer(name) ? "该账号已注册，请直接登录" : objectionToPassword(password);
}

QString askForActivation(World &world, const QString &mobile, const QString &password)
{
    if (!isMobileNumber(mobile))
        return "手机号码格式不正确";
    if (const QString objection = objectionToAccount(world, mobile, password); !objection.isNull())
        return objection;
    // Asking again replaces both the password and the code, so the latest pair counts.
    world.passwordsToActivate[mobile] = password;
    world.codes.send(mobile, world.now());
    return {};
}

QString activate(World &world, const QString &mobile, const QString &code)
{
    // The waiting password is looked for first, because `redeem` uses up a matching code.
    if (!world.passwordsToActivate.contains(mobile) || !world.codes.redeem(mobile, code, world.now()))
        return "激活码错误或已过期";
    world.addCustomer({ .name = mobile, .password = world.passwordsToActivate.take(mobile), .phone = mobile });
    return {};
}

void addReward(Json &fields, Customer &customer, FirstStep step)
{
    const bool isLogin = step == FirstStep::Login;
    // Reads the flag and clears it in one step, so a second call adds neither points nor message.
    if (!std::exchange(isLogin ? customer.awaitsLoginReward : customer.awaitsAddressReward, false))
        return;
    const int points = isLogin ? 100 : 20;
    customer.points += points;
    fields["task_msg"] = { { "errorCode", 0 },
        { "errorMsg", QString(isLogin ? "欢迎来到 Velora，送您 %1 积分" : "填写收货地址，获得 %1 积分").arg(points) } };
}

}
