/*
 * Shows a small dark menu as a tip under a bar button and reports the tab of the chosen row.
 * Functions is the one source for titles, icons and results. A further entry there needs a taller
 * table, too: the height is fixed at 118 for rows of 40, and scrolling is off.
 */
#include "features/product/header/more_function_table_view.h"

#include "ui/overlays/tip.h"
#include "ui/tables/table_view.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

namespace {

constexpr struct {
    const char *title;
    const char *icon;
    Tab tab;
} Functions[] = {
    { "首页", "icon_product_details_home", Tab::Home },
    { "分类搜索", "icon_product_details_search", Tab::Category },
    { "我的Velora", "icon_product_details_mine", Tab::Account },
};

class MoreFunctionTableView : public ui::TableView, public ui::TableDataSource {
public:
    explicit MoreFunctionTableView(Action<Tab> didSelect)
        : TableView({ 0, 0, 135, 118 })
        , didSelect_(std::move(didSelect))
    {
        setBackground(Qt::transparent);
        setSeparatorColor({ 103, 110, 125 });
        setSeparatorInset(0);
        setScrollable(false);
        // The table feeds itself from Functions, so no separate source has to be kept alive beside
        // it.
        setDataSource(this);
    }

private:
    int numberOfRows(TableView &, int) override { return std::size(Functions); }
    double heightForRow(TableView &, ui::IndexPath) override { return 40; }

    Ref<ui::TableCell> cellForRow(TableView &, ui::IndexPath path) override
    {
        const auto cell = make<ui::TableCell>();
        cell->setBackground(Qt::transparent);
        cell->setSelectionColor(Qt::transparent);
        cell->content().add(make<ui::ImageView>(QRectF(14, 10, 20, 20), Functions[path.row].icon));
        cell->content().add(
            make<ui::Label>(QRectF(44, 0, 88, 40), Functions[path.row].title, 15, QColor(197, 199, 200)));
        return cell;
    }

    void didSelectRow(TableView &, ui::IndexPath path) override
    {
        // The menu closes before the choice is handed on, so it doesn't stay over the tab that
        // comes up.
        ui::closeTip();
        didSelect_(Functions[path.row].tab);
    }

    const Action<Tab> didSelect_;
};

}

void showMoreFunctions(const ui::View &barButton, Action<Tab> didSelect)
{
    // For a button of 44 by 44 this is the point (22, 39): the middle, 5 above the lower edge.
    const QPointF below = barButton.convert(QPointF(barButton.width() / 2, barButton.height() - 5));
    ui::showTip(make<MoreFunctionTableView>(didSelect), QColor(77, 82, 93, 245), below, ui::TipSide::Below);
}
