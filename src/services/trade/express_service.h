#pragma once

#include "core/request/old_service.h"

// An order on its way.
struct ListRow {
    TEXT_FIELDS(orderdate, orderid, payname, price, send_date, shopname, status, shipname, order_id, is_unread,
        message_type_id, msg_id)
};

struct ExpressList : VLModel {
    TEXT_FIELDS(express_num)

    Records<ListRow> orderList;
};

// One thing that has happened to a parcel.
struct VLExpressDetail {
    TEXT_FIELDS(time, desc, warehouse)
};

struct VLExpressOrder : VLModel {
    Records<VLExpressDetail> list; // The oldest first.
    Value order_info; // Among others "SendCompany" and "SendCompanyTel".
};

// Parcel tracking.
class VLExpressService : public VLOldService {
public:
    void getExpressList(Action<const ExpressList &> done);
    void getExpress(const QString &orderId, Action<const VLExpressOrder &> done);
    void GetOrderExpress(const QString &orderId, Action<const VLExpressOrder &> done); // Also with `order_info`.
};
