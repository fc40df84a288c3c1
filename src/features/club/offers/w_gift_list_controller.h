/*
 * Keeps what a coupon grid needs between replies: the category asked for, its name, the choice of
 * categories and the coupons gathered so far. The grid draws its items straight from these
 * members, so a change to the coupons needs a reload of the grid.
 */
#pragma once

#include "kit/tables/grid_view.h"
#include "services/content/cms_service.h"
#include "services/wallet/yuanbao_service.h"
#include "shell/loading/loader.h"
#include "ui/views/label.h"

// The coupons that yuanbao can buy, one category at a time.
class WGiftListController : public ui::ViewController, public VLGridViewDataSource {
public:
    explicit WGiftListController(const QString &categoryId); // "0" for all.

private:
    void viewDidLoad() override;

    int numberOfItemsInGridView(VLGridView &) override { return coupons_.size(); }
    int numberOfColumnsInGridView(VLGridView &) override { return 2; }
    QSizeF sizeForItemInGridView(VLGridView &) override { return { 130, 120 }; }
    // Items are 120 high, which leaves 20 points of each row as a gap.
    std::optional<double> heightForRowInGridView(VLGridView &) override { return 140; }
    Ref<ui::View> viewForItemInGridView(VLGridView &) override;
    void setDataForItemView(VLGridView &, ui::View &item, VLGridViewIndex index) override;

    void addCategoryBar();
    void openFolder();
    void clickFilterBtnFinish(const LQProductInfo &category);
    void cmsContentDidLoad(const VLCmsInfo &page);

    void getLQlist(int page);
    void categoryDidLoad(const VLYuanbaoLQProductList &reply);

    QString cid_;
    // Must stay declared above barLabel_, which takes it as its first text.
    QString categoryName_ = "全部";
    Records<LQProductInfo> categories_;
    Records<LQProductInfo2> coupons_;
    VLYuanbaoService categoryService_;
    VLCmsService cmsService_;
    Loader loader_ { this, &WGiftListController::getLQlist };

    const Ref<ui::Label> barLabel_;
    const Ref<VLGridView> grid_ = make<VLGridView>();
};
