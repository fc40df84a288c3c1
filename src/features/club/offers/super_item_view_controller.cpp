/*
 * Fetches one CMS page in numbered pieces and lists its products as cards, each of which opens its
 * product when tapped. The loader asks for a piece, the service answers, and cmsContentDidLoad
 * hands the items on to the list with the page count that the first component carries.
 */
#include "features/club/offers/super_item_view_controller.h"

#include "features/club/club_parts.h"

SuperItemViewController::SuperItemViewController(const QString &pageID)
    : pageID_(pageID)
    , list_(make<List>(
          Action<const SuperItemInfo &>(this, [this](const SuperItemInfo &item) { pushNextView(item.product_id); })))
{
    setTitle("超级单品");
}

void SuperItemViewController::pushNextView(const QString &productId)
{
    Club::openProduct(productId);
}

void SuperItemViewController::viewDidLoad()
{
    list_->fill(view(), loader_);
    loader_.setUp({ .waiting = Waiting::progress(), .failure = FailureCover::panel() });
    loader_.load();
}

void SuperItemViewController::getSuperItems(int page)
{
    cmsService_.listCmsInfo(pageID_, page, loader_.expect(this, &SuperItemViewController::cmsContentDidLoad));
}

void SuperItemViewController::cmsContentDidLoad(const VLCmsInfo &page)
{
    list_->showPage(loader_, page.valuesOf<SuperItem>(), page.componentsOf<SuperItem>().value(0)->page_count);
}
