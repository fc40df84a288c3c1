/*
 * Builds MIX elements from small JSON templates and checks the resulting values, frames and links.
 * Templates pass through the same builder as text, together with the data that their "mix." paths
 * read, and the tests compare the views that come out. Most expected frames follow from the
 * rectangle and offsets written in the template. Taps need the views to be in the window, and
 * links arrive at a listener which the test itself keeps alive.
 */
#include "cms/mix/leaf_elements.h"
#include "cms/mix/middle_ware.h"
#include "cms/mix/ui_builder.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"

namespace {

using MixElements = ShopTest;

Value parsed(const QString &json)
{
    return Value::fromJson(json.toUtf8());
}

// The keys, with a type and a rectangle before them.
QString element(const QString &type, const QString &rect, const QString &keys = {})
{
    // The extra keys are raw JSON members without a leading comma, which is put in here when there
    // are any. Passing all three texts to one arg call keeps a "%1" inside an argument from being
    // filled in by a later one.
    return QString(R"({"component_type":"%1","rect":"local.{%2}"%3})")
        .arg(type, rect, keys.isEmpty() ? "" : ',' + keys);
}

// The target is taken as a weak reference, so a caller that expects links must hold the listener
// for as long as it taps.
Ref<ui::View> built(const QString &templete, const QString &data = "{}", Weak<MiddleWareDelegate> target = {})
{
    return UIBuilder::mixDrawElementWithCompoDic(parsed(templete), parsed(data), std::move(target));
}

QList<QRectF> framesIn(const ui::View &view)
{
    QList<QRectF> frames;
    for (const auto &part : view.subviews())
        frames.append(part->frame());
    return frames;
}

struct LinkListener : Object, MiddleWareDelegate {
    void actionJumpByUrl(const QString &link) override { links += link; }

    QStringList links;
};

TEST(MixValues, areLiteralsOrPathsWithADefault)
{
    const Value data = parsed(R"({"n":12,"blank":"","list":[],"item":{"is_display":"0"}})");
    // Text after a leading "local." is taken whole, even if it contains ".local." again. After a
    // "mix." path, ".local." starts a default, which is used only when the path finds nothing: a
    // blank text or an empty list is found and kept. Text without a known prefix gives no value,
    // and plugin expressions are not worked out here.
    const std::pair<const char *, Value> cases[] = { { "local.a.local.b", "a.local.b" }, { "{0,0,320,44}", {} },
        { "mix.n.local.none", "12" }, { "mix.gone.local.none", "none" }, { "mix.gone", {} }, { "mix.local.x", "x" },
        { "mix.blank.local.none", "" }, { "mix.list.local.none", Value::list() }, { "cms.n", {} },
        { "plugin.getValue_Y:mix.item", {} } };
    for (const auto &[written, value] : cases)
        EXPECT_EQ((MIXCompo { Value::dictionary({ { "key", written } }), data }.value("key")), value) << written;

    // Spaces around the plugin's name and the colon are tolerated; an unknown plugin name gives
    // nothing.
    EXPECT_EQ(TemplateAnalyzer::getUseableValueForPlugin("plugin. getValue_Y : mix.item", data), "0");
    EXPECT_FALSE(TemplateAnalyzer::getUseableValueForPlugin("plugin.other:mix.item", data));
    EXPECT_FALSE(TemplateAnalyzer::combineColorForString("[#fff;#000]").isValid());
}

TEST(MixValues, onlyTheNumberOfADataSourceIsFilledIn)
{
    // The entry of type "a" stands at index 3, so "%d" in its data_source becomes 3, while "%s",
    // "%n" and "%1" stay as written, and so does the "%d" in "text". The three entries before it
    // produce no template, even "(null)", which the library does have, but they still count
    // towards the index.
    const Value library = parsed(R"j({"a":{"data_source":"mix.%s%n%1.%d.data","text":"mix.%d"},"(null)":{"k":1}})j");
    const Value page = parsed(R"j({"mix_data":[{"type":"(null)"},{"type":"b"},7,{"type":"a"}]})j");
    const auto templates = MiddleWare::getCurrentCompo_forData(page, library);
    EXPECT_EQ(templates, QList { parsed(R"({"data_source":"mix.%s%n%1.3.data","text":"mix.%d"})") });
}

TEST_F(MixElements, whatCannotBeBuiltIsLeftOut)
{
    EXPECT_FALSE(built(element("sdk_view", "0,0,9,9")));
    EXPECT_FALSE(built(R"({"component_type":"MIXLabel","rect":"{0,0,9,9}"})"));
    // Three numbers do not make a rectangle. Unlike the two cases above, the label is still built,
    // with an empty frame.
    EXPECT_EQ(built(element("MIXLabel", "1,2,3"))->frame(), QRectF());
    EXPECT_FALSE(built(element("MIXButton", "0,0,9,9", R"("user_enable":"local.0")"))->isInteractive());
    // A height of 21 from the data comes out as 10, as halving and dropping the fraction would
    // give.
    EXPECT_EQ(built(element("MIXSpecialView", "0,0,9,9", R"("height":"mix.h")"), R"({"h":21})")->height(), 10);
}

TEST_F(MixElements, aLabelJoinsStrikesAndGrows)
{
    const auto label = [](const QString &keys) { return as<MIXLabel>(built(element("MIXLabel", "0,0,100,20", keys))); };
    const auto price = label(R"("text":"local.9","add_head":"local.¥","add_tail":"local.起","strikeEnabled":"local.1",
        "alignment":"local.right","text_color":"local.#969696")");
    EXPECT_EQ(price->text(), "¥9起");
    // The label's first subview is the strike line. With right alignment it ends at the label's
    // edge, x = 100, at half of the 20 points of height.
    EXPECT_EQ(framesIn(*price).value(0).topRight(), QPointF(100, 10));
    // A missing text must not leave its head standing alone, or a product without a price would
    // show a bare "¥".
    EXPECT_EQ(label(R"("text":"mix.gone","add_head":"local.¥")")->text(), "");

    // Twelve full-width characters at size 10 need 120 points and wrap once in a width of 100. The
    // trailing comma means that another key has to be appended for the JSON to be valid.
    const QString twoLines = R"("text":"local.一二三四五六七八九十一二","text_font":"local.{10}",)";
    EXPECT_EQ(label(twoLines + R"("height_depen":"local.0")")->height(), 24 + 10);
    // The 6 is counted once, for the single gap between the two lines.
    EXPECT_EQ(label(twoLines + R"("row_height":"local.6")")->height(), 24 + 6 + 20);
}

TEST_F(MixElements, aButtonTakesItsAddressAsItStandsAndLinksReachThePage)
{
    const QString address = shop.address("/img/1042_1_s.jpg");
    const QString data = QString(R"({"url":"%1","link":"a://"})").arg(address);
    const auto listener = make<LinkListener>();
    // The button is given the bare address, with neither "mix." nor "local." before it. The next
    // one reaches the same address through the data and must stay without a picture, whereas the
    // image view does read it from there.
    const auto raw
        = as<MIXButton>(built(element("MIXButton", "0,100,50,50", R"("image_url":")" + address + '"'), data, listener));
    const auto byValue = as<MIXButton>(
        built(element("MIXButton", "60,100,50,50", R"("image_url":"mix.url","link_url":"mix.link")"), data, listener));
    const auto picture = as<MIXImageView>(built(
        element("MIXImageView", "120,100,50,50", R"("image_url":"mix.url","link_url":"local.b://")"), data, listener));
    const QList<Ref<ui::View>> all { raw, byValue, picture };
    for (const auto &view : all)
        ui::window().add(view);

    // Waiting for the two pictures that do arrive gives the check on the third view its meaning,
    // since it had the same time to load.
    EXPECT_TRUE(eventually([&] { return raw->backgroundImage() && picture->image(); }));
    EXPECT_FALSE(byValue->backgroundImage());
    for (const auto &view : all)
        tap(*view);
    // The first button has no link_url, so three taps give two links, one read from the data and
    // one literal.
    EXPECT_EQ(listener->links, (QStringList { "a://", "b://" }));
}

TEST_F(MixElements, hiddenChildrenGiveUpTheirRoom)
{
    // The unknown element is not built but still takes index 1 in layoutInfo, so the
    // depend_compoIndex of 2 in the last child means the label with display_depen.
    const QStringList children { element("MIXLabel", "0,0,9,10"), element("Unknown", "0,0,9,9"),
        element("MIXLabel", "0,10,9,20", R"("display_depen":"mix.shows")"),
        element("MIXLabel", "0,30,9,40",
            R"("frameY_depen":"local.2","depend_compoIndex":"local.2","height_depen":"local.3-1")") };
    const QString block = element("MIXSubView", "0,0,320,70",
        R"("data_source":"mix.record","depend_compoIndex":"local.2","height_depen":"local.+1+3","compo_templete":{"layoutInfo":[)"
            + children.join(',') + "]}");

    // The two "shows" values disagree on purpose: all three labels appear, so display_depen reads
    // the whole data and not the record named by data_source.
    const auto whole = built(block, R"({"shows":1,"record":{"shows":0}})");
    EXPECT_EQ(whole->height(), 70);
    EXPECT_EQ(whole->subviews().size(), 3);
    const auto shrunk = built(block, R"({"shows":0,"record":{}})");
    EXPECT_EQ(shrunk->height(), 40);
    // With the middle label gone, the last one moves up by its 20 points, from y 30 to 10, and
    // shrinks from 40 to 30. It then ends at 40, which is the block's new height.
    EXPECT_EQ(framesIn(*shrunk), (QList<QRectF> { { 0, 0, 9, 10 }, { 0, 10, 9, 30 } }));
}

TEST_F(MixElements, listsRepeatTheirTemplateInAStripOrInRows)
{
    // The entries are passed as JSON text so that a test can also supply something that is not a
    // list.
    const auto list = [](const QString &type, const QString &offsets, int width, const QString &entries) {
        const QString keys = QString(R"("offsets":"local.{%1}","data_source":"mix.all","compo_templete":%2)")
                                 .arg(offsets, element("MIXLabel", QString("0,0,%1,20").arg(width)));
        return built(element(type, "0,0,320,50", keys), R"({"all":)" + entries + '}');
    };
    const auto strip = as<ui::ScrollView>(list("MIXHorizTitlesView", "10,5,8", 100, "[1,2,3]")->subviews().first());
    // The offsets 10, 5 and 8 act as left margin, top margin and gap: the second label starts at
    // 10 + 100 + 8 = 118. The content ends one gap after the last label, 226 + 100 + 8 = 334.
    EXPECT_EQ(framesIn(*strip), (QList<QRectF> { { 10, 5, 100, 20 }, { 118, 5, 100, 20 }, { 226, 5, 100, 20 } }));
    EXPECT_EQ(strip->contentSize().width(), 334);

    const auto rows = list("MIXVerticalTitlesView", "10,10,10,10", 145, "[1,2,3]");
    // Two labels fill the row exactly, 10 + 145 + 10 + 145 + 10 = 320, so the third wraps to y =
    // 10 + 20 + 10 = 40. The height becomes 40 + 20 + 10 = 70, replacing the 50 of the rectangle.
    EXPECT_EQ(framesIn(*rows), (QList<QRectF> { { 10, 10, 145, 20 }, { 165, 10, 145, 20 }, { 10, 40, 145, 20 } }));
    EXPECT_EQ(rows->height(), 70);
    // With its margins the label needs 10 + 301 + 10 = 321 points, one too many, so even the first
    // entry drops to the second row.
    EXPECT_EQ(framesIn(*list("MIXVerticalTitlesView", "10,10,10,10", 301, "[1]")).value(0).y(), 40);
    // A dictionary is not a list to repeat, so the block keeps the height of its rectangle.
    EXPECT_EQ(list("MIXVerticalTitlesView", "10,10,10,10", 145, R"({"a":1})")->height(), 50);
}

TEST_F(MixElements, blocksAreStackedAndTheirLinksOpened)
{
    const auto host = make<ui::ScrollView>(QRectF(0, 100, 320, 300));
    const auto tools = make<MIXTools>();
    tools->createTemplate(*host, parsed(R"({"mix_data":[{"type":"space","data":{"height":30}},{"type":"tab"},
        {"type":"words","data":[{"title":"关于我们","link_url":"about://"}]}]})"));
    // The space of 30 takes up 15, the "tab" entry without data adds no view, and the words follow
    // directly at y = 15.
    EXPECT_EQ(framesIn(*host), (QList<QRectF> { { 0, 0, 320, 15 }, { 0, 15, 320, 50 } }));
    EXPECT_EQ(host->contentSize().height(), 65);
    ui::window().add(host);
    tap("关于我们");
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 2);
}
}
