/*
 * Turns a two-column picker whose second column depends on the first, and checks which row comes
 * to rest in the middle and what the data source hears. Regions records reported choices and
 * reloads the cities when the province changes. The clock is held, so a wheel turns only while a
 * test advances time.
 */
#include "base/clock.h"
#include "support/customer.h"
#include "ui/controls/picker.h"
#include "ui/views/parts/stage.h"

#include <gtest/gtest.h>

using namespace ui;

namespace {

// Province n has n cities.
struct Regions : Object, PickerDataSource {
    int numberOfColumns(Picker &) override { return 2; }
    // Province 0 has no cities, so at first the second column is empty and its selected row is -1.
    int numberOfRows(Picker &picker, int column) override { return column == 0 ? 30 : picker.selectedRow(0); }
    QString titleForRow(Picker &, int column, int row) override
    {
        return (column ? "市" : "省") + QString::number(row);
    }

    void didSelectRow(Picker &picker, int column, int row) override
    {
        choices.append(titleForRow(picker, column, row));
        if (column == 0)
            picker.reloadColumn(1);
    }

    QStringList choices;
};

struct Wheels : testing::Test {
    Wheels()
    {
        Clock::hold();
        picker->setDataSource(regions);
        stage().put(picker, Stage::Level::Window);
    }

    double distanceFromMiddle(const QString &title) const
    {
        const View *row = Customer::viewReading(title);
        // A missing row gives NAN, which equals nothing and so fails the comparisons with 0.
        return row ? Customer::middleOf(*row).y() - Picker::Height / 2 : NAN;
    }

    const Ref<Regions> regions = make<Regions>();
    const Ref<Picker> picker = make<Picker>();
};

}

TEST_F(Wheels, codeSelectsSilentlyAndOnlyRowsThatExist)
{
    EXPECT_EQ(picker->selectedRow(0), 0);
    EXPECT_EQ(picker->selectedRow(1), -1);
    EXPECT_EQ(picker->selectedRow(2), -1);

    // Row 99 is cut to the last one, 29. As code selects silently, Regions does not reload the
    // cities, so the test must do it before city 20 exists.
    picker->selectRow(0, 99, Animated::Yes);
    picker->reloadColumn(1);
    picker->selectRow(1, 20);
    Clock::advance(1);
    EXPECT_EQ(distanceFromMiddle("省29"), 0);
    EXPECT_EQ(distanceFromMiddle("市20"), 0);

    picker->selectRow(0, 3);
    picker->reload();
    // Province 3 leaves three cities, so the selection falls from 20 to the last, 2.
    EXPECT_EQ(picker->selectedRow(1), 2);
    EXPECT_EQ(distanceFromMiddle("市2"), 0);
    EXPECT_TRUE(regions->choices.isEmpty());
}

TEST_F(Wheels, aTapChoosesItsRow)
{
    for (const QString title : { "省2", "省2", "市1" }) {
        Customer::tap(title);
        Clock::advance(1);
    }
    // The second tap hits the row already chosen and reports nothing.
    EXPECT_EQ(regions->choices, QStringList({ "省2", "市1" }));
}

TEST_F(Wheels, comeToRestOnARowAndReportItOnce)
{
    const std::function<void()> turns[] = {
        [] {
            Customer::drag({ 80, 180 }, { 80, 85 });
        },
        [] {
            Customer::turnWheel({ 80, 100 }, { 0, 55 });
        },
        [] {
            // The tap comes while the wheel may still be turning, and must not lead to a second
            // report.
            Customer::drag({ 80, 180 }, { 80, 85 });
            Clock::advance(0.2);
            Customer::tap(QPointF(80, 100));
        },
        [] {
            Customer::drag({ 80, 200 }, { 80, 10 }, 0.05);
        },
    };
    for (const auto &turn : turns) {
        turn();
        Clock::advance(2);
        const QString title = "省" + QString::number(picker->selectedRow(0));
        // Taking the list empties it for the next turn, which starts from the row reached here.
        EXPECT_EQ(std::exchange(regions->choices, {}), QStringList { title });
        EXPECT_EQ(distanceFromMiddle(title), 0);
    }
}
