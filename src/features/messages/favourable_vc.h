#pragma once

#include "services/messages/message_service.h"
#include "shell/loading/customer_watch.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// The wishes that are back in stock, have become cheaper or take part in a promotion.
class FavourableVC : public ui::ViewController, public ui::TableDataSource {
public:
    FavourableVC();

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void clearRows();
    void requestPage(int page);
    void showPage(const VLDiscountInfo &reply);

    int numberOfRows(ui::TableView &, int) override { return favourablelist_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    const Ref<ui::TableView> tableView_ = make<ui::TableView>();
    Ref<ui::View> emptyDataView_;
    Records<VLDiscount> favourablelist_;

    CustomerWatch customerWatch_;
    VLMessageService messageService_;
    Loader loader_ { this, &FavourableVC::requestPage };
};
