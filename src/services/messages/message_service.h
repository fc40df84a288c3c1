#pragma once

#include "core/request/old_service.h"
#include "services/messages/message_page.h"

// A type of push message. `state` is "1" if the customer gets it.
struct VLMessage : TextsAsSent {
    TEXT_FIELDS(msgID, msgName)
    static constexpr Alias aliases[] = { { "id", "msgID" }, { "type_name", "msgName" } };

    QString state;
};

struct VLMessageList : VLModel {
    Records<VLMessage> msgList;
};

// A wish that has become cheaper.
struct VLDiscount : TextsAsSent {
    TEXT_FIELDS(msgID, custID, msgTypeID, relationID, isRead, imgUrl, productName, addedPrice, vaildDate, anewPrice)
    static constexpr Alias aliases[] = { { "id", "msgID" }, { "cust_id", "custID" }, { "message_type_id", "msgTypeID" },
        { "relation_id", "relationID" }, { "is_read", "isRead" }, { "img_url", "imgUrl" },
        { "product_name", "productName" }, { "added_price", "addedPrice" }, { "vaild_date", "vaildDate" },
        { "new_price", "anewPrice" } };
};

struct VLDiscountInfo : VLMessagePage {
    Records<VLDiscount> discountList;
};

// Which push messages the customer gets, read marks, and news of lower prices.
class VLMessageService : public VLOldService {
public:
    void getMessageSettings(Action<const VLMessageList &> done);
    void getMessageDiscountForPage(int page, int pageSize, Action<const VLDiscountInfo &> done);

    // Without a type these send nothing, and nobody is called.
    void switchMessage(const QString &typeId, bool isOn, Action<const VLModel &> done);
    void readMessage(
        const QString &typeId, const QString &msgId, const QString &relationId, Action<const VLModel &> done);

    static QString idOrZero(const QString &id); // As a read mark sends the message and what it is about.
};
