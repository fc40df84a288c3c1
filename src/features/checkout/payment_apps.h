#pragma once

#include "base/value.h"

#include <optional>

// The links by which the wallet app is asked to pay, and by which it answers.
namespace VLAliPay {

inline constexpr int Paid = 9000;

bool isInstalled();
void offerInstallation();
void payForOrderString(const QString &order); // As the shop has signed it.

struct Result {
    qint64 status = 0;
    QString message = {};
    QString tradeNumber = {};
    QString checkText = {}; // For the shop, which alone can tell whether it is genuine. Empty without a result text.
};

// From "velora://safepay/?" and, escaped, { "memo": { "ResultStatus": …, "memo": …, "result": … } }.
std::optional<Result> resultIn(const QString &address);

}

namespace VLWeChatPay {

void payWithOrderParams(const Value &order); // The shop's "weixin_pay_request_result".

}
