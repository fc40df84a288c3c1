#pragma once

#include "kit/tables/fixed_table.h"
#include "services/trade/settlement_options.h"
#include "ui/controls/button.h"
#include "ui/controls/picker.h"
#include "ui/screens/view_controller.h"

// The points where an order can be collected, a town at a time. It only hands the choice back.
class SelfPickViewController : public ui::ViewController, public ui::PickerDataSource {
public:
    SelfPickViewController(const Records<VLPickup> &points, const QString &chosenId, Action<const VLPickup &> chosen);

private:
    struct Town {
        QString name;
        Records<VLPickup> points = {};
    };

    void viewDidLoad() override;
    void showTown();
    void chooseButtonPressed();
    void saveButtonPressed();

    int numberOfRows(ui::Picker &, int) override { return towns_.size(); }
    QString titleForRow(ui::Picker &, int, int row) override { return towns_.value(row).name; }

    const Action<const VLPickup &> chosen_;
    QList<Town> towns_; // In the order in which the server first names them.
    qsizetype showingPage_ = 0;
    qsizetype selectedPositionIndex_ = -1;

    const Ref<ui::View> body_ = make<ui::View>();
    const Ref<FixedTable> table_ = make<FixedTable>();
    const Ref<ui::Picker> typePicker_ = make<ui::Picker>();
};
