/*
 * Reads XML property lists into Values and writes them back. Each read function begins at the
 * start of an element and leaves the reader at its end, which is what lets them call each other
 * for nested values. Errors are raised on the shared reader: that ends all loops, and the
 * outermost function asks for them once. The writer leaves out what a property list can't hold.
 */
#include "base/value.h"

#include <QXmlStreamReader>

// Reading is recursive, so this bounds the stack that a file can use. The root value is at level
// 1.
static constexpr int DeepestLevel = 256;

static Value readValue(QXmlStreamReader &xml, int level);

static Value readList(QXmlStreamReader &xml, int level)
{
    Value list = Value::list();
    while (xml.readNextStartElement())
        list.append(readValue(xml, level + 1));
    return list;
}

static Value readDictionary(QXmlStreamReader &xml, int level)
{
    Value dictionary = Value::dictionary();
    while (xml.readNextStartElement()) {
        // The name must be taken first, because reading the text moves on to the end of the
        // element.
        const bool isKey = xml.name() == u"key";
        const QByteArray key = xml.readElementText().toUtf8();
        // A key right before the end of the dictionary finds no element here and is an error as
        // well.
        if (isKey && xml.readNextStartElement())
            dictionary.set(key, readValue(xml, level + 1));
        else
            xml.raiseError("Keys and values must take turns");
    }
    return dictionary;
}

static Value readScalar(QXmlStreamReader &xml)
{
    const QString kind = xml.name().toString();
    const QString text = xml.readElementText();
    // Dates and data aren't decoded. They stay the text that the file has, and would be written
    // back as strings.
    if (kind == "string" || kind == "date" || kind == "data")
        return text.isNull() ? "" : text;
    if (kind == "true" || kind == "false")
        return kind == "true";

    bool isNumber = false;
    Value number;
    if (kind == "integer")
        number = text.toLongLong(&isNumber);
    else if (kind == "real")
        number = text.toDouble(&isNumber);
    // Elements of an unknown kind end up here too, as does an integer beyond 64 bits.
    if (!isNumber)
        xml.raiseError("Not a value");
    return number;
}

// Begins at the start of an element and stops at its end.
static Value readValue(QXmlStreamReader &xml, int level)
{
    if (level > DeepestLevel) {
        xml.raiseError("Nested too deeply");
        return {};
    }
    if (xml.name() == u"array")
        return readList(xml, level);
    return xml.name() == u"dict" ? readDictionary(xml, level) : readScalar(xml);
}

Value Value::fromPropertyList(const QByteArray &bytes)
{
    QXmlStreamReader xml(bytes);
    if (!xml.readNextStartElement() || xml.name() != u"plist")
        return {};
    // The plist element is read as if it were a list, whose one element is the root. None or
    // several make the text invalid.
    const Value roots = readList(xml, 0);
    return xml.hasError() || roots.count() != 1 ? Value() : roots[0];
}

// One character that XML forbids would make the whole file unreadable. A bare return would be read as a line feed.
static QByteArray escaped(QString text)
{
    text.removeIf(
        [](QChar unit) { return (unit < u' ' && !QStringView(u"\t\n\r").contains(unit)) || unit >= u'\xfffe'; });
    // The return is replaced last; before the escaping, the ampersand of its "&#13;" would itself
    // be escaped.
    return text.toHtmlEscaped().toUtf8().replace('\r', "&#13;");
}

static bool isWritable(const Value &value)
{
    return value && !value.object();
}

// A null in a list is dropped, so the elements after it move up: 1, null, 2 becomes 1, 2. Flags
// come before the other scalars, which would write them as integers.
static void write(QByteArray &xml, const Value &value, const QByteArray &indent)
{
    if (value.isList()) {
        xml += indent + "<array>\n";
        for (const Value &element : value.elements())
            write(xml, element, indent + '\t');
        xml += indent + "</array>\n";
    } else if (value.isDictionary()) {
        xml += indent + "<dict>\n";
        for (const auto &[key, entry] : value.entries()) {
            // The same test decides below whether the value is written. A key without its value
            // would make the file unreadable.
            if (isWritable(entry))
                xml += indent + "\t<key>" + escaped(QString::fromUtf8(key)) + "</key>\n";
            write(xml, entry, indent + '\t');
        }
        xml += indent + "</dict>\n";
    } else if (value.isFlag()) {
        xml += indent + (value.flag() ? "<true/>\n" : "<false/>\n");
    } else if (isWritable(value)) {
        const QByteArray kind = value.isText() ? "string" : value.isReal() ? "real" : "integer";
        xml += indent + '<' + kind + '>' + escaped(value.text()) + "</" + kind + ">\n";
    }
}

QByteArray Value::propertyList() const
{
    QByteArray xml = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n";
    write(xml, *this, {});
    return xml + "</plist>\n";
}
