/*
 * Reads and changes the push message settings, lists discounts page by page and sends read marks.
 * The two reads pass their replies through functions that build typed lists, while the two changes
 * hand the plain reply to the caller.
 */
#include "services/messages/message_service.h"

// Sets `state` by hand, since neither the fields nor the aliases cover "switch". Going through a
// number gives it one spelling, so 1 becomes "1".
static Shared<VLMessage> settingFrom(const Value &entry)
{
    const auto setting = recordFrom<VLMessage>(entry);
    setting.edit().state = QString::number(entry["switch"].integer());
    return setting;
}

static VLMessageList assembleSettings(const Value &reply)
{
    VLMessageList settings;
    settings.msgList = recordsFrom(reply["settings_list"], settingFrom);
    return settings;
}

static VLDiscountInfo assembleDiscounts(const Value &reply)
{
    VLDiscountInfo discounts;
    discounts.readPaging(reply);
    discounts.discountList = recordsFrom<VLDiscount>(reply["discount_list"]);
    return discounts;
}

void VLMessageService::getMessageSettings(Action<const VLMessageList &> done)
{
    asynRead({ "get_message_settings" }, done, assembleSettings);
}

void VLMessageService::getMessageDiscountForPage(int page, int pageSize, Action<const VLDiscountInfo &> done)
{
    asynRead({ "get_message_discount", { { "page", page }, { "page_size", pageSize } } }, done, assembleDiscounts);
}

void VLMessageService::switchMessage(const QString &typeId, bool isOn, Action<const VLModel &> done)
{
    if (!typeId.isNull())
        asynGet({ "switch_message", { { "message_type_id", typeId }, { "switch", int(isOn) } } }, done);
}

void VLMessageService::readMessage(
    const QString &typeId, const QString &msgId, const QString &relationId, Action<const VLModel &> done)
{
    if (typeId.isNull())
        return;
    const Params params { { "message_type_id", typeId }, { "msg_id", idOrZero(msgId) },
        { "relation_id", idOrZero(relationId) } };
    asynGet({ "read_message", params }, done);
}

// Only null becomes "0"; an empty text stays empty. VLMessageCenter uses this for its notice too,
// so that the notice names the same ids as the request.
QString VLMessageService::idOrZero(const QString &id)
{
    return id.isNull() ? "0" : id;
}
