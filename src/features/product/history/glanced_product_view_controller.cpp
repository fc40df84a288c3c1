/*
 * Shows the stored history as a table and lets the customer open, delete or clear entries. A
 * deletion goes to HistoryProduct first; getData() then asks for the list again, and show() brings
 * the table, the empty state and the bar button into line with it. Nothing here waits for the
 * removal, because the store handles requests in the order they come.
 */
#include "features/product/history/glanced_product_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "core/support/money.h"
#include "features/product/details/rated_product_cell.h"
#include "kit/controls/color_button.h"
#include "kit/tables/plain_table.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "shell/tab_bar_controller.h"
#include "ui/overlays/notice.h"
#include "ui/screens/navigation_controller.h"

static RatedProductCell::Shown rowOf(const HistoryProduct &product)
{
    // One end of a range is no use alone. With "10" and "20" the row reads "¥10 ~ ¥20"; with
    // either missing it shows the single price.
    const bool hasRange = !product.min_sale_price.isEmpty() && !product.max_sale_price.isEmpty();
    return { .imageUrl = product.img_url,
        .name = product.product_name,
        .price = hasRange ? QString("¥%1 ~ ¥%2").arg(product.min_sale_price, product.max_sale_price)
                          : moneyText(product.product_price, Yuan::Tight),
        .fullStars = product.full_stars,
        .hasHalfStar = product.half_star,
        .reviewCount = QString("(%1)").arg(product.points) };
}

void GlancedProductViewController::viewDidLoad()
{
    setTitle("浏览历史");
    fillWithTable(*this, tableView_, this);
    tableView_->setSeparatorInset(0);
    addEmptyState();
}

void GlancedProductViewController::addEmptyState()
{
    emptyState_->setFrame(view().bounds());
    emptyState_->add(make<ui::ImageView>(QRectF(130, 100, 60, 65), "liulanlishi"));
    addLabel(*emptyState_, { 10, 170, 300, 20 }, "您还没有浏览过商品", 14, Palette::mid, Qt::AlignCenter);

    ui::Button &button = emptyState_->add(buttonWithColor(Palette::white, Palette::pressed));
    button.setFrame({ 100, 220, 120, 34 });
    button.setBorder(1, Palette::line);
    button.setFont(14);
    button.setTitle("马上去逛逛");
    button.setTitleColor(Palette::dark);
    button.on(ui::Tapped, { this, &GlancedProductViewController::guangButtonPressed });
    // Added after the table so that it lies above it, and hidden until show() knows that there is
    // nothing, so it doesn't flash up while the file is read.
    view().add(emptyState_).setHidden(true);
}

void GlancedProductViewController::getData()
{
    HistoryProduct::findAll({ this, &GlancedProductViewController::show });
}

void GlancedProductViewController::show(const QList<HistoryProduct> &oldestFirst)
{
    // Turned round so that row 0 is the newest. The list must be in place before reload(), which
    // makes the table ask for its rows again.
    products_ = { oldestFirst.rbegin(), oldestFirst.rend() };
    tableView_->reload();
    emptyState_->setHidden(!products_.isEmpty());
    if (products_.isEmpty())
        navigationItem().setRight({});
    else
        navigationItem().setRight({ ui::barButton("清空", { this, &GlancedProductViewController::removeAll }) });
}

void GlancedProductViewController::removeAll()
{
    const auto didChoose = [this](int button) {
        // Button 0 is "取消", the first title handed to the alert.
        if (button == 0)
            return;
        UserOperateLog::addUserOperate(LogPage::History, LogEvent::ClearHistory);
        HistoryProduct::removeAll();
        getData();
    };
    ui::showAlert("清除浏览历史记录?", {}, { "取消", "确定" }, { this, didChoose });
}

void GlancedProductViewController::guangButtonPressed()
{
    UserOperateLog::addUserOperate(LogPage::History, LogEvent::GoShopping);
    VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
}

double GlancedProductViewController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return RatedProductCell::Height;
}

Ref<ui::TableCell> GlancedProductViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<RatedProductCell>("GlancedProductTableCell");
    cell->bind(rowOf(elementAt(products_, path.row)));
    return cell;
}

void GlancedProductViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    VLUIUtils::actionForLinkURL("product://pid=" + elementAt(products_, path.row).product_id, {}, LogPage::None);
}

void GlancedProductViewController::commitDeletion(ui::TableView &table, ui::IndexPath path)
{
    table.setEditing(false);
    // The row is translated into a product id, since the store's order is the reverse of the
    // table's and a row number would hit another entry.
    HistoryProduct::remove(elementAt(products_, path.row).product_id);
    getData();
}
