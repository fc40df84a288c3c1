#pragma once

#include <QString>

struct CustSetting;

// An address on its way into the editor. What is missing is null.
struct AddressListItem {
    static AddressListItem from(const CustSetting &saved);

    QString address_id = {};
    QString name = {}, phone = {}, telephone = {};
    QString pid = {}, cid = {}, tid = {}; // Province, city and district.
    QString area = {}; // Their names: "上海,上海市,徐汇区". One that is missing leaves its place empty.
    QString address_detail = {}, zip = {};

    QString contactText() const; // The receiver and the telephone numbers.
    QString placeText() const; // The region, and the street on a line of its own.
    QString areaFieldText() const; // Empty if the region has a gap.
};
