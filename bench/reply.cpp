// Turns a product list of 300 KB into records: our way, and with Qt's JSON classes and each field copied by hand.

#include "measure.h"
#include "services/product/common_product.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRandomGenerator>

namespace {

// Makes up one reply, checks that both readers get equal records from it, then times them in turn
// for 300 rounds. The sample data, the Qt reader and the comparison all get their fields from the
// record itself through withFields, so they cover the same ones in the same order.
constexpr qsizetype ReplyBytes = 300 * 1024;
constexpr int Rounds = 300;

using Fields = std::initializer_list<std::reference_wrapper<QString>>;

// Shows the record's text fields, with their names in one text.
void withFields(CommonProduct &product, const std::function<void(const char *, Fields)> &visit)
{
    // Gives listTexts an object with the addFields that it calls, which passes the names and
    // references to the record's own strings on to `visit`.
    const struct {
        const std::function<void(const char *, Fields)> &addFields;
    } table { visit };
    product.listTexts(table);
}

// Each visit replaces the list, so this counts on listTexts naming all its fields in a single
// call.
const QStringList keys = [] {
    QStringList keys;
    CommonProduct blank;
    withFields(blank, [&](const char *names, Fields) { keys = QString(names).split(", "); });
    return keys;
}();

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
    // The day runs from 10 to 28, so it always has two digits and exists in May.
    if (key.endsWith("_date"))
        return QString("2014-05-%1 10:00:00").arg(number % 19 + 10);
    // Flags are numbers, not texts, so both readers have conversions to do.
    return key.startsWith("is_") ? Value(number % 2) : Value(QString::number(number % 1000));
}

QByteArray sampleReply()
{
    // A fixed seed gives the same reply in every run.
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

Records<CommonProduct> readOurWay(const QByteArray &reply)
{
    return productsFrom(Value::fromJson(reply)["products"]);
}

Records<CommonProduct> readWithQt(const QByteArray &reply)
{
    // Made once, in the check before the rounds, so no sample includes it.
    static const QByteArrayList names = keys.join(',').toLatin1().split(',');
    Records<CommonProduct> products;
    const QJsonArray elements = QJsonDocument::fromJson(reply).object().value(u"products").toArray();
    for (const QJsonValue &element : elements) {
        const QJsonObject object = element.toObject();
        const auto product = Shared<CommonProduct>::create();
        withFields(product.edit(), [&](const char *, Fields fields) {
            // Names and fields advance together, so their order and number must match.
            auto name = names.begin();
            for (QString &field : fields) {
                const QJsonValue value = object.value(QLatin1String(*name++));
                // A number becomes its digits, so a flag of 1 gives "1". A missing key would give
                // "0".
                field = value.isString() ? value.toString() : QString::number(value.toInteger());
            }
        });
        products.append(product);
    }
    return products;
}

bool areEqual(const Shared<CommonProduct> &one, const Shared<CommonProduct> &other)
{
    const auto textsOf = [](const Shared<CommonProduct> &product) {
        QStringList texts;
        withFields(product.edit(), [&](const char *, Fields fields) { texts = { fields.begin(), fields.end() }; });
        return texts;
    };
    return textsOf(one) == textsOf(other);
}

}

int main()
{
    const QByteArray reply = sampleReply();
    if (!std::ranges::equal(readOurWay(reply), readWithQt(reply), areEqual))
        qFatal("The two ways give different records");

    Samples ours, qt;
    for (int round = 0; round < Rounds; ++round) {
        // The records are dropped within the sample, so freeing them counts too.
        ours.measure([&] { readOurWay(reply); });
        qt.measure([&] { readWithQt(reply); });
    }
    ours.print("reply");
    qt.print("reply_qt");
}
