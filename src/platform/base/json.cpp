/*
 * Turns JSON text into a tree of Values and writes such a tree back. simdjson parses the whole
 * text first, then a JsonReader walks the parsed document from the root down. If the parser
 * stumbles over a number, the text is mended and parsed once more. A reader serves one document
 * only, because its tables hold views into the parser's memory. Writing is one recursive function
 * that appends to a single byte array.
 */
#include "base/value.h"

#include <simdjson.h>

#include <array>
#include <cmath>
#include <mutex>
#include <unordered_map>

// Turns one parsed document into Values. Replies are long lists of similar records, and allocating is what costs,
// so whatever repeats is made once: lists of keys, and short texts such as "0".
class JsonReader {
public:
    Value read(simdjson::dom::element element)
    {
        using Type = simdjson::dom::element_type;
        switch (element.type()) {
        case Type::STRING:
            return text(element.get_string().value_unsafe());
        case Type::OBJECT:
            return dictionary(element.get_object().value_unsafe());
        case Type::ARRAY:
            return list(element.get_array().value_unsafe());
        case Type::INT64:
            return qint64(element.get_int64().value_unsafe());
        case Type::UINT64:
            // The parser uses this type for integers above the signed 64-bit range, which Value
            // has no number for. 9223372036854775808 becomes a text with all its digits.
            return QString::number(element.get_uint64().value_unsafe());
        case Type::DOUBLE:
            return element.get_double().value_unsafe();
        case Type::BOOL:
            return element.get_bool().value_unsafe();
        default:
            return nullptr;
        }
    }

private:
    // The keys of a dictionary. A key that comes twice keeps its first place and its last value.
    struct Shape {
        QList<QByteArray> keys;
        // {"a":1,"b":2,"a":3} has the keys a and b, and the places 0, 1, 0.
        std::vector<qsizetype> places; // For each field as it came.
    };

    struct ShortText {
        std::string_view bytes;
        QString text = QStringLiteral("");
    };

    // -1 unless it has one to three digits, and no zero in front of others.
    static int smallNumber(std::string_view bytes)
    {
        // "0" and "42" pass. "007" must not, since as a number it would come back as "7".
        if (bytes.empty() || bytes.size() > 3 || (bytes.size() > 1 && bytes.front() == '0'))
            return -1;
        int number = 0;
        for (const char byte : bytes) {
            if (byte < '0' || byte > '9')
                return -1;
            number = number * 10 + (byte - '0');
        }
        return number;
    }

    QString text(std::string_view bytes)
    {
        constexpr size_t Short = 8;
        if (bytes.size() > Short)
            return QString::fromUtf8(bytes.data(), qsizetype(bytes.size()));

        if (const int number = smallNumber(bytes); number >= 0)
            return Value::integerText(number);

        size_t hash = 0;
        for (const char byte : bytes)
            hash = hash * 31 + uchar(byte);
        // A short text can be in one slot only, and a newcomer with the same remainder replaces
        // what is there. "ab" hashes to 97 * 31 + 98 = 3105 and goes to slot 33.
        ShortText &known = shortTexts_[hash % shortTexts_.size()];
        if (known.bytes != bytes)
            known = { bytes, QString::fromUtf8(bytes.data(), qsizetype(bytes.size())) };
        return known.text;
    }

    Value list(simdjson::dom::array array)
    {
        QList<Value> elements;
        elements.reserve(qsizetype(array.size()));
        for (const simdjson::dom::element element : array)
            elements.append(read(element));
        return Value::list(elements);
    }

    Value dictionary(simdjson::dom::object object)
    {
        // Reading a field may add further shapes. This reference survives that, because an
        // unordered_map doesn't move its elements when it grows.
        const Shape &shape = shapeOf(object);
        QList<Value> values;
        values.reserve(shape.keys.size());
        auto place = shape.places.begin();
        for (const simdjson::dom::key_value_pair field : object) {
            // A place equal to the number of values so far belongs to a key that is new in this
            // record. A smaller one means a repeated key.
            if (*place == values.size())
                values.append(read(field.value));
            else
                values[*place] = read(field.value);
            ++place;
        }
        return Value::dictionaryOf(shape.keys, std::move(values));
    }

    const Shape &shapeOf(simdjson::dom::object object)
    {
        allKeys_.clear();
        // The separator keeps the keys "ab", "c" apart from "a", "bc". The same keys in another
        // order make a shape of their own.
        for (const simdjson::dom::key_value_pair field : object)
            allKeys_.append(field.key).push_back('\xff'); // Never part of UTF-8.

        const auto [found, isNew] = shapes_.try_emplace(allKeys_);
        Shape &shape = found->second;
        if (isNew) {
            for (const simdjson::dom::key_value_pair field : object)
                addKey(shape, field.key);
        }
        return shape;
    }

    // Shapes are built one at a time, so lastShape tells whether this shape already has the key.
    // The bytes of a name are copied once and then shared by the shapes that use it.
    void addKey(Shape &shape, std::string_view name)
    {
        Key &key = keys_[name];
        if (!key.lastShape)
            key.name = QByteArray(name.data(), qsizetype(name.size()));
        if (std::exchange(key.lastShape, &shape) != &shape) {
            key.place = shape.keys.size();
            shape.keys.append(key.name);
        }
        shape.places.push_back(key.place);
    }

    struct Key {
        QByteArray name;
        const Shape *lastShape = nullptr;
        qsizetype place = 0; // In that shape.
    };

    // The views point into the parser's buffer, so the reader must be gone before that parser
    // parses again.
    std::unordered_map<std::string_view, Key> keys_;
    std::unordered_map<std::string, Shape> shapes_;
    std::string allKeys_;
    std::array<ShortText, 256> shortTexts_;
};

// The parser gives up on an integer beyond 64 bits. In quotes it keeps all its digits, and the reply is saved.
static QByteArray withHugeIntegersQuoted(QByteArrayView json)
{
    QByteArray result;
    // Cuts the text into strings, runs of number characters and single other bytes. Strings are
    // stepped over whole, so digits inside them stay as they are.
    for (qsizetype start = 0, end = 0; start < json.size(); start = end) {
        if (json[end++] == '"') {
            while (end < json.size() && json[end] != '"')
                end += json[end] == '\\' ? 2 : 1;
            end = std::min(end + 1, json.size());
        } else if (json[start] == '-' || std::isdigit(uchar(json[start]))) {
            while (end < json.size() && std::string_view("0123456789+-.eE").find(json[end]) != std::string_view::npos)
                ++end;
        }
        const QByteArrayView token = json.sliced(start, end - start);
        const QByteArrayView digits = token.sliced(token.startsWith('-'));
        constexpr qsizetype SafeDigits = 18;
        bool fits = true;
        // Up to 18 digits always fit. Of the longer ones, -9223372036854775808 still does and
        // stays a number, while 9223372036854775808 gets quotes.
        if (digits.size() > SafeDigits && std::ranges::all_of(digits, [](uchar byte) { return std::isdigit(byte); }))
            std::ignore = token.toLongLong(&fits);
        const QByteArrayView quote = fits ? "" : "\"";
        result.append(quote).append(token).append(quote);
    }
    return result;
}

Value Value::fromJson(const QByteArray &json)
{
    constexpr QByteArrayView ByteOrderMark = "\xef\xbb\xbf";
    const QByteArrayView bytes = QByteArrayView(json).sliced(json.startsWith(ByteOrderMark) ? ByteOrderMark.size() : 0);
    if (bytes.isEmpty())
        return {};

    // One parser keeps its buffers for the next text, unless they are huge: they take 15 times the text, too much for
    // each worker to keep its own. A parser refuses more than 1024 levels.
    constexpr qsizetype Huge = 1 << 20;
    static auto &keptParser = *new simdjson::dom::parser;
    static std::mutex keptParserInUse;
    // Whoever gets the lock holds it until the return, since the document being read lies in the
    // parser. Others don't wait but use a parser of their own.
    std::unique_lock lock(keptParserInUse, std::defer_lock);
    simdjson::dom::parser passingParser;
    simdjson::dom::parser &parser = bytes.size() < Huge && lock.try_lock() ? keptParser : passingParser;

    auto root = parser.parse(bytes.data(), size_t(bytes.size()));
    if (root.error() == simdjson::NUMBER_ERROR) {
        // This text may go at the end of the block, because the parser keeps the unpacked strings
        // in its own buffer.
        const QByteArray mended = withHugeIntegersQuoted(bytes);
        root = parser.parse(mended.data(), size_t(mended.size()));
    }
    // An error anywhere gives an absent Value, never a part of the document.
    return root.error() ? Value() : JsonReader().read(root.value_unsafe());
}

static void writeText(QByteArray &json, const QByteArray &text)
{
    constexpr std::string_view Special = "\"\\\n\r\t";
    constexpr std::string_view Letters = "\"\\nrt";
    json += '"';
    for (const char byte : text) {
        // The two tables run in step: a line feed is at index 2 of the first, and index 2 of the
        // second is n. The cast below matters for bytes from 0x80 on, which a signed char would
        // make negative and so pass off as control characters.
        if (const size_t index = Special.find(byte); index != std::string_view::npos)
            json.append('\\').append(Letters[index]);
        else if (uchar(byte) < ' ')
            json.append("\\u00").append(QByteArray(1, byte).toHex());
        else
            json += byte;
    }
    json += '"';
}

// Flags count as numbers too, so they are asked for first; otherwise true would be written as 1.
// Infinity, an object or an absent value becomes null.
static void write(QByteArray &json, const Value &value)
{
    if (value.isText()) {
        writeText(json, value.text().toUtf8());
    } else if (value.isFlag()) {
        json += value.flag() ? "true" : "false";
    } else if (value.isNumber() && std::isfinite(value.real())) {
        json += value.text().toLatin1();
    } else if (value.isList()) {
        json += '[';
        for (bool isFirst = true; const Value &element : value.elements()) {
            json += std::exchange(isFirst, false) ? "" : ",";
            write(json, element);
        }
        json += ']';
    } else if (value.isDictionary()) {
        json += '{';
        for (bool isFirst = true; const auto &[key, entry] : value.entries()) {
            json += std::exchange(isFirst, false) ? "" : ",";
            writeText(json, key);
            json += ':';
            write(json, entry);
        }
        json += '}';
    } else {
        json += "null";
    }
}

QByteArray Value::json() const
{
    QByteArray json;
    write(json, *this);
    return json;
}
