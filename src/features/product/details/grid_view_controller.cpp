/*
 * Shows products in a grid of two to a row, either those handed in or a best-seller list that it
 * loads itself. The title kind_ steers it: it decides whether to load, whether to log the visit,
 * whether ranks are shown and under which page a tap is recorded. Given and loaded products both
 * end up in dataArray_, from which the rows are drawn.
 */
#include "features/product/details/grid_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/product/details/single_grid_cell.h"
#include "kit/palette.h"
#include "kit/tables/plain_table.h"
#include "shell/links/router.h"

GridViewController::GridViewController(
    const QString &kind, const QString &productId, const Records<CommonProduct> &products, const QString &catPath)
    : kind_(kind)
    , productId_(productId)
    , catPath_(catPath)
    , dataArray_(products.mid(0, MostProducts))
{
}

void GridViewController::viewDidLoad()
{
    setTitle(kind_);
    fillWithTable(*this, table_, this);
    table_->setBackground(Palette::gridGround);
    table_->setSeparatorColor(Palette::clear);
    // The cells leave a gap above and beside their products, so the one below the last row is
    // added here.
    table_->setContentInset({ 0, 0, 0, SingleGridCell::Gap });
    loader_.setUp({ .failure = FailureCover::line() });

    // The first title is logged and not loaded, the ranking of similar books is neither logged nor
    // loaded, and other titles go to the loader. The comparison is exact, so a reworded title
    // would start a request.
    if (kind_ == "猜你喜欢")
        UserOperateLog::addUserOperate(LogPage::Product, LogEvent::AlsoBoughtList, { productId_ });
    else if (kind_ != "同类图书排行榜")
        loader_.load();
}

void GridViewController::loadVeloraXXBang()
{
    service_.getBangList(catPath_, "recent7", loader_.expect(this, &GridViewController::bangListDidLoad));
}

void GridViewController::bangListDidLoad(const CustomBangList &reply)
{
    // Replaces whatever the constructor stored, under the same limit, and must come before the
    // reload that counts the rows.
    dataArray_ = productsFrom(reply.list).mid(0, MostProducts);
    table_->reload();
}

void GridViewController::openProduct(const CommonProduct &product)
{
    // isRanked looks at the last character of the title, so a title ending in "榜" is recorded as a
    // ranking.
    VLUIUtils::actionForLinkURL("product://pid=" + product.vl_id, productId_,
        isRanked() ? LogPage::RankOfProduct : LogPage::AlsoBought, { .extraInfo = product.extraInfo() });
}

int GridViewController::numberOfRows(ui::TableView &, int)
{
    return SingleGridCell::rowsFor(dataArray_);
}

double GridViewController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return SingleGridCell::Height;
}

Ref<ui::TableCell> GridViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<SingleGridCell>("SingleGridCell", [this](SingleGridCell &fresh) {
        fresh.onTap({ this, &GridViewController::openProduct });
    });
    // Ranks follow the position in dataArray_, so its order must be that of the ranking.
    cell->bindProducts(dataArray_, path.row, isRanked() ? SingleGridCell::Ranks::Shown : SingleGridCell::Ranks::Hidden);
    return cell;
}
