/*
 * Declares the sheet of favourites, which is its own table's data source and the delegate of the
 * tiles in it. Loader, service and products live in the sheet, so each opening starts from an
 * empty list.
 */
#pragma once

#include "core/logs/log_names.h"
#include "kit/panels/fake_present_view_controller.h"
#include "kit/products/product_item_view.h"
#include "services/account/wishlist_service.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// The customer's favourites, as a sheet over a product list.
class VLWishListViewController : public VLFakePresentViewController,
                                 public ui::TableDataSource,
                                 public ProductItemViewDelegate {
public:
    explicit VLWishListViewController(LogPage source); // That of the list.

private:
    void viewDidLoad() override;
    void requestPage(int page);
    void pageDidLoad(const VLWishlist &reply);

    int numberOfRows(ui::TableView &, int) override;
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void productItemViewDidSelected(ProductItemView &tile) override;

    // Only passed on to the log when a product is opened; it has no effect on what is listed.
    const LogPage source_;
    // ProductRows refers to this list without copying it, so make one for each use and don't keep
    // it.
    Records<CommonProduct> products_;
    VLWishlistService service_;
    Loader loader_ { this, &VLWishListViewController::requestPage };
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
