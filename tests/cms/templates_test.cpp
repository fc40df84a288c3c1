/*
 * Feeds small pieces of JSON to the template engine and compares what comes out: texts, pictures,
 * links, measures, colours and, at the end, the layout list of a whole page. The tests are largely
 * tables of input and expected output run in one loop. Those that use componentWith share one
 * constant set of data and differ in the single key and value that they give the component. The
 * last test hands a template and a page to layoutInfo instead, and checks its entries in order.
 */
#include "cms/templates/component.h"
#include "cms/templates/engine.h"
#include "cms/templates/forms.h"

using namespace TempleteEngine;

static Value json(const QByteArray &text)
{
    return Value::fromJson(text);
}

// The data is static, so it is parsed once, on the first call. Paths walk it by key and list
// index. The entries plain, numbered and yuanbao differ in apply_id alone: the text -1, the number
// 7 and the text 7.
static CMSComponent componentWith(const char *key, const QString &value)
{
    static const Value data = json(R"({"ret": [{"title": "茶", "count": 12, "empty": "", "list": [], "no": "N",
        "link": "cart://", "url": "http://shop/a.jpg", "floor": {"floor_link_url": "-1", "floor_title": "书"},
        "plain": {"apply_id": "-1", "yb_kill_price": "1", "sale_price": "9"},
        "numbered": {"apply_id": 7, "yb_kill_price": "1", "sale_price": "9"},
        "yuanbao": {"apply_id": "7", "yb_kill_price": "1", "sale_price": "9"}}]})");
    return { Value::dictionary({ { key, value } }), data };
}

TEST(Templates, valuesAreLiteralsPathsOrPlugIns)
{
    // After a leading local. the rest is literal, even if it holds local. again. A later .local.
    // holds the fallback for a path that finds nothing or an empty text: ret has one entry, so
    // index 9 gives Top while index 0 gives 茶. A dictionary such as floor has no text.
    const std::pair<QString, QString> cases[] = {
        { "local.a.local.b", "a.local.b" },
        { "{0,0,1,1}", "" },
        { "cms.ret.0.title", "茶" },
        { "cms.ret.0.count", "12" },
        { "cms.ret.0.floor", "" },
        { "cms.ret.0.title.local.Top", "茶" },
        { "cms.ret.9.title.local.Top", "Top" },
        { "cms.ret.0.empty.local.Top", "Top" },
        { "cms.local.Top", "Top" },
        { "plugin.getPriceValueInCompo166:cms.ret.0.plain", "9" },
        { "plugin.getPriceValueInCompo166:cms.ret.0.numbered", "9" },
        { "plugin.getPriceValueInCompo166 : cms.ret.0.yuanbao", "1" },
        { "plugin.getIs_SKInCompo200:cms.ret.0.no", "0" },
        { "plugin.getIs_SKInCompo200:cms.ret.0.title", "1" },
        { "plugin.getIs_SKInCompo200:cms.ret.0.empty", "" },
        { "plugin.getLinkUrl:cms.ret.0.link", "cart://" },
        { "plugin.getLinkUrl:cms.ret.0.empty", "seckill://page_id=0" },
        { "plugin.getLinkUrl", "" },
        { "plugin.release:cms.ret.0.title", "" },
    };
    // For the price plug-in the JSON type counts: the text 7 as apply_id gives the yb_kill_price
    // 1, but the number 7 gives the sale_price 9, just as -1 does.
    for (const auto &[value, text] : cases)
        EXPECT_EQ(componentWith("text", value).text("text"), text) << value.toStdString();
}

TEST(Templates, missingDataCollapsesAndOnlyOwnFilesAreRead)
{
    // An empty source depends on nothing and keeps the component open, while an empty list or an
    // index past the end collapses it. The same floor entry collapses it through one plug-in but
    // not through the other. A local. file may leave out .json, and a path that climbs with ..
    // counts as missing even if it ends in templete_html.json again.
    const std::pair<QString, bool> cases[] = {
        { "", false },
        { "cms.ret.0.title", false },
        { "cms.ret.0.list", true },
        { "cms.ret.1", true },
        { "plugin.getMoreBtnConfInCompo168:cms.ret.0.floor", true },
        { "plugin.getTitleConfInCompo188GuanList:cms.ret.0.floor", false },
        { "local.templete_html", false },
        { "local.templete_html.json", false },
        { "local.../configuration.json", true },
        { "local.../cms/templete_html.json", true },
    };
    for (const auto &[source, collapses] : cases)
        EXPECT_EQ(componentWith("source_depen", source).isCollapsed(), collapses) << source.toStdString();
}

TEST(Templates, picturesAreNamedOrLoaded)
{
    // A picture is a name and an address. With cms.ret.0.url.local.laba both are filled: the
    // address comes from the data and the name from the fallback.
    const std::pair<QString, CMSComponent::Picture> cases[] = {
        { "local.laba.png", { "laba.png", "" } },
        { "local.http://shop/b.jpg", { "", "http://shop/b.jpg" } },
        { "cms.ret.0.url.local.laba", { "laba", "http://shop/a.jpg" } },
        { "plugin.getImgUrl:cms.ret.0.url", { "", "http://shop/a.jpg" } },
        { "plugin.getImgUrl:cms.ret.0.empty", { "cms_expect.png", "" } },
    };
    for (const auto &[value, picture] : cases)
        EXPECT_TRUE(componentWith("image_url", value).picture() == picture) << value.toStdString();
}

TEST(Templates, linksAreJoinedFromTheirParts)
{
    const std::pair<QByteArray, QString> cases[] = {
        { R"({"link_url": "local.product://pid=", "link_property": "local.7"})", "product://pid=7" },
        { R"({"link_property": "local.7", "sequence": "local.2"})", "cms://page_id=7&seq=2" },
        { R"({"link_url": "cms.missing", "sequence": "local.2"})", "" },
    };
    // The component gets no data here, so cms.missing cannot be found.
    for (const auto &[keys, link] : cases)
        EXPECT_EQ((CMSComponent { json(keys), {} }.link()), link);
}

TEST(Templates, formsAreReadLeniently)
{
    EXPECT_EQ(combineRectForString("{{1, 2},{3.5,4px}}"), QRectF(1, 2, 3.5, 4));
    EXPECT_EQ(combineRectForString("{0,0,320}"), QRectF());
    // The text gives top, left, bottom, right, but QMarginsF takes left, top, right, bottom, so
    // 1,2,3,4 turns into 2, 1, 4, 3. Without braces there are no margins.
    EXPECT_EQ(getEdgeInsets("{1,2,3,4}"), QMarginsF(2, 1, 4, 3));
    EXPECT_EQ(getEdgeInsets("1,2,3,4"), QMarginsF());
    EXPECT_TRUE(combineFontForString("{14,b}") == graphics::bold(14));

    // An opacity of 0.5 comes out as 0. A short hex colour doubles its digits: #f80 is ff, 88, 00,
    // or 255, 136, 0. Colour names and lists of three numbers give an invalid colour.
    const std::pair<QString, QColor> colors[] = {
        { "{255,0,0,1}", Qt::red },
        { "{255,0,0,0.5}", QColor(255, 0, 0, 0) },
        { "{255,0,0}", {} },
        { "#f80", QColor(255, 136, 0) },
        { "red", {} },
        { "[#f00]", Qt::red },
        { "[[#00f;#0f0];#f00]", Qt::blue },
        { "[]", {} },
    };
    for (const auto &[text, color] : colors)
        EXPECT_EQ(combineColorForString(text), color) << text.toStdString();

    // One colour of a list is picked by chance, but of several the last is never taken, which also
    // fits the nested list above being surely blue. A hundred throws make it all but certain that
    // both others turn up.
    QSet<QString> picked;
    for (int throws = 0; throws < 100; ++throws)
        picked.insert(combineColorForString("[#f00;#0f0;#00f]").name());
    EXPECT_EQ(picked, (QSet<QString> { "#ff0000", "#00ff00" }));
}

TEST(Templates, pageDataChoosesAndStacksTheComponents)
{
    // Templates are found by component_id, with + and the model_name added if that is not empty.
    const Value templete = json(R"({"templete_info": {"drive_mode": "data_drive"},
        "canvas_templete": {"tag": "local.%d", "add_totag": "local.%d"},
        "component_templetes": {
            "2": {"tag": "local.%d", "depen_totag": "local.%d", "data_source": "cms.%s%n%1.%d.%d"},
            "2+wide": {"tag": "local.%d", "add_totag": "local.%d", "depen_totag": "local.%d"}}})");
    const Value page = json(R"({"ret": [{"component_id": "1"},
        {"component_id": 2, "content": {"conf": {"model_name": ""}}},
        {"component_id": "2", "content": {"conf": {"model_name": "wide"}}},
        {"component_id": "8", "content": {"conf": {"model_name": "carousel"}}}]})");

    // Four entries: the canvas, two components and the carousel. The component with id 1 has no
    // template and is left out.
    const QList<Value> layout = layoutInfo(templete, page);
    ASSERT_EQ(layout.size(), 4);
    EXPECT_EQ(layout[0], json(R"({"tag": "local.2000"})"));
    // Tags count the entries that are used, so this one is 2001, but the data index counts all
    // components of the page, so the first %d becomes 1. The other marks stay as they are. With no
    // component before it, depen_totag is dropped.
    EXPECT_EQ(layout[1], json(R"({"tag": "local.2001", "data_source": "cms.%s%n%1.1.%d"})"));
    // add_totag points to the canvas, 2000, and depen_totag to the component before, 2001.
    EXPECT_EQ(layout[2], json(R"({"tag": "local.2002", "add_totag": "local.2000", "depen_totag": "local.2001"})"));
    EXPECT_EQ(layout[3]["component_type"].text(), "cms_circleimageview") << "From the library.";
    // A page without components does not even get a canvas.
    EXPECT_TRUE(layoutInfo(templete, json(R"({"ret": []})")).isEmpty());
}
