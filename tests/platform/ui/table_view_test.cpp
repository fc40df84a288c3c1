/*
 * Drives a table view with simulated touches, offsets and data source calls, then checks the
 * cells, frames and callbacks that result. Words is both model and recorder: its sections feed the
 * table, heard keeps taps, selections and deletions in order, and two counters show how much the
 * table asked for. A test changes the sections first and tells the table afterwards, because the
 * table asks Words again while it reloads or updates.
 */
#include "support/customer.h"
#include "ui/controls/button.h"
#include "ui/scrolling/refresh_control.h"
#include "ui/tables/table_view.h"
#include "ui/touch/gesture.h"
#include "ui/views/label.h"
#include "ui/views/window.h"

#include <gtest/gtest.h>

using namespace ui;

namespace {

struct WordCell : TableCell {
    WordCell()
    {
        content().add(label);
        content().add(button);
    }

    const Ref<Label> label = make<Label>(QRectF(15, 0, 200, 50));
    const Ref<Button> button = make<Button>(QRectF(250, 0, 70, 50));
};

// Sections of words, in rows of 50.
struct Words : Object, TableDataSource {
    int numberOfSections(TableView &) override { return sections.size(); }
    int numberOfRows(TableView &, int section) override { return sections[section].size(); }
    // The comma counts the request before the height is chosen. An empty word makes a row of
    // height 0.
    double heightForRow(TableView &, IndexPath path) override { return ++heightsAsked, at(path).isEmpty() ? 0 : 50; }
    double heightForHeader(TableView &, int) override { return headerHeight; }
    Ref<View> viewForHeader(TableView &, int section) override
    {
        return headerHeight ? make<Label>(QRectF(), QString("head %1").arg(section)) : nullptr;
    }
    Ref<TableCell> cellForRow(TableView &table, IndexPath path) override
    {
        // The lambda runs for a cell that has to be made, not for a reused one, so cellsMade
        // counts real cells and a button gets its handler once.
        const auto cell = table.reuse<WordCell>("word", [this](WordCell &cell) {
            ++cellsMade;
            cell.button->on(Tapped, { this, [this] { heard.append("button"); } });
        });
        // Needed on every request: a reused cell still holds the word of its former row.
        cell->label->setText(at(path));
        return cell;
    }
    void willDisplay(TableView &, TableCell &, IndexPath) override { whenShown(); }
    void didSelectRow(TableView &, IndexPath path) override { heard.append("+" + at(path)), whenSelected(); }
    void didDeselectRow(TableView &, IndexPath path) override { heard.append("-" + at(path)); }
    bool canDeleteRow(TableView &, IndexPath path) override { return deletable.contains(at(path)); }
    void commitDeletion(TableView &table, IndexPath path) override
    {
        // The word leaves the model before the table is told, since the table compares the paths
        // with the new number of rows.
        heard.append("delete " + sections[path.section].takeAt(path.row));
        table.updateRows({ path }, {}, RowAnimation::Fade);
    }

    QString at(IndexPath path) const { return sections.at(path.section).at(path.row); }

    QList<QStringList> sections;
    double headerHeight = 0;
    int heightsAsked = 0;
    int cellsMade = 0;
    QStringList heard;
    QStringList deletable;
    // An empty lambda can be called without a check, while an empty std::function would throw.
    std::function<void()> whenShown = [] {};
    std::function<void()> whenSelected = [] {};
};

QStringList numbers(int first, int count)
{
    QStringList words;
    for (int number = first; number < first + count; ++number)
        words.append(QString::number(number));
    return words;
}

constexpr QPointF FirstButton(280, 25);

class TableTest : public testing::Test {
protected:
    TableTest()
    {
        Clock::hold();
        window().add(table).setDataSource(words);
    }

    void show(const QList<QStringList> &sections)
    {
        words->sections = sections;
        table->reload();
        Frame::settle();
    }

    // Members are destroyed in reverse order, so the fixture releases the table before its data
    // source.
    const Ref<Words> words = make<Words>();
    Ref<TableView> table = make<TableView>(QRectF(0, 0, 320, 200));
};

}

TEST_F(TableTest, aLongListNeedsFewCellsAndNoHeightsWhileItScrolls)
{
    show({ numbers(0, 1000) });
    // Steps of 40 also stop between rows. At offset 40 the 200 in sight touch rows 0 to 4, hence
    // five cells; at 5000 rows 100 to 103 fit exactly.
    for (int y = 0; y <= 5000; y += 40) {
        table->setContentOffset({ 0, double(y) });
        Frame::settle();
    }
    EXPECT_EQ(Customer::texts(), numbers(100, 4));
    EXPECT_EQ(words->cellsMade, 5);
    // One request for each row, so scrolling has to work from remembered heights.
    EXPECT_EQ(words->heightsAsked, 1000);
    EXPECT_EQ(table->pathAt({ 10, 5050 }), (IndexPath { 0, 101 }));
    EXPECT_EQ(table->pathOf(*Customer::viewReading("102")), (IndexPath { 0, 102 }));
    EXPECT_FALSE(table->pathAt({ 10, 50000 }));
}

TEST_F(TableTest, aReloadWhileScrolledLeavesNothingStale)
{
    show({ numbers(0, 100) });
    const auto own = make<View>(QRectF(0, 5000, 320, 40));
    table->add(own);
    table->setContentSize({ 320, 5040 });
    table->setContentOffset({ 0, 4840 });
    Customer::wait(0.1);
    EXPECT_EQ(table->contentSize().height(), 5040);

    words->sections = { { "a", "", "b", "c" } };
    table->reload();
    // Three rows of 50 and the empty one of 0. This is less than the table's height of 200, so the
    // old offset must fall back to 0.
    EXPECT_EQ(table->contentSize().height(), 150);
    EXPECT_EQ(table->contentOffset().y(), 0);
    EXPECT_EQ(Customer::texts(), QStringList({ "a", "b", "c" }));
    EXPECT_EQ(table->subviews().size(), 4);
    EXPECT_EQ(table->subviews().last(), own);
}

TEST_F(TableTest, aReloadLeavesEachRowItsCell)
{
    show({ numbers(0, 9) });
    const auto cells = table->visibleCells();
    show({ numbers(10, 9) });
    EXPECT_EQ(table->visibleCells(), cells);
}

TEST_F(TableTest, headersStickToTheInsetUntilTheNextOnePushes)
{
    words->headerHeight = 20;
    show({ numbers(0, 4), numbers(4, 9) });
    // Section 0 has its header at 0 and its rows from 20 to 220, where the next header begins.
    // Pulled down by 30, the header stays at 0. At 100 it follows offset plus top inset, so an
    // inset of 15 gives 115. At 210 the next header has pushed it up to 220 - 20 = 200.
    const struct {
        double inset, offset, top;
    } cases[] = { { 0, -30, 0 }, { 0, 100, 100 }, { 0, 210, 200 }, { 15, 100, 115 }, { -10, 100, 90 } };
    for (const auto &[inset, offset, top] : cases) {
        table->setContentInset({ 0, inset, 0, 0 });
        table->setContentOffset({ 0, offset });
        const View *header = Customer::viewReading("head 0");
        ASSERT_TRUE(header) << offset;
        EXPECT_EQ(header->y(), top) << offset;
        EXPECT_GE(table->subviews().indexOf(header), table->visibleCells().size());
    }
    table->setContentInset({});
    table->scrollRowToTop({ 1, 2 }, Animated::No);
    // The row starts at 240 + 2 * 50 = 340. The offset stops 20 before it, or the sticking header
    // would cover it.
    EXPECT_EQ(table->contentOffset().y(), 320);
}

TEST_F(TableTest, headerViewFooterViewAndGroupsMakeRoom)
{
    table = &window().add(make<TableView>(QRectF(0, 0, 320, 400), TableView::Grouped));
    table->setDataSource(words);
    show({ { "a" }, { "b" } });
    // Row "a" takes 50 of the 120. The other 70 is spacing of the groups, as headerHeight is 0
    // here.
    EXPECT_EQ(table->rectOfRow({ 1, 0 }), QRectF(0, 120, 320, 50));

    table->setHeaderView(make<View>(QRectF(0, 0, 1, 30)));
    table->setFooterView(make<View>(QRectF(0, 0, 1, 10)));
    EXPECT_EQ(table->cellAt({ 1, 0 })->y(), 150);
    // The header view moves the rows down by 30, so the last one ends at 200, and 17.5 of spacing
    // follows. The footer's width of 1 gives way to the table's 320.
    EXPECT_EQ(table->footerView()->frame(), QRectF(0, 217.5, 320, 10));
    EXPECT_EQ(table->contentSize().height(), 227.5);
}

TEST_F(TableTest, onlyATapOnTheRowItselfSelectsIt)
{
    show({ numbers(0, 9) });
    Customer::tap("0");
    Customer::tap("1");
    EXPECT_TRUE(table->cellAt({ 0, 1 })->isSelected());
    Customer::tap(FirstButton);
    // Selecting from code is silent: heard gets neither "-1" nor "+2", but the later "-2" shows
    // that it worked.
    table->selectRow({ 0, 2 });
    Customer::drag({ 20, 20 }, { 200, 20 });
    table->setEditing(true);
    Customer::tap("3");
    table->setEditing(false);
    table->setMultipleSelection(true);
    Customer::tap("3");
    Customer::tap("2");
    // Begins on the button of row 3, but becomes a scroll, so no second "button" is heard.
    Customer::drag({ 280, 170 }, { 280, 20 }, 3);
    EXPECT_EQ(words->heard, QStringList({ "+0", "-0", "+1", "button", "+3", "-2" }));

    table->setContentOffset({ 0, 200 });
    Frame::settle();
    // Rows 4 to 7 are in sight now. The selection belongs to the path, so a reused cell must not
    // carry it along.
    for (const auto &cell : table->visibleCells())
        EXPECT_FALSE(cell->isSelected());
    table->setContentOffset({});
    Frame::settle();
    EXPECT_TRUE(table->cellAt({ 0, 3 })->isSelected());
}

TEST_F(TableTest, aButtonWinsAgainstATapGestureAroundIt)
{
    show({ { "a" } });
    addTap(*table, { words.get(), [&] { words->heard.append("gesture"); } });
    Customer::tap(FirstButton);
    Customer::tap("a");
    // There is no "+a": the gesture takes the tap that would otherwise select the row.
    EXPECT_EQ(words->heard, QStringList({ "button", "gesture" }));
}

TEST_F(TableTest, updatedRowsStartAtTheirOldPlaces)
{
    show({ numbers(0, 9) });
    table->selectRow({ 0, 3 });
    words->sections[0].remove(1, 2);
    words->sections[0].prepend("new");
    // Deleted paths count in the old rows, inserted ones in the new: 0, 1, 2, 3, 4 becomes new, 0,
    // 3, 4.
    table->updateRows({ { 0, 1 }, { 0, 2 } }, { { 0, 0 } }, RowAnimation::Fade);

    // shown() tells what is on screen while the animation runs. Row "3" starts at its old 150 on
    // the way to 100, and "4" starts at 200, where it was just out of sight.
    EXPECT_EQ(table->cellAt({ 0, 0 })->shown().alpha, 0);
    EXPECT_EQ(table->cellAt({ 0, 1 })->shown().frame.y(), 0);
    EXPECT_EQ(table->cellAt({ 0, 2 })->shown().frame.y(), 150);
    EXPECT_EQ(table->cellAt({ 0, 3 })->shown().frame.y(), 200);
    EXPECT_EQ(table->selectedPaths(), QList<IndexPath>({ { 0, 2 } }));
    Customer::wait(0.5);
    EXPECT_EQ(Customer::texts(), QStringList({ "new", "0", "3", "4" }));
    EXPECT_EQ(table->subviews().size(), 4);

    words->sections[0] = QStringList { "x", "y" };
    // Eight rows less one would be seven, but the model has two. The table must then show the
    // model at once, with no animation to wait for.
    table->updateRows({ { 0, 0 } }, {}, RowAnimation::Top); // Too few to explain it.
    EXPECT_EQ(Customer::texts(), QStringList({ "x", "y" }));

    words->sections[0] = QStringList { "z" };
    table->reloadSection(0, RowAnimation::Fade);
    Customer::wait(0.5);
    EXPECT_EQ(Customer::texts(), QStringList("z"));
    EXPECT_EQ(table->subviews().size(), 1);
}

TEST_F(TableTest, anOffsetInsideAnimateHasRowsAllTheWay)
{
    show({ numbers(0, 1000) });
    animate(1, [&] { table->setContentOffset({ 0, 20000 }); }, { .curve = Curve::Linear });
    Customer::wait(0.5);
    // Halfway the offset is near 10000, so row 201 at 10050 needs a cell. Row 400, at the target
    // of 20000, has one too.
    EXPECT_TRUE(table->cellAt({ 0, 201 }));
    EXPECT_TRUE(table->cellAt({ 0, 400 }));
    Customer::wait(0.6);
    EXPECT_EQ(table->visibleCells().size(), 4);
}

TEST_F(TableTest, framesStopAlsoIfTheTableGoesOutOfSightOnItsWay)
{
    show({ numbers(0, 1000) });
    // Removal comes last, because the loop shows a hidden table again but does not add a removed
    // one back.
    const std::function<void()> exits[] = {
        [&] { table->setHidden(true); },
        [&] { table->removeFromSuperview(); },
    };
    for (const auto &leave : exits) {
        table->setHidden(false);
        animate(1, [&] { table->setContentOffset(table->contentOffset() + QPointF(0, 500)); });
        Customer::wait(0.5);
        leave();
        Customer::wait(1);
        const quint64 frames = Frame::count();
        Customer::wait(1);
        EXPECT_EQ(Frame::count(), frames);
    }
}

TEST_F(TableTest, theDataSourceMayReloadOrDropTheTableInItsCalls)
{
    words->whenShown = [&] {
        // The first call finds nine rows, swaps in one and reloads in the middle of the running
        // reload. Later calls find one row, which ends the recursion.
        if (std::exchange(words->sections, { { "only" } })[0].size() > 1)
            table->reload();
    };
    show({ numbers(0, 9) });
    EXPECT_EQ(Customer::texts(), QStringList("only"));

    const Weak<TableView> watched = table;
    // Drops the fixture's reference and leaves the window inside didSelectRow, so the table must
    // stay alive until that call has returned.
    words->whenSelected = [&] { std::exchange(table, nullptr)->removeFromSuperview(); };
    Customer::tap("only");
    EXPECT_FALSE(watched);
}

TEST_F(TableTest, aLongPullRefreshesOnceAndHoldsTheListOpen)
{
    show({ numbers(0, 9) });
    // Leaves room for the longest pull, which ends at y 410. The rows fill only 450, and pulling
    // must work all the same.
    table->setHeight(500);
    auto &control = table->add(make<RefreshControl>());
    const auto pull = [&](double length) {
        Customer::drag({ 100, 10 }, { 100, 10 + length }, 1);
        Customer::wait(2);
    };
    pull(300);
    EXPECT_FALSE(control.isRefreshing()) << "Nobody listens yet.";

    control.on(Changed, { words.get(), [&] { words->heard.append("refresh"); } });
    pull(100);
    EXPECT_FALSE(control.isRefreshing());
    pull(300);
    pull(300);
    EXPECT_EQ(table->contentOffset().y(), -control.height());
    control.endRefreshing();
    EXPECT_EQ(table->contentOffset().y(), 0);
    EXPECT_EQ(words->heard, QStringList("refresh"));

    // The earlier listener stays, so "refresh" is heard again. Refreshing now ends inside the very
    // call that announces it, and no inset may be left behind.
    control.on(Changed, { &control, &RefreshControl::endRefreshing });
    pull(400);
    EXPECT_EQ(words->heard.size(), 2);
    EXPECT_EQ(table->contentInset().top(), 0);
}

TEST_F(TableTest, aSwipeOffersDeletionAndATouchElsewhereTakesItBack)
{
    words->sections = { { "a", "b", "c" } };
    words->deletable = { "b", "c" };
    table->reload();
    Clock::advance(1);
    const auto swipe = [](const QString &word) {
        const QPointF start = Customer::middleOf(*Customer::viewReading(word));
        Customer::drag(start, start - QPointF(90, 0));
        Clock::advance(1);
    };
    swipe("a");
    EXPECT_FALSE(Customer::reads("删除"));

    swipe("b");
    EXPECT_EQ(table->cellAt({ 0, 1 })->editState(), TableCell::EditState::Confirmation);
    // This tap is spent on closing the offer, so heard has no "+c" at the end.
    Customer::tap("c");
    Clock::advance(1);
    EXPECT_FALSE(Customer::reads("删除"));

    swipe("b");
    table->reload();
    Clock::advance(1);
    EXPECT_FALSE(Customer::reads("删除")) << "The cell may show another row now";

    swipe("c");
    Customer::tap("删除");
    Clock::advance(1);
    Customer::tap("a");
    EXPECT_EQ(words->heard, QStringList({ "delete c", "+a" }));
}

TEST_F(TableTest, whileEditingDeletableRowsHaveAControl)
{
    words->sections = { { "a", "b", "c" } };
    words->deletable = { "b", "c" };
    table->setEditing(true);
    table->reload();
    Clock::advance(1);
    EXPECT_EQ(table->cellAt({ 0, 0 })->content().x(), 0);
    EXPECT_GT(table->cellAt({ 0, 1 })->content().x(), 0);

    Customer::tap(table->convert(QPointF(25, 75)));
    Clock::advance(1);
    EXPECT_EQ(table->cellAt({ 0, 1 })->editState(), TableCell::EditState::ControlAndConfirmation);
    Customer::tap("删除");
    EXPECT_EQ(words->heard, QStringList { "delete b" });

    table->setEditing(false, Animated::Yes);
    // The row is "c" by now. Its frame is final as soon as the call returns, although the change
    // is animated.
    EXPECT_EQ(table->cellAt({ 0, 1 })->content().frame(), table->cellAt({ 0, 1 })->bounds());
}
