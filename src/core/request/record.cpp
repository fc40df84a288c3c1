#include "core/request/record.h"

#include "core/logs/logger.h"

static QString scalarText(const Value &value)
{
    static constexpr QStringView Yes = u"YES", No = u"NO";
    QString text = value.text();
    // The first letter spares nearly all texts the comparing.
    if (!text.isEmpty() && (text.at(0) == Yes.front() || text.at(0) == No.front()))
        return text == Yes ? "1" : text == No ? "0" : text;
    return text;
}

// What people have called or written. A shop named "NO" is no flag, and neither is a size.
static bool isInWords(QByteArrayView key)
{
    static constexpr const char *ends[] = { "name", "title", "body", "word", "author", "color", "size" };
    const QByteArray lower = key.toByteArray().toLower();
    return std::ranges::any_of(ends, [&](const char *end) { return lower.endsWith(end); });
}

static QString withQuotes(QString text)
{
    static const QString escapedQuote = "&#34;", quote = "\"";
    if (text.size() >= escapedQuote.size() && text.contains(u'&'))
        text.replace(escapedQuote, quote);
    return text;
}

static const QByteArray &fieldName(const QByteArray &key)
{
    static const QByteArray id = "vl_id";
    return key.size() == 2 && key.compare("id", Qt::CaseInsensitive) == 0 ? id : key;
}

FieldTable::FieldTable(const void *blank)
    : blankAddress_(quintptr(blank))
{
}

void FieldTable::addFields(const char *names, std::initializer_list<std::reference_wrapper<QString>> fields)
{
    auto field = fields.begin();
    for (const QByteArray &name : QByteArray(names).split(','))
        offsets_.insert(name.trimmed(), quintptr(&(field++)->get()) - blankAddress_);
}

void FieldTable::addAliases(std::span<const Alias> aliases)
{
    for (const auto &[key, field] : aliases) {
        if (!offsets_.contains(field))
            qFatal("The alias \"%s\" names no text field", key);
        offsets_.insert(fieldName(key), offsets_.value(field));
    }
}

// The entries of a list nearly always share their keys, so these are looked up once for the whole list.
const QList<FieldTable::Step> &FieldTable::stepsFor(const QList<QByteArray> &keys) const
{
    struct Plan {
        QList<QByteArray> keys;
        QList<Step> steps;
    };
    static thread_local std::unordered_map<const FieldTable *, Plan> lastPlans;

    Plan &plan = lastPlans[this];
    if (plan.keys != keys) {
        plan = { keys, {} };
        for (qsizetype index = 0; index < keys.size(); ++index) {
            if (const auto offset = offsets_.constFind(fieldName(keys[index])); offset != offsets_.cend())
                plan.steps.append({ index, *offset, keepsTexts_ || isInWords(keys[index]) });
        }
    }
    return plan.steps;
}

void FieldTable::fill(void *record, const Value &dictionary) const
{
    const QList<Value> values = dictionary.values();
    for (const auto &[index, offset, keepsText] : stepsFor(dictionary.keys())) {
        QString text = keepsText ? values[index].text() : scalarText(values[index]);
        if (text.isEmpty())
            continue;
        *reinterpret_cast<QString *>(static_cast<char *>(record) + offset)
            = keepsTexts_ ? std::move(text) : withQuotes(std::move(text));
    }
}

QString Utilities::checkString(const Value &dictionary, QByteArrayView key)
{
    const QString text = isInWords(key) ? dictionary[key].text() : scalarText(dictionary[key]);
    return text.isNull() ? QString("") : text;
}

bool Utilities::checkStr(const Value &dictionary, QByteArrayView key)
{
    const Value value = dictionary[key];
    return value.isNull() || value.isText() || value.isNumber();
}

QStringList textsFrom(const Value &list)
{
    QStringList texts;
    for (const Value &element : list.elements()) {
        if (const QString text = element.text(); !text.isNull())
            texts.append(withQuotes(text));
    }
    return texts;
}

QHash<QString, QStringList> listsFrom(const Value &dictionary)
{
    QHash<QString, QStringList> lists;
    for (const auto &[key, list] : dictionary.entries())
        lists.insert(withQuotes(QString::fromUtf8(key)), textsFrom(list));
    return lists;
}

Value dictionaryFrom(const Value &value)
{
    return value.isDictionary() ? value : Value();
}

void logIndexOutOfRange()
{
    VLLogger::logIncident(VLLogger::LogType::IndexOutOfRange, "Crash_array_outOfRange:");
}
