#include "kit/refreshing/load_more.h"
#include "kit/refreshing/refresh_trigger_view.h"
#include "kit/refreshing/refresh_view.h"
#include "kit/refreshing/reload_covers.h"
#include "kit/tables/cell_swiped_container.h"
#include "ui/tables/table_view.h"

#include "kit/tables/list_test.h"

using namespace ui::Customer;

namespace {

class ListPartsTest : public ListTest {
protected:
    ListPartsTest() { ui::window().add(list).setContentSize({ 320, 1000 }); }

    const Ref<ui::ScrollView> list = make<ui::ScrollView>(Frame);
};

}

TEST_F(ListPartsTest, refreshViewLoadsWhenLetGoFarEnoughOut)
{
    auto &control = list->add(make<RefreshView>());
    pullAndRelease({ 100, 20 }, { 0, 300 });
    EXPECT_FALSE(control.isLoading()) << "Nobody listens";

    control.on(ui::Changed, note<ui::Control &>("refresh"));
    pull({ 100, 20 }, { 0, 300 });
    EXPECT_TRUE(reads("放手吧我要刷新啦..."));
    move({ 100, 100 });
    wait(0.3);
    EXPECT_TRUE(reads("轻轻下拉刷新精彩..."));
    release();
    settle();
    EXPECT_TRUE(heard.isEmpty());

    pullAndRelease({ 100, 20 }, { 0, 300 });
    control.beginRefreshing();
    EXPECT_EQ(heard, QStringList { "refresh" });
    EXPECT_TRUE(reads("玩命加载中..."));
    EXPECT_EQ(list->contentOffset().y(), -70);
    list->setContentOffset({ 0, -20 });
    EXPECT_EQ(list->contentInset().top(), 20);
    control.endRefreshing();
    EXPECT_EQ(list->contentOffset().y(), 0);
}

TEST_F(ListPartsTest, refreshViewAtTheBottomMayBeEndedAtOnceAndFollowsTheContent)
{
    auto &control = list->add(make<RefreshView>(ListEnd::Bottom));
    const auto loadFromCache = [&] {
        list->setContentSize(list->contentSize() + QSizeF(0, 500));
        control.endRefreshing();
    };
    control.on(ui::Changed, { &control, loadFromCache });
    list->setContentOffset({ 0, 600 });
    pullAndRelease({ 100, 380 }, { 0, -300 });
    EXPECT_FALSE(control.isLoading());
    EXPECT_EQ(control.y(), 1500);
    EXPECT_EQ(list->contentInset(), QMarginsF());
}

TEST_F(ListPartsTest, triggerStripHoldsTheListOpenWhileLoading)
{
    auto &strip = list->add(make<VLRefreshTriggerView>());
    strip.on(ui::Changed, note<ui::Control &>("refresh"));
    pull({ 100, 20 }, { 0, 300 });
    EXPECT_TRUE(reads("释放以刷新"));
    release();
    settle();
    pullAndRelease({ 100, 100 }, { 0, 250 });
    EXPECT_EQ(heard, QStringList { "refresh" });
    EXPECT_TRUE(reads("载入中…"));
    EXPECT_EQ(list->contentOffset().y(), -64);
    strip.endRefreshing();
    EXPECT_EQ(list->contentOffset().y(), 0);
}

TEST_F(ListPartsTest, logoClingsToTheContentAndThenStaysInTheMiddleOfTheGap)
{
    const struct {
        ListEnd end;
        QSizeF logo;
        double offset;
        QRectF frame;
    } cases[] = {
        { ListEnd::Top, { 400, 100 }, -50, { 0, 920, 320, 80 } },
        { ListEnd::Top, { 400, 100 }, -120, { 0, 900, 320, 80 } },
        { ListEnd::Bottom, { 100, 40 }, 700, { 110, 30, 100, 40 } },
    };
    for (const auto &[end, logo, offset, frame] : cases) {
        auto &view = list->add(make<VLLogoView>(end, ui::Image::solid(Qt::red, logo)));
        list->setContentOffset({ 0, offset });
        EXPECT_EQ(view.logoFrame(), frame) << offset;
    }
}

TEST_F(ListPartsTest, reloadCoverSpinsAndRetriesAtEachTap)
{
    auto &cover = ui::window().add(make<VLRefreshView>(Frame, note("retry")));
    constexpr QPointF Corner(10, 390), Words(160, 180);
    tap(Corner);
    tap(Words);
    EXPECT_EQ(heard.size(), 2);
    EXPECT_TRUE(cover.isWaiting());
}

TEST_F(ListPartsTest, loadMoreRowSpinsUntilAllIsLoaded)
{
    struct Source : Object, ui::TableDataSource {
        int numberOfRows(ui::TableView &, int) override { return 1; }
        Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath) override
        {
            return loadMoreCellForTableView(table);
        }
    };
    const auto source = make<Source>();
    auto &table = ui::window().add(make<ui::TableView>(Frame));
    setAllDataLoaded(table, true); // There is no row yet.
    table.setDataSource(source);
    for (const bool loaded : { false, true, false }) {
        setAllDataLoaded(table, loaded);
        settle();
        EXPECT_EQ(as<ui::Spinner>(table.cellAt({ 0, 0 })->subviews().last())->isSpinning(), !loaded);
    }
}

TEST_F(ListPartsTest, swipedContainerSettlesByDistanceOrSpeed)
{
    auto &row = list->add(make<VLCellSwipedContainer>(QRectF(0, 100, 320, 80)));
    row.setContentView(make<ui::View>());
    row.setBottomView(make<ui::View>(QRectF(0, 0, 120, 0)));
    row.onSwiped({ &row, [this](bool isOpen) { heard.append(isOpen ? "open" : "closed"); } });
    const auto left = [&] { return row.contentView()->convert(QPointF()).x(); };

    pullAndRelease({ 300, 140 }, { -60, 0 });
    EXPECT_EQ(left(), 0);
    pull({ 310, 140 }, { -300, 0 });
    EXPECT_EQ(left(), -220);
    release();
    EXPECT_EQ(left(), -120);
    drag({ 100, 140 }, { 150, 140 }, 0.05);
    EXPECT_EQ(left(), 0);

    row.setSwipedEnable(false);
    pullAndRelease({ 300, 140 }, { -200, 0 });
    row.setSwipedEnable(true);
    pullAndRelease({ 300, 170 }, { -20, -100 });
    EXPECT_GT(list->contentOffset().y(), 50);
    row.setContainerEditing(true, ui::Animated::No);
    EXPECT_EQ(left(), -120);
    EXPECT_EQ(heard, QStringList({ "closed", "open", "closed" }));
}
