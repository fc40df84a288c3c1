/*
 * Turns a page's template and its data into the list of component dictionaries to draw.
 * layoutInfo() either hands out the template's own list or assembles one with a component for each
 * known entry of the data. Each component is looked up by key, first in the template and then in
 * the bundled library, and a copy gets its tags and data positions filled in.
 */
#include "cms/templates/engine.h"

#include "base/files.h"
#include "core/support/data.h"

#include <QRegularExpression>

namespace TempleteEngine {

static constexpr auto Library = "compo_templetes_for_iphone";
static constexpr auto CanvasKey = "1000+scroll";
static constexpr int CanvasTag = 2000;

Value bundleFile(const QString &name)
{
    // Neither a slash nor a leading dot matches, so a name can't lead out of the "cms/" folder.
    static const QRegularExpression plainName(R"(\A[\w-]+(\.\w+)*\z)");
    if (!plainName.match(name).hasMatch())
        return {};

    // Keeps what was read for the life of the program. A path that isn't found is not stored, so
    // it is looked up again on the next call.
    static QHash<QString, Value> files;
    if (const auto known = files.constFind(name); known != files.cend())
        return *known;
    const QString path = Files::resource("cms/" + (name.contains('.') ? name : name + ".json"));
    return path.isNull() ? Value() : files[name] = Value::fromJson(Files::read(path));
}

Value templeteForData(const Value &pageData, const Value &fallback)
{
    // The template is JSON written as text inside the page's JSON, so it needs a parse of its own.
    const Value own = Value::fromJson(pageData.at("templetInfo.0.content").text().toUtf8());
    return own.isDictionary() ? own : fallback;
}

bool isDataDrive(const Value &templete)
{
    return templete["templete_info"]["drive_mode"].text() == "data_drive";
}

Value compoDicForComponentID(const QString &key, const Value &templete)
{
    // The canvas has a key of its own in the template, but is an ordinary entry of the library. An
    // empty dictionary counts as none, and the library steps in.
    const Value own = key == CanvasKey ? templete["canvas_templete"] : templete["component_templetes"][key.toUtf8()];
    return own.isDictionary() && own.count() > 0 ? own : bundleFile(Library)[key.toUtf8()];
}

namespace {

// The numbers that a component's template leaves open. A key whose number is missing is taken out.
struct Indices {
    int tag;
    std::optional<int> parentTag = {};
    std::optional<int> tagAbove = {};
    std::optional<int> entry = {};
};

}

static void fillIndex(Value &compoDic, const char *key, std::optional<int> index)
{
    QString text = compoDic[key].text();
    if (!VLFunction::checkStringValid(text))
        return;
    // The text is the server's: anything else in it that looks like a conversion stays as it is.
    static const QRegularExpression placeholder("%l{0,2}[diu]");
    // Only the first placeholder is filled: with index 2, "ret.%d.name" becomes "ret.2.name". A
    // text without one stays whole, as long as there is an index.
    if (const auto match = placeholder.match(text); index && match.hasMatch())
        text.replace(match.capturedStart(), match.capturedLength(), QString::number(*index));
    compoDic.set(key, index ? Value(text) : Value());
}

static Value addIndexToCompoDic(Value compoDic, const Indices &indices)
{
    fillIndex(compoDic, "tag", indices.tag);
    fillIndex(compoDic, "add_totag", indices.parentTag);
    fillIndex(compoDic, "depen_totag", indices.tagAbove);
    fillIndex(compoDic, "data_source", indices.entry);
    fillIndex(compoDic, "header_data_source", indices.entry);
    return compoDic;
}

static QString componentKeyOf(const Value &entry)
{
    // Id "166" with model "a" gives "166+a", the same form as CanvasKey.
    const QString id = entry["component_id"].text();
    const QString model = entry.at("content.conf.model_name").text();
    return VLFunction::checkStringValid(model) ? id + '+' + model : id;
}

static QList<Value> assembleFormalTemplete(const Value &templete, const Value &pageData)
{
    const QList<Value> entries = pageData["ret"].elements();
    // Without entries not even the canvas is laid out.
    if (entries.isEmpty())
        return {};

    QList<Value> layout { addIndexToCompoDic(compoDicForComponentID(CanvasKey, templete), { CanvasTag }) };
    std::optional<int> tagAbove;
    for (int entry = 0; entry < entries.size(); ++entry) {
        const Value compoDic = compoDicForComponentID(componentKeyOf(entries[entry]), templete);
        if (!compoDic)
            continue;
        // The canvas is already in the list, so the first component gets 2001. An unknown entry
        // uses up no tag but keeps its place in the data: if the second of three is unknown, the
        // others get tags 2001 and 2002 with data positions 0 and 2.
        const int tag = CanvasTag + int(layout.size());
        layout.append(addIndexToCompoDic(compoDic, { tag, CanvasTag, tagAbove, entry }));
        tagAbove = tag;
    }
    return layout;
}

QList<Value> layoutInfo(const Value &templete, const Value &pageData)
{
    return isDataDrive(templete) ? assembleFormalTemplete(templete, pageData) : templete["layoutInfo"].elements();
}

}
