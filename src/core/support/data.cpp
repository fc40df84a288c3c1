#include "core/support/data.h"

#include <QRegularExpression>

static QStringList &bookCategories()
{
    static QStringList ids { "01.03", "01.05", "01.38", "01.07", "01.07.05", "01.01", "01.41", "01.09", "01.21",
        "01.16", "01.06", "01.17", "01.15", "01.18", "01.19", "01.11", "01.20", "01.10", "01.12", "01.04", "01.14",
        "01.23", "01.36", "01.32", "01.28", "01.34", "01.27", "01.30", "01.26", "01.31", "01.25", "01.22", "01.24",
        "01.52", "01.55", "01.56", "01.54", "01.66", "01.62", "01.63", "01.49", "01.45", "01.47", "01.43", "01.50",
        "01.58", "01.59", "51", "03", "05", "08", "07" };
    return ids;
}

namespace VLFunction {

QList<Value> findValuesForKey(const QByteArray &key, const Value &data)
{
    QList<Value> found;
    if (key.isEmpty())
        return found;
    for (const auto &[name, value] : data.entries())
        found += name == key ? QList { value } : findValuesForKey(key, value);
    for (const Value &element : data.elements())
        found += findValuesForKey(key, element);
    return found;
}

QList<Value> valueOfComponentForDictionary(const Value &component, const QByteArray &key)
{
    QList<Value> found;
    for (const Value &element : component["content"]["value"].elements()) {
        if (!element[key].isAbsent())
            found.append(element[key]);
    }
    return found;
}

Value insertAnObjet(const Value &object, const Value &data, const QString &path)
{
    if (object.isAbsent() || path.isEmpty())
        return data;
    const bool isLastStep = !path.contains('.');
    const QString step = path.section('.', 0, 0);
    const QString rest = path.section('.', 1);

    if (data.isDictionary()) {
        Value copy = data;
        copy.set(step.toUtf8(), isLastStep ? object : insertAnObjet(object, data[step.toUtf8()], rest));
        return copy;
    }
    QList<Value> elements = data.elements();
    const qint64 index = integerOf(step);
    if (isLastStep || index < 0 || index >= elements.size())
        return data;
    elements[index] = insertAnObjet(object, elements[index], rest);
    return Value::list(elements);
}

bool checkStringValid(const QString &text)
{
    return !text.isEmpty() && text != "(null)";
}

bool isPureInt(const QString &text)
{
    static const QRegularExpression integer(R"(^\s*[+-]?[0-9]+\s*$)");
    return integer.match(text).hasMatch();
}

bool isCategoryIDBook(const QString &categoryId)
{
    return bookCategories().contains(categoryId);
}

void refreshBookCategoryList(const QStringList &categoryIds)
{
    if (!categoryIds.isEmpty())
        bookCategories() = categoryIds;
}

}
