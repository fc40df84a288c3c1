/*
 * Builds pages from JSON templates on a real CMSBaseView and checks where their components lie,
 * what they show and which links they open. Canvas puts the view into the window with the clock
 * held, draw() hands it a template and its data and lets the layout settle, and the tests then
 * look components up by tag or read the labels. Taps travel through the window to the components,
 * and their links end in Host. The last test feeds the view random templates and expects it to
 * survive.
 */
#include "cms/base_view.h"
#include "cms/components/scroll_view.h"
#include "core/images/artwork.h"
#include "core/images/url_image_view.h"
#include "core/support/views.h"
#include "support/customer.h"
#include "ui/views/frame.h"
#include "ui/views/label.h"
#include "ui/views/window.h"

#include <random>

namespace Customer = ui::Customer;

namespace {

constexpr qint64 Now = 1'400'000'000;

struct Host : Object, CMSBaseViewDelegate {
    void cmsBaseViewDidSelect(CMSBaseView &, const QString &link) override { links.append(link); }

    QStringList links;
};

// Templates are written with single quotes, and "@" for "local.".
Value templateJson(QByteArray text)
{
    // The replacement covers the whole text, so a template or its data can contain neither an
    // apostrophe nor an @ of its own.
    const Value value = Value::fromJson(text.replace('\'', '"').replace('@', "local."));
    EXPECT_TRUE(value) << text.toStdString();
    return value;
}

class Canvas : public testing::Test {
protected:
    // With the clock held, time passes only through Clock::advance(), so timers and countdowns
    // give exact results.
    void SetUp() override
    {
        installArtwork();
        Clock::hold();
        Clock::setDate(QDateTime::fromSecsSinceEpoch(Now));
        ui::window().add(canvas).setDelegate(host);
    }
    void TearDown() override { canvas->removeFromSuperview(); }

    // Drawing again replaces what was drawn before, which lets a test go through several templates
    // on one canvas. Frames may be read only after settle().
    void draw(const QByteArray &components, const QByteArray &data = "{}")
    {
        canvas->refreshBaseView(templateJson("{'layoutInfo': [" + components + "]}"), templateJson(data));
        ui::Frame::settle();
    }
    // A component that wasn't built gives a frame of -1, which can't be mistaken for an empty one.
    QRectF frameOf(int tag) const { return canvas->find(tag) ? canvas->find(tag)->frame() : QRectF(-1, -1, -1, -1); }
    QString shown() const
    {
        QString all;
        for (const auto &label : VLFunction::findAllSpecifyViewByClass<ui::Label>(*canvas))
            all += label->text();
        return all;
    }

    const Ref<CMSBaseView> canvas = make<CMSBaseView>(QRectF(0, 64, 320, 455));
    const Ref<Host> host = make<Host>();
};

// Text and tag both come from the item's n, so the tile of item 3 shows "3" and is found as
// frameOf(3).
const QByteArray Tile = "{'component_type': 'sdk_label', 'rect': '@{0,0,100,40}', 'text': 'cms.n', 'tag': 'cms.n'}";
const QByteArray FourItems = "{'items': [{'n': 1}, {'n': 2}, {'n': 3}, {'n': 4}]}";

}

TEST_F(Canvas, placesComponentsByTheirTags)
{
    draw(R"({'component_type': 'cms_scrollview', 'rect': '@{0,0,320,367}', 'fitscreen_enable': '@1', 'tag': '@1'},
        {'component_type': 'sdk_view', 'rect': '@{5,0,100,30}', 'tag': '@2', 'add_totag': '@1', 'depen_totag': '@3'},
        {'component_type': 'sdk_view', 'rect': '@{0,10,320,890}', 'tag': '@3', 'add_totag': '@1', 'depen_totag': '@77'},
        {'component_type': 'sdk_view', 'rect': '@{0,0,9,9}', 'tag': '@4', 'add_totag': '@77'},
        {'component_type': 'sdk_view', 'rect': '{0,0,9,9}', 'tag': '@5'},
        {'component_type': 'SDK_VIEW', 'rect': '@{0,0,9,9}', 'tag': '@6'},
        {'component_type': 'cms_timerlabel', 'rect': '@{0,0,9,9}', 'tag': '@7', 'is_show': '@0'},
        {'component_type': 'cms_subview', 'rect': '@{0,0,9,9}', 'tag': '@8'},
        {'component_type': 'cms_navigationbar', 'rect': '@{1,2,3,4}', 'tag': '@9', 'source_depen': 'cms.none',
            'compo_templete': {}})");

    // Fitting the screen replaces the template's height of 367 by the canvas's own 455.
    EXPECT_EQ(frameOf(1).height(), 455);
    // Tag 3 comes later in the template and ends at 10 + 890 = 900, which is where tag 2 begins.
    // Tag 3 names a missing tag as the one above it and simply keeps its own place.
    EXPECT_EQ(frameOf(2), QRectF(5, 900, 100, 30));
    EXPECT_EQ(canvas->scroller()->scrollView().contentSize().height(), 930);
    // Each of these lacks one thing: a parent that exists, the prefix of its rect, the right case
    // of its type, leave to show, or the template of its inside.
    for (const int tag : { 4, 5, 6, 7, 8 })
        EXPECT_FALSE(canvas->find(tag)) << tag;
    // Without its data the bar keeps its place and width but takes no height.
    EXPECT_EQ(frameOf(9), QRectF(1, 2, 3, 0));
}

TEST_F(Canvas, gridThatGrowsPushesDownWhatStandsBelow)
{
    draw(R"({'component_type': 'cms_subview', 'rect': '@{0,0,320,80}', 'tag': '@10', 'compo_templete': {'layoutInfo': [
            {'component_type': 'sdk_view', 'rect': '@{0,0,320,72}', 'tag': '@11'},
            {'component_type': 'cms_tilesview', 'rect': '@{0,0,320,50}', 'offsets': '@{10,5,8,6,5}', 'tag': '@12',
                'data_source': 'cms.items', 'tile_templete': )"
            + Tile + R"(},
            {'component_type': 'sdk_label', 'rect': '@{0,50,320,20}', 'tag': '@13'}]}},
        {'component_type': 'sdk_view', 'rect': '@{0,0,320,20}', 'tag': '@14', 'depen_totag': '@10'})",
        FourItems);

    // The second tile begins at 10 + 100 + 8 = 118. A third would end at 326, beyond the width of
    // 320, so it starts a row at 5 + 40 + 6 = 51.
    EXPECT_EQ(frameOf(2).topLeft(), QPointF(118, 5));
    EXPECT_EQ(frameOf(3).topLeft(), QPointF(10, 51));
    // Two rows need 5 + 40 + 6 + 40 + 5 = 96, which is 46 more than the template's 50. The
    // background behind the grid grows by the same 46, and what stands below, inside the sub-view
    // or after it, moves down by it.
    EXPECT_EQ(frameOf(12).height(), 50 + 46);
    EXPECT_EQ(frameOf(11).height(), 72 + 46);
    EXPECT_EQ(frameOf(13).y(), 50 + 46);
    EXPECT_EQ(frameOf(14).y(), 80 + 46);
}

TEST_F(Canvas, gridsPushAndGrowOnlyAsFarAsNeeded)
{
    const auto grid = [](const char *rect) { // Four rows of 40 in the place of 60.
        return "{'component_type': 'cms_tilesview', 'data_source': 'cms.items', 'rect': '@{" + QByteArray(rect)
            + ",160,60}', 'tile_templete': " + Tile + "},";
    };
    // Each grid grows by 100. Two side by side push the label once, from 140 to 240. In the last
    // case the upper pair first pushes the lower grid, whose own growth adds another 100, hence
    // 340. A sub-view of 400 has room enough and keeps its height.
    const struct {
        QByteArray grids;
        QByteArray room;
        double labelTop;
        double height;
    } cases[] = {
        { grid("0,0") + grid("160,0"), "160", 240, 260 },
        { grid("0,0") + grid("160,0"), "400", 240, 400 },
        { grid("0,0") + grid("160,0"), "200", 240, 270 },
        { grid("0,60") + grid("0,0") + grid("160,0"), "160", 340, 360 },
    };
    for (const auto &[grids, room, labelTop, height] : cases) {
        draw("{'component_type': 'cms_subview', 'rect': '@{0,0,320," + room
                + "}', 'tag': '@10', 'compo_templete': {'layoutInfo': ["
                  "{'component_type': 'sdk_view', 'rect': '@{0,0,320,160}', 'tag': '@11'},"
                + grids + "{'component_type': 'sdk_label', 'rect': '@{0,140,320,20}', 'tag': '@13'}]}}",
            FourItems);
        EXPECT_EQ(frameOf(13).y(), labelTop);
        EXPECT_EQ(frameOf(11).height(), labelTop + 20);
        EXPECT_EQ(frameOf(10).height(), height);
    }
}

TEST_F(Canvas, stackedGridMakesRoomFromWhereItLies)
{
    draw(R"({'component_type': 'sdk_label', 'rect': '@{0,0,320,30}', 'tag': '@11'},
        {'component_type': 'cms_tilesview', 'rect': '@{0,0,320,0}', 'tag': '@12', 'depen_totag': '@11',
            'data_source': 'cms.items', 'tile_templete': )"
            + Tile + R"(},
        {'component_type': 'sdk_label', 'rect': '@{0,0,320,20}', 'tag': '@13', 'depen_totag': '@12'},
        {'component_type': 'sdk_label', 'rect': '@{0,50,320,20}', 'tag': '@14'})",
        FourItems);

    EXPECT_EQ(frameOf(11).y(), 0);
    // The rect says 0, but the grid lies under the label at 30. Three tiles fit in a row, so four
    // need 80, and the label that was at 50 moves to 130. The one at 0 lies above the grid and
    // stays.
    EXPECT_EQ(frameOf(12), QRectF(0, 30, 320, 80));
    EXPECT_EQ(frameOf(13).y(), 110);
    EXPECT_EQ(frameOf(14).y(), 130);
}

TEST_F(Canvas, nestedComponentsMayNameTheirSubViewButNothingOutsideIt)
{
    draw(R"({'component_type': 'sdk_view', 'rect': '@{0,0,9,9}', 'tag': '@1'},
        {'component_type': 'cms_subview', 'rect': '@{0,0,320,80}', 'tag': '@2', 'compo_templete': {'layoutInfo': [
            {'component_type': 'sdk_label', 'rect': '@{0,0,9,9}', 'text': '@outside', 'add_totag': '@1'},
            {'component_type': 'sdk_label', 'rect': '@{0,0,9,9}', 'text': '@own', 'add_totag': '@2'}]}})");
    // Tag 1 exists, but outside the sub-view, so the component that wants to join it isn't built.
    EXPECT_EQ(shown(), "own");
}

TEST_F(Canvas, tilesShowTheirRangeOfTheItems)
{
    // The first number is where to start, counted from 0, and the second how many to take, cut off
    // at the end of the list. Without a second number the rest is shown; a start at the end or a
    // negative number shows nothing.
    const std::pair<QByteArray, QString> cases[]
        = { { "", "1234" }, { "{2,3}", "34" }, { "{1}", "234" }, { "{4,1}", "" }, { "{-1,2}", "" }, { "{1,-5}", "" } };
    for (const auto &[range, tiles] : cases) {
        draw("{'component_type': 'cms_horiztilesview', 'rect': '@{0,0,320,50}', 'data_source': 'cms.items', "
             "'data_range': '@"
                + range + "', 'tile_templete': " + Tile + "}",
            FourItems);
        EXPECT_EQ(shown(), tiles) << range.toStdString();
    }
}

TEST_F(Canvas, iconsComeInPagesOfFour)
{
    draw("{'component_type': 'cms_iconsview', 'rect': '@{0,0,320,50}', 'data_source': 'cms.items', "
         "'offsets': '@{7,3,-30}', 'tile_templete': "
            + Tile + "}",
        "{'items': [{'n': 1}, {'n': 2}, {'n': 3}, {'n': 4}, {'n': 5}]}");
    // The third offset of -30 lets tiles of 100 overlap, so they stand 70 apart and the fourth is
    // at 7 + 3 * 70 = 217. The fifth begins a new page and is placed from that page's edge.
    EXPECT_EQ(frameOf(4).topLeft(), QPointF(217, 3));
    EXPECT_EQ(frameOf(5).topLeft(), QPointF(7, 3));
}

TEST_F(Canvas, countdownRunsOnTheServersTimeUnlessThatFailed)
{
    // 93784 seconds are 1 day, 2 hours, 3 minutes and 4 seconds. The label sits in a sub-view, so
    // the server's time has to reach nested components too.
    draw("{'component_type': 'cms_subview', 'rect': '@{0,0,320,50}', 'compo_templete': {'layoutInfo': ["
         "{'component_type': 'cms_timerlabel', 'rect': '@{0,0,200,20}', 'advance_date': 'cms.end'}]}}",
        "{'end': " + QByteArray::number(Now + 93784) + "}");
    EXPECT_EQ(shown(), "1天2时3分4秒");
    // A negative time stands for a failed request and must leave the countdown as it was.
    canvas->refreshSeverTimestamp(-1);
    EXPECT_EQ(shown(), "1天2时3分4秒");
    canvas->refreshSeverTimestamp(Now + 60.5);
    // Of 93784 seconds 60.5 and then 2.1 have gone. The 93721.4 that are left show as 1 second at
    // the end, because fractions are dropped.
    Clock::advance(2.1);
    EXPECT_EQ(shown(), "1天2时2分1秒");
    canvas->refreshSeverTimestamp(Now + 100000);
    EXPECT_EQ(shown(), "0天0时0分0秒");

    // The server's time told before also holds for a label drawn later. This style has no days, so
    // the hours go up to 123, and the two colons are labels of their own that are found after the
    // digits.
    draw("{'component_type': 'cms_timerlabel', 'rect': '@{0,0,78,16}', 'style': '@1', 'advance_date': 'cms.end'}",
        "{'end': " + QByteArray::number(Now + 100000 + 123 * 3600 + 45 * 60 + 6) + "}");
    EXPECT_EQ(shown(), "1234506::");
}

TEST_F(Canvas, tickerTurnsThroughItsLinesAndOpensTheOneThatShows)
{
    const QByteArray ticker
        = "{'component_type': 'cms_hornview', 'rect': '@{0,0,320,32}', 'data_source': 'cms.news', 'tag': '@1'}";
    // Only A and B are lines: the number and the entry without words are passed over. A has no
    // link, so tapping it opens nothing.
    draw(ticker, "{'news': [{'link_word': 'A'}, 7, {'link_url': 'x://'}, {'link_word': 'B', 'link_url': 'b://'}]}");
    Customer::tap("A");
    Clock::advance(4);
    EXPECT_FALSE(Customer::reads("A"));
    Customer::tap("B");
    Clock::advance(3.5);
    EXPECT_TRUE(Customer::reads("A"));
    EXPECT_EQ(host->links, QStringList { "b://" });

    // With no line to show the ticker gives up its height.
    draw(ticker, "{'news': [{}]}");
    EXPECT_EQ(frameOf(1).height(), 0);
}

TEST_F(Canvas, carouselOpensTheBannerThatShows)
{
    draw("{'component_type': 'cms_circleimageview', 'rect': '@{0,0,320,140}', 'data_source': 'cms.banners', "
         "'index_enable': '@1'}",
        "{'banners': [{'link_url': 'x://'}, {'img_url': '', 'link_url': 'a://'}, {'img_url': '', 'page_id': 88}]}");
    constexpr QPointF Banner(160, 100);
    Customer::tap(Banner);
    Clock::advance(4);
    Customer::tap(Banner);
    EXPECT_EQ(host->links, (QStringList { "a://&img_no=0", "cms://page_id=88&img_no=1" }));
}

TEST_F(Canvas, couponShowsItsWholeAmountAndShortDates)
{
    draw("{'component_type': 'cms_couponview', 'rect': '@{0,0,300,80}'}",
        "{'apply_id': 5, 'coupon_money': '100.50', 'begin_date': '2014/03/05', 'end_date': '2014-03-31 23:59:59'}");
    // The amount loses its fraction and the end date its time and leading zeros. The begin date is
    // written with slashes, isn't read as a date and leaves its place before the dash empty.
    EXPECT_EQ(shown(), "￥100-2014.3.31");
    Customer::tap("￥100");
    EXPECT_EQ(host->links, QStringList { "local_coupon://apply_id=5" });
}

TEST_F(Canvas, activityButtonTurnsUntilLoadingIsDone)
{
    draw("{'component_type': 'cms_activitybutton', 'rect': '@{0,0,40,40}', 'image': '@refresh', 'tag': '@1', "
         "'link_url': '@local_refresh://'}");
    Customer::tap(*canvas->find(1));
    Clock::advance(2.5);
    canvas->doneLoading();
    // doneLoading() doesn't stop the turning at once; it is over within the next second.
    EXPECT_TRUE(ui::isAnimating(*canvas->find(1)));
    Clock::advance(1);
    EXPECT_FALSE(ui::isAnimating(*canvas->find(1)));
}

TEST_F(Canvas, brandPictureFollowsThePull)
{
    draw(R"({'component_type': 'cms_scrollview', 'rect': '@{0,0,320,400}', 'tag': '@1'},
        {'component_type': 'cms_brandview', 'rect': '@{0,0,320,100}', 'position': '@0', 'add_totag': '@1', 'tag': '@2',
            'image_url': '@pane-brands'})");
    const ui::View &picture = *canvas->find(2)->subviews().first();
    // Of the height of 400 only the template's 100 reach below the top of the content, and the
    // picture begins at that top. The rest lies hidden above until the customer pulls.
    EXPECT_EQ(frameOf(2), QRectF(0, -300, 320, 400));
    EXPECT_EQ(picture.y(), 300);
    canvas->scroller()->scrollView().setContentOffset({ 0, -60 });
    // Pulled by 60, the picture begins at -300 + 240 = -60 in the content, which is the upper edge
    // of what can be seen.
    EXPECT_EQ(picture.y(), 240);
}

TEST_F(Canvas, survivesTemplatesMadeByChance)
{
    const QStringList types
        = QString("cms_button cms_imageview cms_timerlabel cms_stylelabel cms_brandview cms_subview "
                  "cms_activitybutton cms_circleimageview cms_strikeLabel cms_specialLineView "
                  "cms_scrollview cms_tilesview cms_horiztilesview sdk_label sdk_textview sdk_view "
                  "cms_couponview cms_starview cms_iconsview cms_hornview")
              .split(' ');
    const QByteArrayList keys = QByteArray(
        "rect tag add_totag depen_totag bg_color border_color alpha corner_radius is_shadow style position star "
        "advance_date text text_font lines_num title title_font edge_insets image_url image footer_logo link_url "
        "data_source header_data_source source_depen offsets data_range refresh_enable params layoutInfo")
                                    .split(' ');
    // Among these are numbers too large for their type, lists that are too short or broken, and
    // paths that lead nowhere. The valid list stands here twice, so it is drawn more often.
    const QList<Value> values
        = templateJson(R"(['@0', '@1', '@2', '@-1', '@1e999', '@99999999999999999999', '@{0,0,0,0}',
        '@{-5,-5,-5,-5,-5}', '@{1e99,1e99,1e99,1e99}', '@{0,0,1e9,1e9}', '@{0.001,b}', '@[[', '@[;]', '@#', '@laba',
        'cms.', 'cms.items', 'cms.items', 'cms.items.0', 'cms.items.-1', 'plugin.', 'plugin.::', '', null, 7, [[]], {}])")
              .elements();
    const Value data
        = templateJson("{'apply_id': 1, 'items': [{'link_word': 1, 'img_url': ''}, null, [], {'link_word': ''}]}");

    // The fixed seed makes a failure come back in the next run.
    std::mt19937 dice(7);
    const auto pick = [&](const auto &list) { return list[dice() % list.size()]; };
    // The keys drawn may overwrite the rect or one another. The depth ends the recursion: a
    // component of depth 2 holds three of depth 1 with three each, 13 in total.
    const std::function<Value(int)> component = [&](int depth) {
        Value made = Value::dictionary({ { "component_type", pick(types) }, { "rect", "local.{0,0,120,60}" } });
        for (int count = 0; count < 12; ++count)
            made.set(pick(keys), pick(values));
        if (depth > 0) {
            made.set("tile_templete", component(depth - 1));
            made.set("header_templete", component(depth - 1));
            made.set("compo_templete", Value::dictionary({ { "layoutInfo", Value::list({ component(depth - 1) }) } }));
        }
        return made;
    };
    for (int round = 0; round < 40; ++round) {
        Value layout;
        for (int count = 0; count < 8; ++count)
            layout.append(component(2));
        canvas->refreshBaseView(Value::dictionary({ { "layoutInfo", layout } }), data);
        ui::Frame::settle();
        constexpr QPointF WhereMostLie(50, 90);
        Customer::tap(WhereMostLie);
        // The snapshot makes the components paint themselves, so this round covers layout, a tap
        // and drawing.
        EXPECT_TRUE(canvas->snapshot());
    }
}
