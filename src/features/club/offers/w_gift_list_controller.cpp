/*
 * Shows coupons in a grid under a bar that names the current category. A tap on the bar slides in
 * the categories, and a choice there changes the id and starts the loader again. Each reply
 * refreshes the bar, the categories and the coupons together. The banner above the grid comes from
 * a request of its own.
 */
#include "features/club/offers/w_gift_list_controller.h"

#include "features/club/club_parts.h"
#include "features/club/offers/cate_view.h"
#include "features/club/offers/folder_view_controller.h"
#include "features/club/offers/gift_item_view_controller.h"
#include "kit/overlays/empty_view.h"
#include "kit/pagers/cms_scroll_view.h"
#include "kit/panels/slide_layer.h"
#include "kit/view_parts.h"

static constexpr double CategoryBarHeight = 40;

WGiftListController::WGiftListController(const QString &categoryId)
    : cid_(categoryId)
    , barLabel_(make<ui::Label>(QRectF(10, 10, 300, 20), categoryName_, 14, Palette::ink))
{
    setTitle("福利推荐");
}

void WGiftListController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), grid_);
    // The grid first fills the view, then gives up its top 40 points to the category bar.
    grid_->setFrame(view().bounds().adjusted(0, CategoryBarHeight, 0, 0));
    grid_->setDataSource(this);
    // The coupon is looked up at the tap, so the index is read against the list as it stands then.
    const auto open = [this](VLGridViewIndex index) {
        push(make<GiftItemViewController>(elementAt(coupons_, index.position)->coupon_apply_id));
    };
    grid_->onSelect({ this, open });
    addCategoryBar();

    // This goes past the loader, so the coupons do not wait for the banner.
    cmsService_.listCmsInfo(CmsPage::Gifts, {}, { this, &WGiftListController::cmsContentDidLoad });
    loader_.setUp(*grid_, { .toast = LoaderOptions::Toast::Always });
    loader_.loadMoreAtEndOf(grid_->table());
    loader_.load();
}

void WGiftListController::addCategoryBar()
{
    ui::Control &bar = view().add(make<ui::Control>(QRectF(0, 0, Club::Width, CategoryBarHeight)));
    bar.setBackground(Palette::white);
    bar.add(barLabel_).setAlignment(Qt::AlignHCenter);
    Club::addArrow(bar, { 300, 20 });
    UIFactory::addLine(bar, UIFactory::AtBottom);
    bar.on(ui::Tapped, { this, &WGiftListController::openFolder });
}

void WGiftListController::openFolder()
{
    const Action<const LQProductInfo &> chosen(this, &WGiftListController::clickFilterBtnFinish);
    VLSlideLayer::sharedLayer().callSlideLayerWithView(
        make<FolderViewController>(categories_, chosen), SlideEdge::Right);
}

void WGiftListController::clickFilterBtnFinish(const LQProductInfo &category)
{
    // The id has to change before load(), because getLQlist reads it when the loader asks for a
    // page.
    cid_ = category.coupon_cate_dict_id;
    categoryName_ = category.cate_name;
    // The bare name shows at once; categoryDidLoad adds the number.
    barLabel_->setText(categoryName_);
    // Otherwise the cover of a category without coupons would lie over the next one.
    VLEmptyView::closeFromView(*grid_);
    loader_.load();
    VLSlideLayer::sharedLayer().closeSlideLayer();
}

// Only the first banner shows. Without one, or after a failure, there is none.
void WGiftListController::cmsContentDidLoad(const VLCmsInfo &page)
{
    const Records<FlowCompoValue> banners = page.valuesOf<FlowCompo>();
    if (banners.isEmpty())
        return;
    const auto header = make<ui::View>(QRectF(0, 0, Club::Width, 124));
    const Action<int> open(this, [link = "cmsbaseview://" + banners.first()->page_id] { Club::openLink(link); });
    header->add(make<VLCMSScrollView>(QRectF(10, 10, 300, 114), QStringList(banners.first()->img_url), open));
    grid_->table().setHeaderView(header);
}

void WGiftListController::getLQlist(int page)
{
    categoryService_.getLQProductList(
        cid_, page, Club::PageSize, loader_.expect(this, &WGiftListController::categoryDidLoad));
}

void WGiftListController::categoryDidLoad(const VLYuanbaoLQProductList &reply)
{
    // With a category_count of "12" the bar reads "全部  可兑换礼券数量 12", the number in orange.
    ui::StyledText bar(categoryName_ + "  可兑换礼券数量");
    bar.append(" " + reply.category_count, 14, Palette::orange);
    barLabel_->setText(bar);
    categories_ = reply.categorylist;

    // A first page replaces the coupons and later ones are added: 20 shown and 20 more make 40,
    // but a first page of 5 leaves 5.
    coupons_ = loader_.isFirstPage() ? reply.couponlist : coupons_ + reply.couponlist;
    loader_.setPageCount(integerOf(reply.page_count));
    grid_->table().setFooterView(loader_.moreFooter());
    grid_->reloadData();
    // Only a new list starts at the top; a further page must leave the customer where they had
    // scrolled to.
    if (loader_.isFirstPage())
        grid_->table().setContentOffset({});
    // Tested on the joined list, so an empty later page brings no cover over coupons that are
    // already there.
    if (coupons_.isEmpty())
        VLEmptyView::showFromView(*grid_, "giftcard", "暂无可兑换的礼券");
}

Ref<ui::View> WGiftListController::viewForItemInGridView(VLGridView &)
{
    return make<CateView::Card>();
}

void WGiftListController::setDataForItemView(VLGridView &, ui::View &item, VLGridViewIndex index)
{
    // The cast holds because viewForItemInGridView makes nothing but CateView::Card.
    static_cast<CateView::Card &>(item).setProduct(*elementAt(coupons_, index.position), index.position);
}
