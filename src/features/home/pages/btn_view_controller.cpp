#include "features/home/pages/btn_view_controller.h"

#include "features/home/product_table.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/loading_view.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"

BtnViewController::BtnViewController(const QString &query, const QString &pageId)
    : query_(query)
    , pageId_(pageId)
    , products_(make<ProductTable>(ProductTable::ViewType::List,
          Action<const CommonProduct &>(this, &BtnViewController::open),
          Action<>(this, [this] { paging_.loadMore(); })))
{
}

BtnViewController::~BtnViewController() = default;

void BtnViewController::viewDidLoad()
{
    fillWith(view(), products_);
    VLLoadingView::showFromView(view());
    paging_.reload();
}

void BtnViewController::requestPage(int page)
{
    service_.allNewSearchByQuery(query_, page, paging_.expect(this, &BtnViewController::pageDidLoad));
}

void BtnViewController::pageDidLoad(const VLSearch &reply)
{
    VLLoadingView::closeFromView(view());
    if (reply.hasError && products_->isEmpty())
        return VLLoadingView::showFailure(view(), reply.errorCode, { this, [this] { paging_.reload(); } });
    if (reply.hasError)
        return VLToast::showToast(reply.getErrorMsg());

    paging_.setPageCount(integerOf(reply.pageInfo->page_total));
    products_->append(reply.products, paging_.hasMore());
    if (products_->isEmpty())
        VLEmptyView::showFromView(view(), "search_emptyResult_flag", "没有找到相关的商品");
}

void BtnViewController::open(const CommonProduct &product)
{
    VLUIUtils::actionForLinkURL("product://pid=" + product.vl_id, pageId_, LogPage::Topic);
}
