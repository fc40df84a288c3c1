#pragma once

#include "services/trade/check_out_service.h"

#include <QSet>

namespace WeChat {
struct Response;
}

// The payments that are with another app: hands them over, and tells the customer what became of them.
// Each is on disk before the other app opens, since the client may be ended meanwhile. Anybody can forge that app's
// answer, so only one that fits a stored payment is believed.
class Payments : public Object {
public:
    static Payments &shared();

    void payByWallet(const QString &order, const QString &orderParams); // And the body of the order's pay request.
    void payByWeChat(const Value &order);

    void walletDidAnswer(const QString &address);
    void weChatDidAnswer(const WeChat::Response &response);

    // About what the wallet has reported as paid, and the shop has not yet judged.
    bool awaitsCheck(const QStringList &orderIds) const;
    void repeatChecks();

private:
    void check(const QString &trade);
    void overVerifyAilxPay(const QString &trade, const VLModel &reply);

    VLCheckOutService checkOutService_;
    QSet<QString> tradesBeingChecked_;
};
