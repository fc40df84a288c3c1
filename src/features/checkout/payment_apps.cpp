/*
 * Builds the requests that open the two payment apps and reads the wallet's answer. The wallet
 * gets a link with the shop's order string and the scheme to answer to, and resultIn() takes its
 * reply apart. The chat app gets a parameter list that is signed here.
 */
#include "features/checkout/payment_apps.h"

#include "base/configuration.h"
#include "base/text.h"
#include "core/request/identity.h"
#include "core/request/service_call.h"
#include "core/support/links.h"
#include "device/apps.h"
#include "kit/dialogs/alert_view.h"
#include "shell/we_chat.h"

#include <QCryptographicHash>

namespace VLAliPay {

static constexpr auto PayLink = "alipay://pay";

bool isInstalled()
{
    return device::canOpen(PayLink);
}

void offerInstallation()
{
    const auto download = Action<>::unowned([] { device::open(Configuration::value("store.wallet").text()); });
    VLAlertView::callAlert("提示", "您还没有安装支付宝钱包，请先安装。", { "确定", download }, { { "取消" } });
}

void payForOrderString(const QString &order)
{
    // One arg() call fills all three places, so an escape such as %3D in the order isn't taken for
    // the place of the scheme.
    device::open(QString("%1?order=%2&scheme=%3").arg(PayLink, escapeValue(order), OwnScheme));
}

std::optional<Result> resultIn(const QString &address)
{
    const Value memo = Value::fromJson(unescape(address.section('?', 1)).toUtf8())["memo"];
    // Without a status the address is no wallet answer, and the caller drops it.
    if (!memo["ResultStatus"])
        return {};
    const QString message = memo["memo"].text();
    const QString text = memo["result"].text();
    // Status 9000, an empty memo and result "r" give "resultStatus={9000};memo={};result={r}".
    const QString checkText = text.isNull()
        ? ""
        : QString("resultStatus={%1};memo={%2};result={%3}").arg(memo["ResultStatus"].text(), message, text);
    return Result { memo["ResultStatus"].integer(), message, VLFunction::valueForKeyOfRequestBody("out_trade_no", text),
        checkText };
}

}

void VLWeChatPay::payWithOrderParams(const Value &order)
{
    // The signature wants the keys in this order.
    Params request { { "appid", Configuration::value("wechat.app_id").text() },
        { "appkey", Configuration::value("wechat.pay_key").text() },
        { "noncestr", Configuration::value("wechat.pay_nonce").text() },
        { "package", "Sign=" + order["tenpay_sign"].text() }, { "partnerid", order["partner"].text() },
        { "prepayid", order["trade_token"].text() }, { "timestamp", Client::timestamp() } };
    QStringList pairs;
    for (const auto &[key, value] : request)
        pairs.append(key + '=' + value);
    const QByteArray sign = QCryptographicHash::hash(pairs.join('&').toUtf8(), QCryptographicHash::Sha1).toHex();

    // The app key takes part in the signature but isn't sent, so it goes only after the hash has
    // been made.
    request.removeIf([](const Param &param) { return param.key == "appkey"; });
    request.append({ "sign", QString::fromLatin1(sign) });
    WeChat::sendPayRequest(request);
}
