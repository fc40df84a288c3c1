#pragma once

#include "features/old_lists/list_query.h"

struct VLFilter;

// The rows of the older filter panel, each with what is chosen in it. What they don't show can't be sent.
struct FilterForm {
    // Opens a list of values, the first of which is "全部".
    struct ValueRow {
        enum Kind { Attribute, Brand, Shop };

        Kind kind;
        QString name;
        QString listTitle;
        QString attributeId = {};
        QStringList ids = { "0" };
        QStringList values = { "全部" };
        int chosen = 0;
    };
    struct SwitchRow {
        QString text;
        bool FilterChoices::*field;
        bool isOn = false;
    };

    static FilterForm of(const VLFilter &filter); // With nothing chosen.

    FilterChoices choices() const;

    QStringList pricePoints;
    QString lowPrice;
    QString highPrice;
    QList<ValueRow> valueRows;
    QList<SwitchRow> switchRows;
};
