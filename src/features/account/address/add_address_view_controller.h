#pragma once

#include "features/account/address/address_entry.h"
#include "ui/controls/picker.h"
#include "ui/screens/view_controller.h"

// The older form for an address: a list of rows, whose regions come from LocationAddress.
class AddAddressViewController : public ui::ViewController, public ui::PickerDataSource {
public:
    explicit AddAddressViewController(
        const std::optional<AddressListItem> &saved = {}, Action<const QString &> rewarded = {});

    // Turns the wheels to the region of an address that is being changed, if they have been loaded.
    void preselectRegion();

private:
    static constexpr int Levels = 3; // Province, city, district.

    void viewDidLoad() override;
    void viewWillAppear() override { preselectRegion(); }
    void pickRegion();
    void loadLevelsFrom(int level);
    QStringList chosenPath(int levels) const; // Ends early at an empty wheel.
    void doneButtonPressedFromSheet();

    int numberOfColumns(ui::Picker &) override { return Levels; }
    int numberOfRows(ui::Picker &, int column) override { return names_[column].size(); }
    QString titleForRow(ui::Picker &, int column, int row) override { return names_[column].value(row); }
    void didSelectRow(ui::Picker &, int column, int) override { loadLevelsFrom(column + 1); }

    const Ref<AddressEntry> entry_;
    const Action<const QString &> rewarded_;
    const bool isChange_;
    std::array<QStringList, Levels> names_; // As the table has them, with their "*".
    const Ref<ui::Picker> picker_ = make<ui::Picker>();
};
