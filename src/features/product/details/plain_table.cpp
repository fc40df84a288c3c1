/*
 * Gives a screen a table that fills its view and resizes with it, in the common plain style.
 */
#include "features/product/details/plain_table.h"

#include "kit/palette.h"
#include "kit/tab_bar_flag.h"

// The source is held weakly because screens pass themselves, and a table that owned its screen
// would form a cycle.
void fillWithTable(ui::ViewController &screen, const Ref<ui::TableView> &table, Weak<ui::TableDataSource> source)
{
    setHidesTabBarWhenViewWillAppear(screen);
    table->setFrame(screen.view().bounds());
    table->setResizing(ui::FlexibleSize);
    table->setFooterView(make<ui::View>());
    table->setSeparatorColor(Palette::line);
    table->setDataSource(std::move(source));
    screen.view().add(table);
}
