#pragma once

#include "sampleshop/json.h"
#include "sampleshop/sample_shop.h"

#include <gmock/gmock.h>

namespace sampleshop {

struct WireReply {
    int status = 0; // 0: there was none.
    QByteArray head;
    QByteArray body;

    Json json() const { return parseJson(body); }
    int code() const { return json().at("errorCode"); }
    QByteArray header(const QByteArray &name) const;
};

// A row of an area's table: a request, and the "errorCode" that it gets.
struct Case {
    static constexpr int Complaint = -1; // As a code: refused, and written down.

    QString action;
    QString query;
    int code = 0;
    QByteArray body = {}; // Makes it a POST.
};

// One text of each entry of a list, joined by spaces: column(products, "id") is "1042 1043".
std::string column(const Json &list, const char *key);

// A running shop, and a client that writes its requests by hand. Fails if a complaint is left at the end.
class Shop : public testing::Test {
protected:
    static constexpr char FormHeader[] = "Content-Type: application/x-www-form-urlencoded\r\n";
    static constexpr char Udid[] = "0123456789ABCDEF0123456789ABCDEF";

    void SetUp() override;
    void TearDown() override;

    void logIn(const QString &name) { shop.logIn(name, Udid); }

    // Signed. Queries are written as they are sent, "page=1&pagesize=10"; other letters than ASCII may stand in them.
    Json get(const QString &action, const QString &query = {});
    Json post(const QString &action, const QString &query, const QByteArray &body);
    void expectCodes(const QList<Case> &cases); // In their order, on the same shop.

    static QString signedAddress(const QString &action, const QString &query = {}, Time clockError = 0);
    WireReply fetch(const QString &address, const QByteArray &headers = {});
    WireReply send(const QByteArray &method, const QString &address, const QByteArray &headers, const QByteArray &body);

    SampleShop shop;
    QByteArray host = ShopHost; // By which name it is asked.
};

}
