/*
 * Implements a value of changing kind: absent, null, flag, integer, real, text, object, list or
 * dictionary. Reading never fails: asking for the wrong kind converts where that makes sense, and
 * otherwise gives zero, a null text or an absent Value. Lists and dictionaries are shared between
 * copies until one of them is changed. The functions at the end read numbers and flags from the
 * beginning of a text, and the conversions above rely on them.
 */
#include "base/value.h"

#include <QStringTokenizer>

#include <charconv>
#include <cmath>
#include <limits>

// What a list or a dictionary holds. The keys stand apart, so that all records of a reply share one list of them.
struct Value::Items : QSharedData {
    Items(bool isDictionary, const QList<QByteArray> &keys, QList<Value> values)
        : isDictionary(isDictionary)
        , keys(keys)
        , values(std::move(values))
    {
    }

    qsizetype indexOf(QByteArrayView key) const
    {
        // A plain search from the front, so the cost of a lookup grows with the number of keys.
        const auto found = std::find_if(keys.begin(), keys.end(), [&](QByteArrayView other) { return other == key; });
        return found == keys.end() ? -1 : found - keys.begin();
    }

    // The keys alone couldn't tell, since an empty dictionary has none either.
    bool isDictionary;
    // In a dictionary, the key at an index belongs to the value at the same index. A list leaves
    // this empty.
    QList<QByteArray> keys;
    QList<Value> values;
};

// These are defined here because they need the complete Items.
Value::Value() = default;
Value::Value(const Value &other) = default;
Value::Value(Value &&other) noexcept = default;
Value::~Value() = default;

// The argument is a copy of its own, so a list can be replaced by one of its own elements.
Value &Value::operator=(Value other) noexcept
{
    data_ = std::move(other.data_);
    return *this;
}

Value::Value(std::nullptr_t)
    : data_(std::in_place_type<std::nullptr_t>)
{
}

Value::Value(bool flag)
    : data_(flag)
{
}

Value::Value(int number)
    : data_(qint64(number))
{
}

Value::Value(qint64 number)
    : data_(number)
{
}

Value::Value(double number)
    : data_(number)
{
}

Value::Value(const QString &text)
    : Value(QString(text))
{
}

Value::Value(QString &&text)
{
    // A null text leaves the Value absent. An empty one that isn't null is a text.
    if (!text.isNull())
        data_.emplace<QString>(std::move(text));
}

Value::Value(const char *text)
    : Value(QString::fromUtf8(text))
{
}

Value::Value(const Ref<Object> &object)
{
    if (object)
        data_ = object;
}

Value Value::list(const QList<Value> &elements)
{
    Value list;
    list.data_.emplace<QSharedDataPointer<Items>>(new Items(false, {}, elements));
    return list;
}

Value Value::dictionary(const QList<Entry> &entries)
{
    Value dictionary = dictionaryOf({}, {});
    // Through set(), so a repeated key keeps its first place and its last value, and absent values
    // are left out.
    for (const auto &[key, value] : entries)
        dictionary.set(key, value);
    return dictionary;
}

// Nothing is checked here: the keys must be distinct, and there must be as many as there are
// values.
Value Value::dictionaryOf(const QList<QByteArray> &distinctKeys, QList<Value> values)
{
    Value dictionary;
    dictionary.data_.emplace<QSharedDataPointer<Items>>(new Items(true, distinctKeys, std::move(values)));
    return dictionary;
}

const Value::Items *Value::items() const
{
    const auto *items = std::get_if<QSharedDataPointer<Items>>(&data_);
    return items ? items->constData() : nullptr;
}

Value::operator bool() const
{
    // Tells whether there is a value, not whether it is true: false and 0 count as present. For
    // the truth there is flag().
    return !isAbsent() && !isNull();
}

bool Value::isAbsent() const
{
    return std::holds_alternative<std::monostate>(data_);
}

bool Value::isNull() const
{
    return std::holds_alternative<std::nullptr_t>(data_);
}

bool Value::isFlag() const
{
    return std::holds_alternative<bool>(data_);
}

bool Value::isReal() const
{
    return std::holds_alternative<double>(data_);
}

bool Value::isNumber() const
{
    return std::holds_alternative<qint64>(data_) || isReal() || isFlag();
}

bool Value::isText() const
{
    return std::holds_alternative<QString>(data_);
}

bool Value::isList() const
{
    return items() && !items()->isDictionary;
}

bool Value::isDictionary() const
{
    return items() && items()->isDictionary;
}

bool Value::operator==(const Value &other) const
{
    // So true equals 1, and 1 equals 1.0. Two integers aren't compared as reals, which would make
    // 9007199254740993 equal to 9007199254740992.
    if (isNumber() && other.isNumber())
        return isReal() || other.isReal() ? real() == other.real() : integer() == other.integer();
    if (isList() && other.isList())
        return items()->values == other.items()->values;
    if (isDictionary() && other.isDictionary()) {
        const auto isEqual = [&](const QByteArray &key) { return (*this)[key] == other[key]; };
        // The order of the keys doesn't matter. As they are distinct and equally many, looking
        // from one side is enough.
        return count() == other.count() && std::ranges::all_of(items()->keys, isEqual);
    }
    // Different kinds are unequal here, so the text "1" isn't the number 1.
    return data_ == other.data_;
}

// The fewest digits that read back as the same number, and no exponent for anything that a shop counts.
static QString realText(double number)
{
    const double size = std::abs(number);
    const bool isPlain = size == 0 || (size >= 1e-7 && size < 1e21);
    // Enough for both formats: within the plain range the longest text has a sign, "0.", six zeros
    // and 17 digits.
    char digits[40];
    const auto format = isPlain ? std::chars_format::fixed : std::chars_format::scientific;
    return QString::fromLatin1(digits, std::to_chars(digits, std::end(digits), number, format).ptr - digits);
}

// Replies are full of flags and small counts. Their texts own nothing, so copying one doesn't even count references.
QString Value::integerText(qint64 number)
{
    constexpr qint64 Small = 1000;
    static const auto *const small = [] {
        auto *texts = new QStringList;
        while (texts->size() < Small)
            texts->append(QString::number(texts->size()));
        return texts;
    }();
    if (number < 0 || number >= Small)
        return QString::number(number);
    // The text points into the table, which is never freed.
    return QString::fromRawData(small->at(number).constData(), small->at(number).size());
}

QString Value::text() const
{
    if (const auto *text = std::get_if<QString>(&data_))
        return *text;
    if (isReal())
        return realText(real());
    return isNumber() ? integerText(integer()) : QString();
}

qint64 Value::integer() const
{
    using Limits = std::numeric_limits<qint64>;
    if (const auto *number = std::get_if<qint64>(&data_))
        return *number;
    if (const auto *number = std::get_if<double>(&data_)) {
        // As a double the limit rounds up to 2^63, so "less than" lets through just what fits. The
        // cast cuts towards zero: -2.7 gives -2.
        if (std::abs(*number) < double(Limits::max()))
            return qint64(*number);
        return std::isnan(*number) ? 0 : *number > 0 ? Limits::max() : Limits::min();
    }
    if (const auto *text = std::get_if<QString>(&data_))
        return integerOf(*text);
    return isFlag() && std::get<bool>(data_);
}

double Value::real() const
{
    if (const auto *number = std::get_if<double>(&data_))
        return *number;
    if (const auto *text = std::get_if<QString>(&data_))
        return realOf(*text);
    return double(integer());
}

bool Value::flag() const
{
    return isText() ? flagOf(std::get<QString>(data_)) : real() != 0;
}

Ref<Object> Value::object() const
{
    const auto *object = std::get_if<Ref<Object>>(&data_);
    return object ? *object : nullptr;
}

Value Value::operator[](QByteArrayView key) const
{
    // A missing key has the index -1, for which QList::value() gives an absent Value.
    return isDictionary() ? items()->values.value(items()->indexOf(key)) : Value();
}

Value Value::operator[](const char *key) const
{
    return (*this)[QByteArrayView(key)];
}

Value Value::operator[](int index) const
{
    return isList() ? items()->values.value(index) : Value();
}

Value Value::at(const QString &path) const
{
    Value found = *this;
    // "items.0.name" goes through a list. An index is first limited to the range from -1 to the
    // count, whose ends are both outside the list; otherwise 4294967296 would shrink to 0 as an
    // int and find the first element.
    for (const QStringView step : path.tokenize(u'.', Qt::SkipEmptyParts)) {
        // On a list, a step that is no number is index 0.
        found = found.isList() ? found[int(std::clamp<qint64>(integerOf(step.toString()), -1, found.count()))]
                               : found[step.toUtf8()];
    }
    return found;
}

int Value::count() const
{
    return items() ? int(items()->values.size()) : 0;
}

QList<Value::Entry> Value::entries() const
{
    QList<Entry> entries;
    // The number of entries so far is also the index of the next value. A list has no keys and
    // gives no entries.
    for (const QByteArray &key : keys())
        entries.append({ key, items()->values[entries.size()] });
    return entries;
}

// The result is const so that a range-based loop over it doesn't copy the shared elements.
const QList<Value> Value::elements() const
{
    return isList() ? items()->values : QList<Value>();
}

const QList<Value> Value::values() const
{
    return isDictionary() ? items()->values : QList<Value>();
}

const QList<QByteArray> Value::keys() const
{
    return items() ? items()->keys : QList<QByteArray>();
}

void Value::set(const QByteArray &key, const Value &value)
{
    Value added = value; // It may be this very dictionary.
    // Whatever else it held is given up.
    if (!isDictionary())
        *this = dictionary();
    // This access isn't const, so Items shared with other Values are copied first and those don't
    // see the change.
    Items &items = *std::get<QSharedDataPointer<Items>>(data_);
    const qsizetype index = items.indexOf(key);
    // An absent value removes the key; a null is stored like any other value.
    if (index >= 0 && added.isAbsent()) {
        items.keys.removeAt(index);
        items.values.removeAt(index);
    } else if (index >= 0) {
        items.values[index] = std::move(added);
    } else if (!added.isAbsent()) {
        items.keys.append(key);
        items.values.append(std::move(added));
    }
}

void Value::append(const Value &value)
{
    // Unlike set(), this takes an absent value too, as an element.
    Value added = value; // It may be this very list.
    if (!isList())
        *this = list();
    std::get<QSharedDataPointer<Items>>(data_)->values.append(std::move(added));
}

static bool isDigitAt(QStringView text, qsizetype index)
{
    // False beyond the end, so the callers needn't check the length.
    return index < text.size() && text[index] >= u'0' && text[index] <= u'9';
}

static qsizetype afterDigits(QStringView text, qsizetype index)
{
    while (isDigitAt(text, index))
        ++index;
    return index;
}

static qsizetype afterSign(QStringView text, qsizetype index = 0)
{
    return index < text.size() && (text[index] == u'-' || text[index] == u'+') ? index + 1 : index;
}

qint64 integerOf(QStringView text)
{
    using Limits = std::numeric_limits<qint64>;
    text = text.trimmed();
    const int sign = text.startsWith(u'-') ? -1 : 1;
    qint64 number = 0;
    // Stops at the first character that is no digit: "12abc" gives 12, and "abc" gives 0.
    for (qsizetype index = afterSign(text); isDigitAt(text, index); ++index) {
        const int digit = text[index].unicode() - u'0';
        // The sign goes into each digit, so that the smallest number, whose positive counterpart
        // doesn't exist, is reached without overflow. Beyond the range the result stays at its
        // limit.
        if (__builtin_mul_overflow(number, 10, &number) || __builtin_add_overflow(number, sign * digit, &number))
            return sign > 0 ? Limits::max() : Limits::min();
    }
    return number;
}

double realOf(QStringView text)
{
    text = text.trimmed();
    qsizetype end = afterDigits(text, afterSign(text));
    if (text.sliced(end).startsWith(u'.'))
        end = afterDigits(text, end + 1);
    // An "e" counts only with digits behind it: "2e3" is 2000, but "2em" is 2.
    if (text.sliced(end).startsWith(u'e', Qt::CaseInsensitive) && isDigitAt(text, afterSign(text, end + 1)))
        end = afterDigits(text, afterSign(text, end + 1));
    constexpr double Largest = std::numeric_limits<double>::max();
    // Something like "1e999" converts to infinity and is brought back to the largest finite
    // number.
    return std::clamp(text.first(end).toDouble(), -Largest, Largest);
}

bool flagOf(QStringView text)
{
    text = text.trimmed();
    // "Yes", "true" and "-1" are true. "no" and "0" aren't, and neither is an empty text.
    return (!text.isEmpty() && QStringView(u"YyTt").contains(text.front())) || integerOf(text) != 0;
}
