/*
 * Turns a vCard file into a list of contacts, on a worker. The bytes are first joined into whole
 * lines, then each line is split into name, parameters and value parts, and added to the contact
 * that the latest BEGIN started. Names are settled only after the last line, since a card may give
 * its fields in any order.
 */
#include "device/contacts.h"

#include "base/configuration.h"
#include "base/files.h"

#include <QRegularExpression>

namespace device {

namespace {

// "item1.TEL;TYPE=CELL:138 0000 0000"
struct CardLine {
    QString name; // In capitals, as are the parameters.
    QString parameters;
    QStringList parts; // Of the value, without the empty ones.
};

bool isQuotedPrintable(const QByteArray &line)
{
    return line.left(line.indexOf(':')).toUpper().contains("QUOTED-PRINTABLE");
}

// A line goes on in one that begins with a blank; a quoted-printable one after a final "=".
QList<QByteArray> unfoldedLines(QByteArray file)
{
    if (file.startsWith("\xEF\xBB\xBF"))
        file.remove(0, 3);
    QList<QByteArray> lines;
    for (const QByteArray &line : file.replace("\r\n", "\n").split('\n')) {
        // Tested before the blank, so that a quoted-printable line keeps a blank its next piece
        // begins with. The check of the encoding spares other values that merely end in "=", such
        // as padded Base64.
        if (!lines.isEmpty() && lines.last().endsWith('=') && isQuotedPrintable(lines.last()))
            lines.last().replace(lines.last().size() - 1, 1, line);
        else if (!lines.isEmpty() && (line.startsWith(' ') || line.startsWith('\t')))
            lines.last() += line.sliced(1);
        else
            lines.append(line);
    }
    return lines;
}

// Splits at each bare ";" and resolves backslashes: "a\;b;;c\nd" gives "a;b" and "c d". A lone
// backslash at the end stays.
QStringList partsOfValue(const QString &value)
{
    QStringList parts { QString() };
    for (qsizetype at = 0; at < value.size(); ++at) {
        if (value[at] == '\\' && at + 1 < value.size()) {
            const QChar escaped = value[++at];
            parts.last() += escaped.toLower() == 'n' ? QChar(' ') : escaped;
        } else if (value[at] == ';') {
            parts.emplaceBack();
        } else {
            parts.last() += value[at];
        }
    }
    parts.removeAll(QString());
    return parts;
}

CardLine cardLineFrom(const QByteArray &line)
{
    const qsizetype colon = line.indexOf(':');
    // An empty card line has no parts, so addLineTo() ignores it.
    if (colon < 0)
        return {};
    const QString head = QString::fromUtf8(line.first(colon)).toUpper();
    const QByteArray value = line.sliced(colon + 1);
    // "item1.TEL;TYPE=CELL" gives the name "TEL" and the parameters "TYPE=CELL". Quoted-printable
    // is decoded as bytes before UTF-8 is read, because one character may span several of them.
    return { head.section(';', 0, 0).section('.', -1), head.section(';', 1),
        partsOfValue(QString::fromUtf8(isQuotedPrintable(line) ? value.percentDecoded('=') : value)) };
}

QString phoneLabel(const QString &parameters)
{
    // Comes first, so a number marked both WORK and CELL is a mobile one.
    if (parameters.contains("CELL"))
        return "手机";
    return parameters.contains("WORK") ? "工作" : parameters.contains("HOME") ? "住宅" : "电话";
}

void addLineTo(Contact &contact, const CardLine &line)
{
    using enum ContactProperty::Kind;
    static const QRegularExpression scheme("^tel:", QRegularExpression::CaseInsensitiveOption);
    if (line.parts.isEmpty())
        return;
    // FN wins wherever it stands: it replaces a name taken from N, while N only fills a gap.
    if (line.name == "FN" || (line.name == "N" && contact.name.isEmpty()))
        contact.name = line.parts.join(' ');
    else if (line.name == "TEL")
        contact.properties.append({ Phone, phoneLabel(line.parameters), QString(line.parts.first()).remove(scheme) });
    else if (line.name == "EMAIL")
        contact.properties.append({ Mail, "电子邮件", line.parts.first() });
    else if (line.name == "ADR")
        contact.properties.append({ Address, "地址", line.parts.join(' ') });
    else if (line.name == "BDAY")
        contact.properties.append({ Birthday, "生日", line.parts.first() });
}

}

QList<Contact> contactsFromVCard(const QByteArray &file)
{
    QList<Contact> contacts;
    for (const QByteArray &bytes : unfoldedLines(file)) {
        const CardLine line = cardLineFrom(bytes);
        // Lines before the first BEGIN belong to no contact and are dropped.
        if (line.name == "BEGIN")
            contacts.emplaceBack();
        else if (!contacts.isEmpty())
            addLineTo(contacts.last(), line);
    }
    // A card with only a number is named after that number. This must precede the removal below,
    // which would otherwise drop it.
    for (Contact &contact : contacts) {
        if (contact.name.isEmpty() && !contact.properties.isEmpty())
            contact.name = contact.properties.first().value;
    }
    contacts.removeIf([](const Contact &contact) { return contact.name.isEmpty(); });
    return contacts;
}

void loadContacts(Action<const QList<Contact> &> loaded)
{
    const auto read = [] {
        const QString own = Configuration::value("device.contacts").text();
        return contactsFromVCard(Files::read(own.isEmpty() ? Files::resource("contacts.vcf") : own));
    };
    inBackground(read, loaded);
}

}
