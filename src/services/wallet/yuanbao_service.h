/*
 * Offers the wallet's lookups and its two actions, signing on and exchanging, each answered
 * through a callback with a model. Ids link the calls: categories lead to products, and a coupon's
 * apply id leads to its details, its products and the exchange.
 */
#pragma once

#include "core/request/old_service.h"
#include "services/wallet/yuanbao_records.h"

// Yuanbao, the shop's bonus currency, and the lists of the wallet. An apply id names one coupon on offer.
class VLYuanbaoService : public VLOldService {
public:
    void getSignonState(Action<const VLYBSignonStatus &> done);
    void signon(Action<const VLYBSignonStatus &> done);
    void getMyTask(Action<const VLYBTaskList &> done);
    void getTaskDetailByID(const QString &taskId, Action<const VLYBTaskDetail &> done);

    void getMyYuanbaoAccountInfo(Action<const VLYBAccountInfo &> done);
    void getMyYuanbaoTransactionInfoAt(int page, int pageSize, Action<const VLYBTransactionList &> done);

    void getLQProductList(
        const QString &categoryId, int page, int pageSize, Action<const VLYuanbaoLQProductList &> done);
    // The list has one coupon, or none if the reply describes none.
    void getCouponDetailBy(const QString &applyId, Action<const CouponListByPID &> done);
    void getCouponListByPID(const QString &productId, Action<const CouponListByPID &> done);
    void exchangeForApplyID(const QString &applyId, Action<const VLYBExchangeResult &> done);

    void getYBCateCategory(Action<const VLYuanbaoCategory &> done);
    // `categoryId` is one from getYBCateCategory(), not a coupon category.
    void getYBProductListByCID(
        const QString &categoryId, int page, int pageSize, Action<const VLYuanbaoProductList &> done);
    void getYBProductListByApplyID(const QString &applyId, int page, Action<const VLYuanbaoProductList &> done);

    // For this list and the next, HoldsNoneCode as the error means an empty wallet, not a failure.
    void getMyCouponList(Action<const VLYBCouponList &> done);
    void getMyVLMoney(Action<const VLYBCardGiftList &> done);
    void getMyBalance(Action<const VLModel &> done);
};
