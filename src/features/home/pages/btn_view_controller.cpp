#include "features/home/pages/btn_view_controller.h"

#include "features/home/product_table.h"
#include "kit/overlays/empty_view.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"

BtnViewController::BtnViewController(const QString &query, const QString &pageId)
    : query_(query)
    , pageId_(pageId)
    , products_(make<ProductTable>(
          ProductTable::ViewType::List, Action<const CommonProduct &>(this, &BtnViewController::open)))
{
}

BtnViewController::~BtnViewController() = default;

void BtnViewController::viewDidLoad()
{
    fillWith(view(), products_);
    loader_.loadMoreAtEndOf(products_->tableView());
    loader_.load();
}

void BtnViewController::requestPage(int page)
{
    service_.allNewSearchByQuery(query_, page, loader_.expect(this, &BtnViewController::pageDidLoad));
}

void BtnViewController::pageDidLoad(const VLSearch &reply)
{
    loader_.setPageCount(integerOf(reply.pageInfo->page_total));
    products_->append(reply.products, listFooter(loader_));
    if (products_->isEmpty())
        VLEmptyView::showFromView(view(), "search_emptyResult_flag", "没有找到相关的商品");
}

void BtnViewController::open(const CommonProduct &product)
{
    VLUIUtils::actionForLinkURL("product://pid=" + product.vl_id, pageId_, LogPage::Topic);
}
