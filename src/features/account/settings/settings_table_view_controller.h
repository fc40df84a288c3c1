#pragma once

#include "shell/current_customer.h"
#include "ui/entry/text_field.h"
#include "ui/overlays/progress_overlay.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// The size of pictures and their cache, and the ways to help, the version, feedback and the reader app.
class SettingsTableViewController : public ui::ViewController,
                                    public ForAnybody,
                                    public ui::TableDataSource,
                                    public ui::TextDelegate {
public:
    SettingsTableViewController();

    void configPreview(); // For the editors of channels: offers to store the time at which to preview them.

private:
    void viewDidLoad() override;

    int numberOfRows(ui::TableView &, int) override;
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    void clearCache();
    void clearFrom(const QStringList &files, qsizetype first);

    void didPressReturn(ui::TextField &field) override { field.endEditing(); }
    void savePreViewDate();

    Ref<ui::ProgressOverlay> clearing_;
    Ref<ui::TextField> previewField_;
};
