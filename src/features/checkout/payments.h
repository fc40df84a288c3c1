#pragma once

#include "features/checkout/payment_ledger.h"

#include <QSet>

namespace WeChat {
struct Response;
}

// The money may be gone, so "failed" needs the shop's word about the payment: it invites to pay again.
bool isVerdict(const VLModel &reply);

// What the client itself has to say about a payment.
enum class PayState {
    Paid,
    Failed,
    Verifying,
    Unverified // It may have been made, and the shop could not be asked.
};

// A notice for all pay centres, with a payment's "orderParams" and its "state".
inline constexpr auto paymentDidChangeNotice = "payment did change";

// The payments that are with another app: hands them over, and tells the customer what became of them.
// Anybody can forge that app's answer, so only one that fits a stored hand-off is news.
class Payments : public Object {
public:
    static Payments &shared();
    Payments();

    // `orderParams` is the body of the order's pay request. While those orders await a check, that is repeated instead.
    void payByWallet(const QString &order, const QString &orderParams);
    void payByWeChat(const Value &order, const QString &orderParams);

    void walletDidAnswer(const QString &address);
    void weChatDidAnswer(const WeChat::Response &response);

    // About what the wallet has reported as paid, and the shop has not yet judged.
    bool repeatChecksFor(const Bill &bill); // False if none of its orders awaits one.
    void repeatChecks();
    void checkWhatIsLeft(); // At a launch. The answer that has caused it may have been refused already.

private:
    void handOver(const HandOff &handOff, const Action<> &openApp);
    void check(const WalletAnswer &answer);
    void askShop(const WalletAnswer &answer, bool isSecondTime = false);
    void overVerifyAilxPay(const WalletAnswer &answer, const VLModel &reply, bool isSecondTime);
    void askWhetherOwed(const WalletAnswer &answer, const Bill &bill);
    void endCheck(const WalletAnswer &answer, PayState state, const VLModel &lastReply);

    VLCheckOutService checkOutService_;
    QSet<QString> textsBeingChecked_;
    QSet<QString> refusedTexts_; // Since the launch.
};
