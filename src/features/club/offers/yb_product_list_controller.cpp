#include "features/club/offers/yb_product_list_controller.h"

#include "features/club/club_parts.h"
#include "features/club/offers/offer_cells.h"

YBProductListController::YBProductListController(Type type, const QString &id)
    : type_(type)
    , id_(id)
{
    setTitle("元宝商品");
}

void YBProductListController::viewDidLoad()
{
    Club::fillWithTable(view(), table_, this);
    loader_.setUp({ .toast = LoaderOptions::Toast::Always });
    loader_.loadMoreAtEndOf(*table_);
    loader_.load();
}

void YBProductListController::getProducts(int page)
{
    const auto done = loader_.expect(this, &YBProductListController::listDataDidLoad);
    if (type_ == Type::Category)
        service_.getYBProductListByCID(id_, page, Club::PageSize, done);
    else
        service_.getYBProductListByApplyID(id_, page, done);
}

void YBProductListController::listDataDidLoad(const VLYuanbaoProductList &reply)
{
    products_ = loader_.isFirstPage() ? reply.productList : products_ + reply.productList;
    loader_.setPageCount(integerOf(reply.page_count));
    table_->setFooterView(loader_.moreFooter());
    table_->reload();
}

double YBProductListController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return YuanbaoProductCell::Height;
}

Ref<ui::TableCell> YBProductListController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<YuanbaoProductCell>("product");
    cell->updateProduct(*elementAt(products_, path.row));
    return cell;
}

void YBProductListController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    Club::openProduct(elementAt(products_, path.row)->product_id);
}
