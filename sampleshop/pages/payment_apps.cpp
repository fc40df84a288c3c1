#include "sampleshop/checks/journal.h"
#include "sampleshop/json.h"
#include "sampleshop/pages/page.h"
#include "sampleshop/routes.h"
#include "sampleshop/settings.h"
#include "sampleshop/state/guarded_world.h"

#include <QCryptographicHash>

// The pages that play the wallet and the chat app. Each is given the query of the link that would have opened the app,
// lets the customer pay, fail or cancel, and answers by the link that the app would open.

namespace sampleshop {

static constexpr char BadOrder[] = "订单信息有误";

struct App {
    QString name;
    QString colour;
    QString payPath;
    QString failLink;
    QString cancelLink;
};

static Reply appPage(const App &app, const Trade *trade, const Request &request)
{
    const Html body = Html::from("pay/app",
        { { "colour", app.colour }, { "total", trade ? yuanText(trade->total()) : "--" },
            { "pay", app.payPath + '?' + request.address.section('?', 1) }, { "fail", app.failLink },
            { "cancel", app.cancelLink } });
    return pageReply({ app.name, livePart(body), app.cancelLink });
}

static QString walletLink(const Request &request, int status, const QString &memo, const QString &result = "")
{
    const Json answer { { "memo", { { "ResultStatus", status }, { "memo", memo }, { "result", result } } } };
    return request.value("scheme").toUtf8().toPercentEncoding() + "://safepay/?" + bytesOf(answer).toPercentEncoding();
}

static Trade *walletTrade(World &world, const Request &request)
{
    const QString order = request.value("order");
    Trade *const trade = findTrade(world, order.section('&', 0, 0).section('=', 1));
    return trade && trade->walletOrder() == order ? trade : nullptr;
}

static Reply walletPage(const Visit &visit)
{
    const Request &request = visit.request;
    const App wallet { "支付宝", "var(--blue)", "wallet", walletLink(request, 4000, "订单支付失败"),
        walletLink(request, 6001, "用户中途取消") };
    return visit.world.with([&](World &world) { return appPage(wallet, walletTrade(world, request), request); });
}

// Like the chat app it tells the shop by itself. So a payment is known there even if the client never hears of it.
static Reply payByWallet(const Visit &visit)
{
    return visit.world.with([&](World &world) {
        Trade *const trade = walletTrade(world, visit.request);
        const Objection objection = trade ? payTrade(world, *trade) : BadOrder;
        return objection.isNull()
            ? Reply::ok({ { "link", walletLink(visit.request, 9000, "", trade->walletResult()) } })
            : Reply::refuse(objection);
    });
}

static QString weChatLink(int code, const QString &words = {})
{
    return "velora://wechat/pay?errCode=" + QString::number(code) + "&errStr=" + words.toUtf8().toPercentEncoding();
}

static Trade *weChatTrade(World &world, const Visit &visit)
{
    const Request &request = visit.request;
    QStringList pairs;
    for (const QString key : { "appid", "appkey", "noncestr", "package", "partnerid", "prepayid", "timestamp" })
        pairs.append(key + '=' + (key == "appkey" ? weChatPayKey() : request.value(key)));
    const QByteArray sign = QCryptographicHash::hash(pairs.join('&').toUtf8(), QCryptographicHash::Sha1).toHex();
    if (request.value("sign") != sign) {
        visit.journal.complain(request, "is wrongly signed");
        return nullptr;
    }
    Trade *const trade = findTrade(world, request.value("prepayid"));
    return trade && request.value("package") == "Sign=" + trade->weChatSign() ? trade : nullptr;
}

static Reply weChatPage(const Visit &visit)
{
    const App chat { "微信支付", "var(--green)", "pay", weChatLink(-1, "支付失败，请稍后重试"), weChatLink(-2) };
    return visit.world.with([&](World &world) { return appPage(chat, weChatTrade(world, visit), visit.request); });
}

static Reply payByWeChat(const Visit &visit)
{
    return visit.world.with([&](World &world) {
        Trade *const trade = weChatTrade(world, visit);
        const Objection objection = trade ? payTrade(world, *trade) : BadOrder;
        return objection.isNull() ? Reply::ok({ { "link", weChatLink(0) } }) : Reply::refuse(objection);
    });
}

static const Parameters walletLinkQuery { required("order"), required("scheme") };

// The key is signed, and must not come along.
static const Parameters weChatLinkQuery { required("appid"), required("noncestr"), required("package"),
    required("partnerid"), required("prepayid"), required("timestamp", Kind::Number), required("sign") };

static const Route paymentAppRoutes[] {
    { "/alipay/app.html", walletPage, walletLinkQuery, Site::Outside },
    { "/alipay/wallet", payByWallet, walletLinkQuery, Site::Outside },
    { "/weixin/app.html", weChatPage, weChatLinkQuery, Site::Outside },
    { "/weixin/pay", payByWeChat, weChatLinkQuery, Site::Outside },
};

}
