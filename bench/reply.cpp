// Turns a product list of 300 KB into records: our way, and with Qt's JSON classes and each field copied by hand.

#include "core/request/record.h"
#include "measure.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRandomGenerator>

#define PRODUCT_FIELDS                                                                                                 \
    name, sub_name, brand, author, publisher, shop_name, promo_word, seo_words, img_url, image_url, seo_url,           \
        share_url, product_id, shop_id, category_id, brand_id, guan_id, book_id, item_id, main_id, ad_id, promo_id,    \
        price, sale_price, vip_price, market_price, original_price, mobile_price, member_price, min_price, max_price,  \
        ebook_price, discount, stock, score, stars, total_review, good_review, fav_cnt, sale_cnt, view_cnt, points,    \
        yb_count, weight, width, height, depth, pages, words, edition, binding, isbn, color, size, unit, origin, rank, \
        rank_path, cat_path, promotype, limit_buy, min_buy, pre_sale, outlets, is_ebook, has_ebook, is_wished, is_new, \
        is_hot, is_gift, is_vip, is_cod, is_yb, is_pub, is_import, is_fresh, is_free_ship, is_seven_days, is_soldout,  \
        is_self, is_ad, is_virtual, start_date, end_date, publish_date, arrive_date, label, label_seq, tag, medium,    \
        status, source, ship_fee, ship_days, store, region, layout, sort, level, version
#define WITH_FIELDS(macro, ...) macro(__VA_ARGS__)
#define NAMES(...) #__VA_ARGS__

namespace {

constexpr qsizetype ReplyBytes = 300 * 1024;
constexpr int Rounds = 300;

struct Product {
    WITH_FIELDS(TEXT_FIELDS, PRODUCT_FIELDS)

    auto fields() { return std::to_array<std::reference_wrapper<QString>>({ PRODUCT_FIELDS }); }
};

const QStringList keys = QString(WITH_FIELDS(NAMES, PRODUCT_FIELDS)).split(", ");

// Words, addresses, ids, prices, flags and counts, mixed as a server mixes them.
Value sampleValue(const QString &key, int number)
{
    if (key.contains("name") || key.contains("word"))
        return QString("纯棉圆领短袖T恤 夏季新款 %1").arg(number);
    if (key.endsWith("_url"))
        return QString("http://img.velora.test/img/%1_1_b.jpg").arg(number);
    if (key.endsWith("_id"))
        return QString::number(number);
    if (key.endsWith("price"))
        return QString::number(number % 100000 / 100.0, 'f', 2);
    if (key.endsWith("_date"))
        return QString("2014-05-%1 10:00:00").arg(number % 19 + 10);
    return key.startsWith("is_") ? Value(number % 2) : Value(QString::number(number % 1000));
}

QByteArray sampleReply()
{
    QRandomGenerator random(1);
    Value products;
    for (qsizetype bytes = 0; bytes < ReplyBytes;) {
        Value product;
        for (const QString &key : keys)
            product.set(key.toUtf8(), sampleValue(key, random.bounded(100'000'000)));
        bytes += product.json().size();
        products.append(product);
    }
    return Value::dictionary({ { "errorCode", 0 }, { "products", products } }).json();
}

Records<Product> readOurWay(const QByteArray &reply)
{
    return recordsFrom<Product>(Value::fromJson(reply)["products"]);
}

Records<Product> readWithQt(const QByteArray &reply)
{
    static const QByteArrayList names = keys.join(',').toLatin1().split(',');
    Records<Product> products;
    const QJsonArray elements = QJsonDocument::fromJson(reply).object().value(u"products").toArray();
    for (const QJsonValue &element : elements) {
        const QJsonObject object = element.toObject();
        const auto product = Shared<Product>::create();
        auto name = names.begin();
        for (QString &field : product.edit().fields()) {
            const QJsonValue value = object.value(QLatin1String(*name++));
            field = value.isString() ? value.toString() : QString::number(value.toInteger());
        }
        products.append(product);
    }
    return products;
}

bool areEqual(const Shared<Product> &one, const Shared<Product> &other)
{
    return std::ranges::equal(one.edit().fields(), other.edit().fields(), std::equal_to<QString>());
}

}

int main()
{
    const QByteArray reply = sampleReply();
    if (!std::ranges::equal(readOurWay(reply), readWithQt(reply), areEqual))
        qFatal("The two ways give different records");

    Samples ours, qt;
    for (int round = 0; round < Rounds; ++round) {
        ours.measure([&] { readOurWay(reply); });
        qt.measure([&] { readWithQt(reply); });
    }
    ours.print("reply");
    qt.print("reply_qt");
}
