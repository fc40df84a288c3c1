#pragma once

#include "core/request/old_service.h"

#include <QStringList>

// The face values on offer. The three texts are about the one that is chosen at first.
struct VLChargeList : VLModel {
    TEXT_FIELDS(is_outofstock, default_charge_amount, sale_price_range)

    QStringList charge_amount_list;
};

// A number's carrier and region.
struct VLChargePhoneLocation : VLModel {
    TEXT_FIELDS(input_phone_num, location_area_id, location_area_name, supplier_id, supplier_name)
};

struct VLChargePriceRange : VLModel {
    TEXT_FIELDS(is_outofstock, sale_price_range, sale_price, product_id)
};

struct VLChargeBalance : VLModel {
    TEXT_FIELDS(cust_cash_amount, if_validate_cust_cash)
};

struct VLChargeMakeOrderResult : VLModel {
    TEXT_FIELDS(generate_order_result, order_id, payable_amount)
};

struct VLChargeOrder {
    TEXT_FIELDS(order_id, cust_id, order_creation_date, order_recharge_mobile, order_status_code, order_status_name,
        face_value, order_total, recharge_success_date, payable_amount)
};

struct VLChargeOrderList : VLModel {
    Records<VLChargeOrder> orderList;
    QString orders_count;
    QString page_count;
    QString current_page;
    QString pagesize;
};

// A top-up as the customer confirms it.
struct ChargeOrderForm {
    QString supplierId;
    QString areaId;
    QString chargeAmount; // The face value.
    QString phoneNumber;
    QString salePrice;
    bool usesBalance = false;
    QString balanceAmount = "0";
    QString productId;
};

// Topping up a mobile phone. The order is paid afterwards, in the pay centre.
class VLChargeService : public VLOldService {
public:
    void getChargePriceList(Action<const VLChargeList &> done);
    void getPhoneLocationByNum(const QString &phoneNumber, Action<const VLChargePhoneLocation &> done);
    void getPriceRangeBySupplierID(const QString &supplierId, const QString &areaId, const QString &chargeAmount,
        Action<const VLChargePriceRange &> done);
    void getBalanceBySalePrice(
        const QString &salePrice, const QString &phoneNumber, Action<const VLChargeBalance &> done);
    void makeOrderOnSupplier(const ChargeOrderForm &order, Action<const VLChargeMakeOrderResult &> done);
    void getChargeOrderListAtPage(int page, int pageSize, Action<const VLChargeOrderList &> done);
};
