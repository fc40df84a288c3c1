#pragma once

#include "core/support/money.h"
#include "services/trade/coupon_number.h"
#include "services/trade/order_flow.h"
#include "shell/loading/sending.h"

// What the settlement's screens agree on.
namespace SettlementRules {

// Error codes.
inline constexpr int NothingToSettle = 524;
inline constexpr int OrderHasChanged = 525; // Goods or sums are no longer those that the shop has last shown.

inline constexpr auto NothingToSettleWords = "没有可结算的商品";
inline constexpr auto SubmissionDoubt = "订单可能已经提交，请先查看“我的订单”。";
inline constexpr auto SubmissionNews = "订单已提交，请到“我的订单”查看";

// A pending order's `cur_edit_step`: what the customer still has to complete.
enum class Step { Address, Delivery, Payment, Done };
Step stepOf(const OrderFlowDetailN &order);

Money giftMoneyUsedBy(const OrderFlowDetailN &order);
bool needsPaymentPassword(const OrderFlowN &flow);

// Requests name an order by a key: its `order_sequence_id`, or in the older screen its shop's id.
bool goesByShop(const QString &key); // The partner retailer's order has requests of its own.

QStringList goodsOf(const Records<CartItem> &items); // Without the gifts, which come and go with the stock.
Things orderOf(const QStringList &goods); // What a Sending that submits them is about, in whatever number.

// What shows is no longer what would be ordered: the login has lapsed, or the order is gone or another one.
bool endsSettlement(const VLModel &reply);
void tellSubmissionFailed(const VLModel &refusal);
void tellOrderHasChanged(); // Found out after a refusal that has said something else.

QString realText(const QString &text); // Empty for what the server writes in place of a missing value.
QString twoDecimals(const QString &amount);
bool isZero(const QString &amount);

}
