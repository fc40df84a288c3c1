/*
 * Serves the tasks of the last reply to a table, one row for each.
 */
#pragma once

#include "services/wallet/yuanbao_service.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// The ways to earn yuanbao. It loads whenever it appears; for a guest it stays empty.
class MyTaskViewController : public ui::ViewController, public ui::TableDataSource {
public:
    MyTaskViewController() { setTitle("我的任务"); }

private:
    void viewDidLoad() override;
    // Loading here also covers the way back from a task's own screen, where the sign-on may just
    // have been done.
    void viewWillAppear() override;

    int numberOfRows(ui::TableView &, int) override { return tasks_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    void getMyTaskInfo();
    void myTaskDidLoad(const VLYBTaskList &reply);

    // Hiding the table does not empty this; the next reply replaces it.
    Records<VLYBTaskItem> tasks_;
    VLYuanbaoService service_;
    Loader loader_ { this, &MyTaskViewController::getMyTaskInfo };
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
