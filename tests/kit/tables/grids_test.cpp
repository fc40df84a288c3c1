#include "kit/tables/grid_view.h"
#include "kit/tables/tiles_view.h"
#include "ui/views/label.h"

#include "kit/tables/list_test.h"

using namespace ui::Customer;

namespace {

struct Items : Object, VLGridViewDataSource {
    int numberOfItemsInGridView(VLGridView &) override { return count; }
    int numberOfColumnsInGridView(VLGridView &) override { return columns; }
    QSizeF sizeForItemInGridView(VLGridView &) override { return { 80, 50 }; }
    std::optional<double> heightForRowInGridView(VLGridView &) override { return 60; }
    Ref<ui::View> viewForItemInGridView(VLGridView &) override { return make<ui::Label>(); }
    void setDataForItemView(VLGridView &, ui::View &view, VLGridViewIndex index) override
    {
        static_cast<ui::Label &>(view).setText(QString::number(index.position));
    }
    bool nextPageHave() override { return hasMore; }
    void loadMore() override { ++loads; }

    int count = 7;
    int columns = 3;
    bool hasMore = true;
    int loads = 0;
};

struct Tiles : Object, VLTilesViewDataSource, VLTilesViewDelegate {
    int numberOfTilesInTilesView(VLTilesView &) override { return sizes.size(); }
    Ref<ui::View> viewForIndex(VLTilesView &, int index) override
    {
        return make<ui::Label>(QRectF({}, sizes[index]), QString::number(index));
    }
    void tilesViewDidTrigger(ListTrigger trigger) override { triggers.append(trigger); }
    void tilesViewDidSelect(ui::View &, int index) override { selected = index; }

    QList<QSizeF> sizes;
    QList<ListTrigger> triggers;
    int selected = -1;
};

QRectF frameOf(const QString &text)
{
    const ui::View *view = viewReading(text);
    return view ? view->convert(view->bounds()) : QRectF();
}

}

TEST_F(ListTest, gridFillsRowsLoadsMoreAndReportsTaps)
{
    const auto items = make<Items>();
    auto &grid = ui::window().add(make<VLGridView>(Frame));
    grid.setDataSource(items);
    grid.onSelect({ &grid, [this](VLGridViewIndex index) { heard.append(QString::number(index.position)); } });
    settle();
    EXPECT_EQ(items->loads, 1);
    EXPECT_TRUE(reads("正在加载更多..."));
    EXPECT_EQ(frameOf("4"), QRectF(120, 70, 80, 50));
    tap("5");
    tap({ 160, 150 }); // Where an eighth would be.
    EXPECT_EQ(heard, QStringList { "5" });

    items->count = 4;
    items->hasMore = false;
    grid.reloadData();
    settle();
    EXPECT_EQ(texts(), QStringList({ "0", "1", "2", "3" }));
    EXPECT_EQ(frameOf("3"), QRectF(20, 70, 80, 50));
    EXPECT_EQ(grid.table().contentSize().height(), 140);

    items->columns = 0;
    grid.reloadData();
    EXPECT_EQ(grid.table().numberOfRows(0), 4);
}

TEST_F(ListTest, tilesFlowInRowsAndOnlyNearOnesHaveContent)
{
    const auto tiles = make<Tiles>();
    tiles->sizes = QList<QSizeF> { { 90, 100 }, { 90, 50 }, { 301, 50 } } + QList<QSizeF>(60, { 90, 50 });
    auto &board = ui::window().add(make<VLTilesView>(Frame));
    board.setDataSource(tiles);
    board.setDelegate(tiles);
    board.setParams({ .x_offset = 10, .y_offset = 5, .x_blank = 10, .y_blank = 8 });
    board.setLoadMoreEnabled(true);
    settle();
    EXPECT_FALSE(reads("2")) << "Too wide";
    EXPECT_EQ(frameOf("3"), QRectF(210, 5, 90, 50));
    EXPECT_EQ(frameOf("4"), QRectF(10, 113, 90, 50));

    const Weak<ui::View> first = viewReading("0");
    pullAndRelease({ 100, 390 }, { 0, -380 });
    EXPECT_FALSE(first);
    EXPECT_TRUE(tiles->triggers.isEmpty());
    for (int times = 0; times < 3; ++times)
        pullAndRelease({ 100, 390 }, { 0, -380 });
    EXPECT_EQ(tiles->triggers, QList { ListTrigger::LoadMore });
    tap("62");
    EXPECT_EQ(tiles->selected, 62);
}
