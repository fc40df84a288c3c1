/*
 * Declares a screen that keeps the server's groups and one news flag, and serves them to its table
 * as sections and rows. The loader is started whenever the screen is about to appear, and its
 * reply fills groups_. The table's methods read from there, one section to a group, so they hold
 * no state of their own.
 */
#pragma once

#include "services/content/cms_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// "发现": the list of side channels that the shop composes. Entries for the 9.9 channel get a dot when that has news.
class IWantHomeViewController : public ui::ViewController, public ForAnybody, public ui::TableDataSource {
public:
    IWantHomeViewController();

private:
    void viewDidLoad() override;
    void viewWillAppear() override { loader_.load(); }
    void requestForCms();
    void cmsDataLoaded(const VLCmsInfo &page);
    void setHasNews(bool hasNews);
    Shared<Component63Item> entryAt(ui::IndexPath path) const;

    int numberOfSections(ui::TableView &) override { return groups_.size(); }
    int numberOfRows(ui::TableView &, int section) override;
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    double heightForHeader(ui::TableView &, int) override { return 10; }
    // With the header's 10, this puts 10.1 between the rows of two groups.
    double heightForFooter(ui::TableView &, int) override { return 0.1; }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    VLCmsService cmsService_;
    Loader loader_ { this, &IWantHomeViewController::requestForCms };
    Records<Component63Info> groups_;
    // False again with each reply, until the news check answers.
    bool hasNews_ = false;
    const Ref<ui::TableView> table_ = make<ui::TableView>(QRectF(), ui::TableView::Grouped);
};
