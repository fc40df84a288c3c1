#include "kit/tables/table_view_v2.h"

#include "kit/tables/list_test.h"

using namespace ui::Customer;

namespace {

struct NumberCell : ui::TableCell {
    static constexpr double Height = 100;
    void setCellData(int number) { label.setText(QString::number(number)); }
    ui::Label &label = content().add(make<ui::Label>(bounds()));
};

struct WordCell : ui::TableCell {
    void setCellData(const QString &word)
    {
        label.setText(word);
        setHeight(word.size() * 20);
    }
    ui::Label &label = content().add(make<ui::Label>(bounds()));
};

struct Triggers : Object, VLTableViewV2Delegate {
    void VLTableViewV2DidTrigger(ListTrigger trigger, VLTableViewV2 &) override { all.append(trigger); }
    QList<ListTrigger> all;
};

class DataTableTest : public ListTest {
protected:
    DataTableTest() { ui::window().add(list).setDelegate(triggers); }

    void show(int rows, LoadMoreStyle style = LoadMoreStyle::None)
    {
        for (int row = 0; row < rows; ++row)
            list->appendData<NumberCell>(row);
        list->setLoadMoreStyle(style);
        list->refreshTable();
        settle();
    }

    const Ref<VLTableViewV2> list = make<VLTableViewV2>(Frame);
    const Ref<Triggers> triggers = make<Triggers>();
    ui::TableView &table = list->tableView();
};

}

TEST_F(DataTableTest, rowsOfSeveralKindsAreMeasuredShownAndTapped)
{
    const auto open = [this](const QString &word) {
        list->clearDatas();
        heard.append(word);
    };
    list->appendDataArray<WordCell>(QStringList { "ab", "cde" }, { triggers.get(), open }, 2);
    list->setSectionHeights(2, 30.4, 12.6);
    list->setSectionHeights(0, 30, 0);
    list->setSectionViews(0, make<ui::View>(QRectF(0, 0, 320, 50)));
    show(1);
    EXPECT_EQ(table.rectOfRow({ 2, 1 }), QRectF(0, 50 + 100 + 30 + 40, 320, 60));
    EXPECT_EQ(list->cellDataForIndexPath<int>({ 2, 0 }), nullptr);

    tap("cde");
    tap("ab"); // Still in sight, but gone.
    EXPECT_EQ(heard, QStringList { "cde" });
    EXPECT_TRUE(list->checkIfDatasClear());
}

TEST_F(DataTableTest, loadsMoreOnceNearTheEndAndStaysInPlace)
{
    show(12, LoadMoreStyle::Automatic);
    table.setContentOffset({ 0, 799 });
    EXPECT_TRUE(triggers->all.isEmpty());
    table.setContentOffset({ 0, 800 });
    table.setContentOffset({ 0, 840 });
    settle();
    EXPECT_FALSE(reads("加载更多"));

    show(0, LoadMoreStyle::Automatic);
    EXPECT_EQ(triggers->all, QList { ListTrigger::LoadMore });
    EXPECT_EQ(table.contentOffset().y(), 840);
    EXPECT_TRUE(reads("加载更多"));
    show(0);
    EXPECT_EQ(table.contentSize().height(), 1200);
}

TEST_F(DataTableTest, shortListsAndTheTapStyleLoadMoreOnlyByATap)
{
    for (const auto &[rows, style] : { std::pair(3, LoadMoreStyle::Automatic), { 1, LoadMoreStyle::ByTap } }) {
        triggers->all.clear();
        show(rows, style);
        pullAndRelease({ 100, 300 }, { 0, -200 });
        EXPECT_TRUE(triggers->all.isEmpty());
        tap("加载更多");
        EXPECT_EQ(triggers->all, QList { ListTrigger::LoadMore });
    }
}

TEST_F(DataTableTest, pullRefreshesAndThenShowsItsTime)
{
    Clock::setDate(QDateTime({ 2015, 3, 4 }, { 17, 5 }));
    list->setRefreshStyle(RefreshStyle::Pull);
    list->setRefreshDateParams({ .placeholder = "下拉", .head = "于 ", .tail = " 更新" });
    show(8);
    pullAndRelease({ 100, 50 }, { 0, 300 });
    EXPECT_EQ(triggers->all, QList { ListTrigger::Refresh });
    EXPECT_TRUE(reads("下拉"));

    show(0);
    EXPECT_EQ(table.contentOffset().y(), 0);
    pullAndRelease({ 100, 50 }, { 0, 300 });
    EXPECT_TRUE(reads("于 2015-03-04 17:05 更新"));
}

TEST_F(DataTableTest, failureCoverRetriesAlsoWithoutPullToRefresh)
{
    show(3);
    list->tableTrigger(ListTrigger::Refresh);
    EXPECT_TRUE(triggers->all.isEmpty());

    list->refreshCoverView().waitingLabel().setText("稍候");
    list->showTapRefreshCover();
    settle();
    tap(*list);
    tap(*list);
    settle();
    EXPECT_EQ(triggers->all, QList { ListTrigger::Refresh });
    EXPECT_EQ(texts(), QStringList { "稍候" });
    show(1);
    EXPECT_EQ(texts(), QStringList { "0" });
}

TEST_F(DataTableTest, insertionsAndDeletionsShowTogetherAndSpareTheOtherCells)
{
    show(3);
    const Ref<ui::TableCell> kept = table.cellAt({ 0, 2 });
    list->insertDataArray(TableRow::listOf<NumberCell>(QList { 7, 0, 8 }), { 0, 1 });
    list->deleteDataArray(QList { 0 }, 0);
    list->refreshTableWithAnimation(ui::RowAnimation::Fade);
    settle();
    EXPECT_EQ(texts(), QStringList({ "1", "7", "8", "2" }));
    EXPECT_EQ(table.cellAt({ 0, 3 }), kept.get());
}
