#pragma once

#include "services/messages/pocket_cs_service.h"
#include "shell/loading/customer_watch.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// The customer's questions, each with its latest message and a dot for an unread answer.
class VLFeedbacklistVC : public ui::ViewController, public ui::TableDataSource {
public:
    VLFeedbacklistVC();

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void viewWillDisappear() override;
    void initEmptyDataView();

    void requestPage(int page);
    void showPage(const VLFeedbacklistInfo &reply);
    void didFail();
    void clearRows();

    int numberOfRows(ui::TableView &, int) override { return feedbacklist_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    const Ref<ui::TableView> tableView_ = make<ui::TableView>();
    const Ref<ui::View> emptyDataView_ = make<ui::View>();
    Records<VLFeedback> feedbacklist_;

    CustomerWatch customerWatch_;
    VLPocketCSService pocketCSService_;
    Loader loader_ { this, &VLFeedbacklistVC::requestPage };
};
