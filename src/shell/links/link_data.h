#pragma once

#include "core/logs/log_names.h"
#include "core/request/record.h"

struct VLProductFilter;

// An order, and what is owed for it.
struct OrderAmount {
    QString orderId;
    QString amount;

    bool operator==(const OrderAmount &) const = default;
};

// What travels with a link.
struct LinkData {
    // Where it was opened. Without a page nothing is logged.
    QString sourceID = {};
    LogPage logPage = LogPage::None;
    QString logOthers = {};

    Shared<VLProductFilter> filter = {}; // search://, in place of the link's words.
    QString name = {}; // category://
    Value extraInfo = {}; // product://: CommonProduct::extraInfo(), so that the tap on an advert is reported.
    QList<OrderAmount> payments = {}; // paycenter://, in place of the link's pairs.
    bool isFromCmsBase = false; // kill:// and seckill:// then open without animation.
    bool hasMyMessages = false; // msgcenter://
    bool opensAtHome = false; // On the home tab, right above its first screen.
};
