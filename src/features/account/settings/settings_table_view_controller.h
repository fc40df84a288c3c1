#pragma once

#include "ui/overlays/progress_overlay.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// The size of pictures and their cache, and the ways to help, the version, feedback and the reader app.
class SettingsTableViewController : public ui::ViewController, public ui::TableDataSource {
public:
    SettingsTableViewController();

private:
    void viewDidLoad() override;

    int numberOfRows(ui::TableView &, int) override;
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    void clearCache();
    void clearFrom(const QStringList &files, qsizetype first);

    Ref<ui::ProgressOverlay> clearing_;
};
