#include "kit/tables/plain_table.h"

#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"

void fillWithTable(ui::ViewController &screen, const Ref<ui::TableView> &table, Weak<ui::TableDataSource> source)
{
    setHidesTabBarWhenViewWillAppear(screen);
    table->setFooterView(make<ui::View>());
    table->setSeparatorColor(Palette::line);
    table->setDataSource(std::move(source));
    fillWith(screen.view(), table);
}
