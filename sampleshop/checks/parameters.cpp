/*
 * Checks a request's query, form and uploaded files against the list of parameters an action
 * expects, and returns the faults as text. checkParameters() first flattens all three into one
 * list of Given. It then goes over that list twice: faultOf() looks for a rule for each given
 * field, and afterwards each required rule looks for a field that fills it. Both directions match
 * names through isNamed().
 */
#include "sampleshop/checks/parameters.h"

#include <QRegularExpression>

namespace sampleshop {

Parameter required(const QString &name, Kind kind, Place place)
{
    return { name, kind, place, true };
}

Parameter optional(const QString &name, Kind kind, Place place)
{
    return { name, kind, place, false };
}

Parameters inForm(Parameters parameters)
{
    for (Parameter &parameter : parameters)
        parameter.place = Place::Body;
    return parameters;
}

namespace {

struct Given {
    Field field;
    Place place;
    bool isFile = false;
};

QList<Given> givenIn(const Request &request)
{
    QList<Given> given;
    for (const Field &field : request.query)
        given.append({ field, Place::Query });
    for (const Field &field : request.form)
        given.append({ field, Place::Body });
    // An upload is judged by its file name, but one without bytes gets an empty value, so it can't
    // fill a required parameter.
    for (const Upload &file : request.files)
        given.append({ { file.name, file.bytes.isEmpty() ? "" : file.fileName }, Place::Body, true });
    return given;
}

bool isNamed(const Parameter &parameter, const QString &name)
{
    // Text that isn't a number converts to 0, so "1712" fits as a cache breaker while "0" and
    // "page" don't.
    if (parameter.name == CacheBreaker)
        return name.toDouble() > 0;
    // "img*" loses its star and fits "img", "img1" and "img_big".
    return parameter.name.endsWith('*') ? name.startsWith(parameter.name.chopped(1)) : name == parameter.name;
}

bool isOfKind(const Given &given, Kind kind)
{
    // "\z" is the very end, whereas "$" would let a trailing line break through. Eighteen digits
    // still fit into a qint64. Money takes "12.5" and "12.5000", but not "12.345".
    static const QMap<Kind, QRegularExpression> patterns {
        { Kind::Id, QRegularExpression(R"(^\d{1,18}\z)") },
        { Kind::Ids, QRegularExpression(R"(^\d{1,18}(,\d{1,18})*,?\z)") },
        { Kind::Number, QRegularExpression(R"(^-?\d{1,18}\z)") },
        { Kind::Money, QRegularExpression(R"(^\d{1,12}(\.\d{1,2}0*)?\z)") },
        { Kind::Flag, QRegularExpression(R"(^[01]\z)") },
    };
    // This comes before the test for emptiness, so even an empty upload is wrong for a text
    // parameter, and the other way round.
    if (given.isFile != (kind == Kind::File))
        return false;
    // Text and File have no pattern, so any value will do for them.
    return given.field.value.isEmpty() || !patterns.contains(kind)
        || patterns[kind].match(given.field.value).hasMatch();
}

QString faultOf(const Given &given, const QList<Given> &all, const Parameters &expected)
{
    const QString &name = given.field.name;
    // The first rule that fits decides, so an exact name must stand before a "*" that would also
    // cover it.
    const auto rule = std::ranges::find_if(expected, [&](const Parameter &each) { return isNamed(each, name); });
    if (rule == expected.end())
        return "is unknown";
    if (rule->place != Place::Either && rule->place != given.place)
        return rule->place == Place::Body ? "belongs in the body" : "belongs in the address";
    // Counted by the name as given: "img1" and "img2" under one "img*" are no repetition. The same
    // name once in the address and once in the body isn't one either.
    const auto isSame = [&](const Given &other) { return other.field.name == name && other.place == given.place; };
    if (!name.endsWith("[]") && !rule->mayBeRepeated && std::ranges::count_if(all, isSame) > 1)
        return "comes twice";
    if (given.field.value == "(null)")
        return "is \"(null)\"";
    if (!isOfKind(given, rule->kind))
        return "is of the wrong kind";
    return {};
}

}

QStringList checkParameters(const Request &request, const Parameters &expected)
{
    // "/a?x=1?y=2" is caught, "/a?x=why?" is not, since no name with "=" follows the second mark.
    QStringList faults;
    // A value may hold a "?", but this is a query that was appended to another.
    static const QRegularExpression secondQuery(R"(\?.*\?\w+=)");
    if (request.address.contains(secondQuery))
        faults.append("the address has a second \"?\"");

    const QList<Given> all = givenIn(request);
    for (const Given &given : all) {
        if (const QString fault = faultOf(given, all, expected); !fault.isEmpty())
            faults.append(given.field.name + ' ' + fault);
    }
    for (const Parameter &parameter : expected) {
        // For a name with "*", one filled field among those that fit is enough.
        const auto fills
            = [&](const Given &given) { return isNamed(parameter, given.field.name) && !given.field.value.isEmpty(); };
        if (parameter.isRequired && std::ranges::none_of(all, fills))
            faults.append(parameter.name + " is missing");
    }
    // A name that comes twice is reported at each of its occurrences.
    faults.removeDuplicates();
    return faults;
}

}
