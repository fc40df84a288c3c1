/*
 * Checks the CMS link helpers and single CMS views apart from any full page. The view tests put
 * one view on a pushed white screen, then tap, resize or read it and compare what it shows or
 * reports. Links reported to a shared listener are collected in order, so a link sent twice or not
 * at all shows up in the comparison. Layouts are given as inline JSON, where the text after
 * "local." is the value itself and "cms." looks a name up in the data passed alongside.
 */
#include "cms/component_creator.h"
#include "cms/components/linked_views.h"
#include "cms/components/scroll_view.h"
#include "cms/recommendations/tile_view.h"
#include "cms/templates/link_parts.h"
#include "cms/theme/common_component.h"
#include "cms/theme/component_variants.h"
#include "core/logs/user_operate_log.h"
#include "core/support/views.h"
#include "kit/controls/star_views.h"
#include "support/shop_test.h"

namespace {

struct LinkTaker : Object, CMSTarget {
    void callTargetTrigger(const QString &link) override { links.append(link); }

    QStringList links;
};

class ComponentParts : public ShopTest {
protected:
    // Adds the view to a newly pushed screen and returns a reference to it there, so a caller can
    // pass a temporary Ref and go on using the view while that screen is up.
    template <class T>
    static T &onAScreen(const Ref<T> &view)
    {
        const auto screen = make<ui::ViewController>();
        screen->view().setBackground(Qt::white);
        push(screen);
        return screen->view().add(view);
    }

    const Ref<LinkTaker> taker = make<LinkTaker>();
};

}

TEST(TemplateLinks, areTakenApartAndJoined)
{
    using namespace TempleteEngine;
    // The pairs fix the parsing rules: "page_id=7" does not count as "id", the first of two "id"
    // entries wins, and a value runs on past a second "=". A text without "://" has no header and
    // so no properties, and an empty key finds nothing. Joining needs a head but not a rest.
    const std::pair<QString, QString> cases[] = {
        { getProperty("id", "cms://page_id=7&id=8&id=9"), "8" },
        { getProperty("key", "search://key=a=b"), "a=b" },
        { getProperty("id", "id=8"), {} },
        { getProperty("", "cms://=8"), {} },
        { getHeaderFromLinkURL("cms://url=http://x"), "cms://" },
        { getHeaderFromLinkURL("cms"), {} },
        { combineLinkURLWithHead("cms://", "page_id=7"), "cms://page_id=7" },
        { combineLinkURLWithHead("cms://", {}), "cms://" },
        { combineLinkURLWithHead({}, "page_id=7"), {} },
        { headFromString("cms.ret.0"), "cms." },
        { headFromString("cms"), {} },
    };
    for (const auto &[found, wanted] : cases)
        EXPECT_EQ(found, wanted);
}

TEST_F(ComponentParts, aButtonHasAPictureForEachStateAndASpinner)
{
    auto &button = onAScreen(make<CMSButton>(QRectF(10, 10, 100, 40), "", taker));
    button.show({ "cell01", {} });
    // Given alone, the picture also serves the highlighted state; the second argument below
    // replaces it for that state only.
    button.setStatePhotos("cell02");
    button.setHighlighted(true);
    EXPECT_TRUE(button.backgroundImage() == ui::Image("cell02"));
    button.setStatePhotos("cell02", "Searchbox");
    EXPECT_TRUE(button.backgroundImage() == ui::Image("Searchbox"));
    // Showing an empty description must clear the picture even though the button is still
    // highlighted.
    button.show({});
    EXPECT_FALSE(button.backgroundImage());

    startWait(button);
    // A second start must reuse the spinner of the first, and the single stop below must end both,
    // so starts are not counted.
    startWait(button);
    const auto spinners = VLFunction::findAllSpecifyViewByClass<ui::Spinner>(button);
    ASSERT_EQ(spinners.size(), 1);
    button.setWidth(200);
    // The spinner was placed when the button was 100 wide. It has to follow the resize to the new
    // centre: 200 / 2 and 40 / 2.
    EXPECT_EQ(spinners[0]->position(), QPointF(100, 20));
    EXPECT_TRUE(spinners[0]->isSpinning());
    stopWait(button);
    EXPECT_FALSE(spinners[0]->isSpinning());
}

TEST_F(ComponentParts, aScrollersCoverAsksForOneRefreshAndGoesWithIt)
{
    const QString apology = "抱歉，数据载入失败\n请点击屏幕刷新";
    const Value compoDic = Value::fromJson(R"({"component_type": "cms_scrollview", "rect": "local.{0,0,320,400}",
        "refresh_enable": "local.1", "refresh_params": {"placeholder": "cms.words", "head": "local.更新于",
        "format": "local.yyyy", "color": "local.#f00"}})");
    const auto scroller = as<CMSScrollView>(ComponentCreator::cmsElementCreatedWithCompoDic(
        { compoDic, Value::dictionary({ { "words", "下拉更新" } }) }, { taker }));
    onAScreen(scroller).showTapRefreshCover();
    // The cover has not been tapped yet, so this must leave it standing; the tap on its words
    // depends on that.
    scroller->doneLoading(); // Of an earlier load.
    tap(apology);
    constexpr QPointF BelowTheWords(160, 300);
    // The cover has already asked for a refresh, so this second tap must add no link. It goes by
    // position and does not rely on the words still being there.
    tapAt(BelowTheWords);
    EXPECT_EQ(taker->links, QStringList { CMSRefreshLink });
    scroller->doneLoading();
    EXPECT_FALSE(findView<VLTRefreshCoverView>());

    using enum CMSScrollView::RefreshText;
    EXPECT_EQ(scroller->lastRefreshDateAttributed(Placeholder).text(), "下拉更新");
    // The head and the formatted date are joined without a space, and "yyyy" leaves just the year.
    EXPECT_EQ(scroller->lastRefreshDateAttributed(Now).text(), "更新于" + Clock::date().toString("yyyy"));
    EXPECT_EQ(scroller->lastRefreshDateAttributed(Now).runs().first().color, QColor(Qt::red));
}

TEST_F(ComponentParts, aCommonComponentAsBannerOpensAndLogsItsPage)
{
    const Value layout = Value::fromJson(R"({"width": 320, "height": 100, "eventNumber": "1304,5126"})");
    auto &banner = onAScreen(make<CommonComponent>(layout, Value(), ThemePage { "77", "" }));
    banner.addaddComponent8(Value::fromJson(R"([{"page_id": "3032"}])"));
    skipAnimations();
    tap(banner);
    EXPECT_TRUE(comesToRead("晴朗家居"));
    // The layout names two event numbers separated by a comma; the second is the one looked for
    // after the tap.
    EXPECT_TRUE(UserOperateLog::getUserLogData().contains("5126"));
}

TEST_F(ComponentParts, aScoreShowsItsFractionAsHalfAStar)
{
    onAScreen(make<StarComponent>(QRectF(15, 15, 120, 14), 3.9));
    EXPECT_TRUE(comesToRead("评分："));
    // 3.9 tells rounding down from rounding to the nearest half, which would give 4.
    EXPECT_EQ(findView<StarsView>()->starPoint(), 3.5);
    savePicture("star-component");
}

TEST_F(ComponentParts, theTileOfATimedSaleReportsItsTagInstead)
{
    auto &tile = onAScreen(make<CMSTileView>(QRectF(10, 10, 90, 90)));
    QStringList heard;
    tile.on(ui::Tapped, { &tile, [&] { heard += "plain"; } });
    tile.setIskill("kill://", { &tile, [&](const QString &link, const QString &tag) { heard << link << tag; } });
    // The tag is set after the handler is attached, so the expected "4" shows that it is read at
    // the time of the tap. The plain handler was attached first and must stay silent.
    tile.setTag(4);
    tap(tile);
    EXPECT_EQ(heard, (QStringList { "kill://", "4" }));
}
