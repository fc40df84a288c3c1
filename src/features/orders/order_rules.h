#pragma once

#include "services/trade/order_records.h"

struct OrderReceiver;

// What an order's state lets the customer do, and how it is put into words. Lists and detail have rules of their own,
// since the server tells them different things.

enum class OrderButton { Cancel, Pay, Confirm, Track, BuyAgain, Reader };

// A sub-order in a list.
bool isEbook(const VLNormalOrderItem &order);
bool isCancelled(const VLNormalOrderItem &order);
bool isClosed(const VLNormalOrderItem &order); // Its status needs no attention.
bool showsPayable(const VLNormalOrderItem &order);
QList<OrderButton> buttonsOf(const VLNormalOrderItem &order); // From left to right.

// An order in detail.
bool isEbook(const OrderDetailInfo &order);
bool isChangeable(const OrderDetailInfo &order); // Its receiver and its invoice.
QList<OrderButton> buttonsOf(const OrderDetailInfo &order);
QString stateIconOf(const OrderDetailInfo &order);
QString pointsTextOf(const OrderDetailInfo &order);
QList<Value> giftsOf(const OrderDetailInfo &order);
QString itemsToBuyAgain(const OrderDetailInfo &order); // "1043.2,1401.1"
OrderReceiver receiverOf(const OrderDetailInfo &order);

QString withoutNulls(QString text); // Carriers' systems write out what they lack.

struct PriceRow {
    QString title;
    QString amount;
};
QList<PriceRow> priceRowsOf(const OrderDetailInfo &order);

// How many stages of a route lie behind the order. One without any times counts as travelled to its end.
int reachedStages(const QList<Value> &route);
