#pragma once

#include "base/clock.h"
#include "features/old_lists/list/old_list_views.h"
#include "features/old_lists/list/segment_controller.h"
#include "features/old_lists/panel/wc_grid_view_controller.h"
#include "kit/products/product_item_view.h"
#include "kit/refreshing/more_button_footer.h"
#include "services/search/category_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"

// The older list of a category's products: one or two in a row, under hot words, shop types and a sort bar, with the
// side panel that narrows it.
class ProductListViewController : public ui::ViewController,
                                  public ForAnybody,
                                  public ui::TableDataSource,
                                  public ui::ScrollDelegate,
                                  public VLSegmentControllerDelegate,
                                  public VLCategoryDlegate,
                                  public ProductItemViewDelegate {
public:
    struct Opening {
        QString title;
        ParamObj query;
        bool isImageModel = false;
        int browserLevel = 0; // Of the browser's screen that embeds it. The log wants to know.
    };

    explicit ProductListViewController(const Opening &opening);

    void btnClick(); // Raises the side panel.
    void scrollToTop();

protected:
    // What a list of other products does differently.
    virtual void askForProducts(const Merchandise &merchandise, Loader &loader);
    virtual void askForFilter(VLFilterService &service, const Merchandise &merchandise, Action<const VLFilter &> done);
    virtual OldListHeader::Words headerWords();
    virtual void clearChoices(ParamObj &query) const;

    void pageDidLoad(const ProductListPage &page);

private:
    void viewDidLoad() override;
    int numberOfRows(ui::TableView &, int) override;
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int) override { return VLSegmentController::Height; }
    Ref<ui::View> viewForHeader(ui::TableView &, int) override { return sortBar_; }
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    void willBeginDragging(ui::ScrollView &) override;
    void didEndDecelerating(ui::ScrollView &) override;

    void valueDidChange(const QString &sortCode) override;
    void didPressBrand() override;
    void changeImageModel() override;
    void reloadProductWithSelect(const FilterChoices &choices) override;
    void didClearChoices() override;
    void selectWcategoryId(const QString &categoryId) override;
    void productItemViewDidSelected(ProductItemView &tile) override;

    enum class Change { Query, Order };
    bool isUnderWay(const ParamObj &query) const;
    void reloadAfter(Change change);
    void requestPage(int page);
    void filterDidLoad(const VLFilter &filter);
    void chooseShopType(ShopType type);
    void chooseBrand(int index);
    void openHotKeyword(int index);
    void logSortBar() const;

    void showFilterButton(bool isOffered);
    void showRows();
    void reloadTableViewHeardView();
    void scrollHeaderAway();
    void dismissAllPopTipViews();

    ParamObj query_;
    bool isImageModel_;
    const int browserLevel_;
    ProductListPage category_; // The first page, with the products of all.
    std::optional<Change> lastChange_; // None while the list is as it was opened.
    bool hasPressedShopType_ = false;
    bool keepsPanelCategories_ = false;
    bool needsFilter_ = true;

    VLCategoryService listService_;
    VLFilterService filterService_;
    Loader loader_ { this, &ProductListViewController::requestPage };
    Timer headerScroll_;

    const Ref<ui::View> listArea_ = make<ui::View>(); // All but the side panel.
    const Ref<ui::TableView> table_ = make<ui::TableView>();
    const Ref<VLSegmentController> sortBar_ = make<VLSegmentController>(this);
    const Ref<MoreButtonFooter> footer_ = make<MoreButtonFooter>(80, Action<>(this, [this] { loader_.loadMore(); }));
    const Ref<WCGridViewController> cateVC_ = make<WCGridViewController>(this);
    Ref<BrandDropDown> brandDropDown_;
};
