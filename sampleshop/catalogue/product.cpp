/*
 * Works out what a product shows beyond its stored fields: score, short title, ISBN, traits,
 * description and the items to choose from. All of it follows from the name, the id, the category
 * and the data files, so the same product gives the same answers each time.
 */
#include "sampleshop/catalogue/product.h"

#include "sampleshop/catalogue/dice.h"
#include "sampleshop/data_files.h"
#include "sampleshop/json.h"

#include <QRegularExpression>

namespace sampleshop {

double Ratings::score() const
{
    // Two good and one bad make 11 / 3, or 3.67; doubled and rounded that is 7, halved again 3.5.
    // Without ratings the division would have no result.
    return count() == 0 ? 0 : std::round(2.0 * (5 * good + 3 * middling + bad) / count()) / 2;
}

QString Product::shortTitle() const
{
    static const QRegularExpression end("[ （]");
    static const QRegularExpression sort(R"(\d 段|(?<= )\S{1,3}味)");
    // A stage such as "3 段" or a flavour after a space goes before the first word of the name,
    // which is cut to four characters. Publications skip this search.
    const QString printed = isPublication() ? QString() : sort.match(name).captured().remove(' ');
    return printed.isEmpty() ? name.section(end, 0, 0).left(4) : printed;
}

QString Product::isbn() const
{
    if (!isPublication())
        return {};
    // Padding and truncating keep this at twelve digits, whatever the length of the id.
    const QString digits = "97879990" + idText(id).rightJustified(4, '0', /* truncate */ true);
    int sum = 0;
    for (int place = 0; place < digits.size(); ++place)
        sum += digits[place].digitValue() * (place % 2 ? 3 : 1);
    // The check digit of an ISBN-13. Product 1042 gives 978799901042 with the sum 40 + 3 * 25 =
    // 115, so the digit is 5. The outer remainder turns 10 into 0.
    return digits + QString::number((10 - sum % 10) % 10);
}

QStringList Product::traitValues() const
{
    QStringList values = category->top().traitValues;
    values.removeIf([&](const QString &value) { return !name.contains(value); });
    return values;
}

QStringList Product::description() const
{
    constexpr int Length = 3;
    static const Json phrases = dataJson("phrases.json");
    QStringList sentences;
    for (const Json &sentence : phrases.at(category->top().key.toStdString()))
        sentences.append(sentence.get<QString>());
    // Striking out sentences until three are left keeps the rest in the order of the file. Shorter
    // lists stay whole.
    for (Dice dice(id, "description"); sentences.size() > Length;)
        sentences.removeAt(dice.between(0, sentences.size() - 1));
    return sentences;
}

QList<Item> Item::choices() const
{
    if (!needsChoice())
        return { *this };
    QList<Item> items;
    for (const Variant &each : product->variants)
        items.append({ *product, &each });
    return items;
}

}
