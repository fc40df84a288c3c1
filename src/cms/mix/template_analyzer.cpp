/*
 * Reads the value language of a channel's templates. A value is split into a path, which is looked
 * up in the page's data, and a literal, which stands in if nothing is found. Plug-in values take a
 * separate way, through getUseableValueForPlugin.
 */
#include "cms/mix/template_analyzer.h"

#include "cms/templates/forms.h"

namespace TemplateAnalyzer {

static constexpr QLatin1String LiteralMark("local.");
static constexpr QLatin1String PathMark("mix.");
static constexpr QLatin1String PluginMark("plugin.");

// An empty key counts as an empty value. For "mix.a.b.local.None" the data's "a.b" is tried first,
// then "None".
Value getUseableValueInCompoDic(const Value &compoDic, const QString &key, const Value &dataSource)
{
    const QString value = key.isEmpty() ? QString() : compoDic.at(key).text();
    const Value found = getValueForMIXPath(value, dataSource);
    return found ? found : Value(localValueOfCompoValue(value));
}

QString localValueOfCompoValue(const QString &value)
{
    const qsizetype mark = value.indexOf(LiteralMark);
    return mark < 0 ? QString() : value.sliced(mark + LiteralMark.size());
}

QString mixPathOfCompoValue(const QString &value)
{
    if (!value.startsWith(PathMark))
        return {};
    const qsizetype literal = value.indexOf(LiteralMark);
    // The literal starts after the path's dot, which goes too: in "mix.a.local.D" it is at 6, and
    // first(5) leaves "mix.a". After "mix." it can't start before 4, so the length stays positive.
    return (literal < 0 ? value : value.first(literal - 1)).mid(PathMark.size());
}

QString valueFromString(const QString &text, const QString &cliphead)
{
    if (text.isEmpty() || cliphead.isEmpty())
        return {};
    return text.startsWith(cliphead) ? text.sliced(cliphead.size()) : text;
}

Value getValueForMIXPath(const QString &value, const Value &dataSource)
{
    const QString path = mixPathOfCompoValue(value);
    const Value found = path.isEmpty() ? Value() : dataSource.at(path);
    // Numbers become text, so that callers needn't handle them as a kind of their own.
    return found.isNumber() ? Value(found.text()) : found;
}

Value getUseableValueForPlugin(const QString &value, const Value &dataSource)
{
    if (!value.startsWith(PluginMark) || !dataSource)
        return {};
    // Spaces go before the split. A second colon, even in a default, makes three parts and gives
    // no value.
    const QStringList parts = valueFromString(value, PluginMark).remove(' ').split(':');
    const bool isKnown = parts.size() == 2 && parts[0] == "getValue_Y";
    return isKnown ? MIXPlugin::getValue_Y(getValueForMIXPath(parts[1], dataSource)) : Value();
}

QColor combineColorForString(const QString &text)
{
    return text.startsWith('[') ? QColor() : TempleteEngine::combineColorForString(text);
}

graphics::LineBreak getBreakmodeFormClipString(const QString &word)
{
    using enum graphics::LineBreak;
    return word == "clip" ? Clip : word == "head" ? CutHead : word == "middle" ? CutMiddle : CutTail;
}

}

Value MIXPlugin::getValue_Y(const Value &dictionary)
{
    return dictionary["is_display"];
}
