/*
 * Splits urlencoded text into fields and looks them up by name, with the query taking precedence
 * over the form.
 */
#include "sampleshop/http/request.h"

namespace sampleshop {

static QString unescape(QByteArray text)
{
    // Plus signs go first: afterwards a "+" that was sent as "%2B" would turn into a space as
    // well.
    return QString::fromUtf8(QByteArray::fromPercentEncoding(text.replace('+', ' ')));
}

QList<Field> parseFields(const QByteArray &text)
{
    QList<Field> fields;
    // Empty text yields one empty piece, which is skipped, so the list stays empty.
    for (const QByteArray &piece : text.split('&')) {
        if (const qsizetype equals = piece.indexOf('='); equals >= 0)
            fields.append({ unescape(piece.left(equals)), unescape(piece.mid(equals + 1)) });
        else if (!piece.isEmpty())
            fields.append({ unescape(piece), "" });
    }
    return fields;
}

const Field *findField(const QList<Field> &fields, const QString &name)
{
    const auto found = std::ranges::find(fields, name, &Field::name);
    // Points into the caller's list, so it is good until that list changes or goes.
    return found == fields.end() ? nullptr : &*found;
}

bool Request::has(const QString &name) const
{
    return findField(query, name) || findField(form, name);
}

QString Request::value(const QString &name) const
{
    // The first field of that name decides even if it is empty: "a=" in the query hides "a=5" in
    // the form.
    for (const QList<Field> *fields : { &query, &form }) {
        if (const Field *field = findField(*fields, name))
            return field->value;
    }
    return {};
}

bool Request::isFor(const QString &target) const
{
    // "list_cart" is compared with the action, "/img/" covers "/img/a.png", and "/img" fits that
    // one path.
    if (!target.startsWith('/'))
        return action() == target;
    return target.endsWith('/') ? path.startsWith(target) : path == target;
}

}
