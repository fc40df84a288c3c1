/*
 * Resolves a component's keys into texts, numbers, colours, links and pictures. The raw value
 * comes from compoDic, and its prefix decides whether a plug-in, a path into data or a literal
 * supplies the result. The typed getters build on text(), while dataOf() keeps lists and
 * dictionaries whole.
 */
#include "cms/templates/component.h"

#include "cms/templates/engine.h"
#include "cms/templates/forms.h"
#include "cms/templates/plug_ins.h"
#include "core/support/links.h"

static constexpr QLatin1String Local("local.");
static constexpr QLatin1String Cms("cms.");
static constexpr QLatin1String PlugIn("plugin.");

static QString localValueOf(const QString &value)
{
    const qsizetype start = value.indexOf(Local);
    return start < 0 ? QString() : value.sliced(start + Local.size());
}

static QString cmsPathOf(const QString &value)
{
    // Without a default indexOf gives -1, and left(-1) returns the whole value. "cms.a.local.D" is
    // cut at 5 to "cms.a", which leaves "a".
    return value.startsWith(Cms) ? value.left(value.indexOf('.' + Local)).mid(Cms.size()) : QString();
}

static Value valueForCMSPath(const QString &value, const Value &data)
{
    const QString path = cmsPathOf(value);
    const Value found = path.isEmpty() ? Value() : data.at(path);
    return found.isNumber() ? Value(found.text()) : found;
}

// The name and the argument.
static QStringList piecesOfPlugInValue(const QString &value)
{
    return value.sliced(PlugIn.size()).remove(' ').split(':');
}

static Value valueForPlugIn(const QString &value, const Value &data)
{
    const QStringList pieces = piecesOfPlugInValue(value);
    return data && pieces.size() == 2 ? CMSPlugIn::call(pieces[0], valueForCMSPath(pieces[1], data)) : Value();
}

// An empty text in the data counts as missing and gives way to the default. A plug-in's result has
// no such default.
QString CMSComponent::text(const QString &key) const
{
    const QString value = compoDic.at(key).text();
    if (value.startsWith(PlugIn))
        return valueForPlugIn(value, data).text();
    const QString found = valueForCMSPath(value, data).text();
    return found.isEmpty() ? localValueOf(value) : found;
}

Value CMSComponent::dataOf(const QString &key) const
{
    const QString value = compoDic.at(key).text();
    if (value.startsWith(PlugIn))
        return valueForPlugIn(value, data);
    // A default after a path is not used if there is data. Without data, the literal is taken as
    // the name of a bundled file.
    if (data && !cmsPathOf(value).isEmpty())
        return valueForCMSPath(value, data);
    return TempleteEngine::bundleFile(localValueOf(value));
}

qint64 CMSComponent::integer(const QString &key, qint64 fallback) const
{
    const QString value = text(key);
    return value.isEmpty() ? fallback : integerOf(value);
}

double CMSComponent::real(const QString &key, double fallback) const
{
    const QString value = text(key);
    return value.isEmpty() ? fallback : realOf(value);
}

QColor CMSComponent::color(const QString &key) const
{
    return TempleteEngine::combineColorForString(text(key));
}

std::optional<graphics::Font> CMSComponent::font(const QString &key) const
{
    return TempleteEngine::combineFontForString(text(key));
}

QString CMSComponent::link() const
{
    const QString head = text("link_url");
    const QString property = text("link_property");
    if (head.isEmpty() && property.isEmpty())
        return {};
    const QString link = (head.isEmpty() ? "cms://page_id=" : head) + property;
    const QString sequence = text("sequence");
    return sequence.isEmpty() ? link : link + "&seq=" + sequence;
}

CMSComponent::Picture CMSComponent::picture() const
{
    QString value = compoDic["image_url"].text();
    // If the plug-in returns a text, that is read as a value in its turn; otherwise its own
    // argument is, so "plugin.NAME:cms.a" falls back to "cms.a".
    if (value.startsWith(PlugIn)) {
        const Value replacement = valueForPlugIn(value, data);
        value = replacement.isText() ? replacement.text() : piecesOfPlugInValue(value).value(1);
    }
    const QString local = localValueOf(value);
    const QString url = valueForCMSPath(value, data).text();
    // A literal that is a web address can't be a picture's name, so it serves as the default for
    // the url.
    if (VLFunction::isWebAddress(local))
        return { {}, url.isEmpty() ? local : url };
    return { local, url };
}

// A component without the key is not collapsed. With it, a missing source or a list or dictionary
// of no entries collapses it.
bool CMSComponent::isCollapsed() const
{
    if (compoDic["source_depen"].text().isEmpty())
        return false;
    const Value source = dataOf("source_depen");
    return !source || ((source.isList() || source.isDictionary()) && source.count() == 0);
}
