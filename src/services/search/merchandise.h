#pragma once

#include "core/request/service_call.h"

// What the older lists and filter screens ask for. Null texts and switches that are off aren't sent.
struct Merchandise {
    QString cid = {};
    QString page = {};
    QString pagesize = {};
    QString sorttype = {}; // Such as "sales_1".
    QString brandid = {};
    QString lowp = {};
    QString highp = {};
    QStringList superIds = {}; // Attributes, each with the value at the same place …
    QStringList arrIds = {}; // … in here.
    QString shop_type = {};
    bool is_promo = false;
    bool is_stock = false;
    bool is_bestsell = false;
    bool is_new = false;
    bool is_out = false; // From the outlet channel.

    Params params() const; // As the lists send them.
};
