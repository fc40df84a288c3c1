#pragma once

#include "services/content/cms_service.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// The products of one of the club's special offers, as large cards.
class SuperItemViewController : public ui::ViewController, public ui::TableDataSource {
public:
    explicit SuperItemViewController(const QString &pageID);

private:
    void viewDidLoad() override;

    int numberOfRows(ui::TableView &, int) override { return items_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    void getSuperItems(int page);
    void cmsContentDidLoad(const VLCmsInfo &page);

    const QString pageID_;
    Records<SuperItemInfo> items_;
    VLCmsService cmsService_;
    Loader loader_ { this, &SuperItemViewController::getSuperItems };
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
