#pragma once

#include "kit/palette.h"
#include "services/account/address_manager.h"
#include "ui/controls/button.h"
#include "ui/controls/picker.h"
#include "ui/views/label.h"

#include <array>

// A panel for the bottom edge of VLSlideLayer: wheels for province, city and district, under "取消" and "确定".
// "取消" closes it; after "确定" that is up to the owner.
class RegionPicker : public ui::View, public ui::PickerDataSource {
public:
    enum Level { Province, City, Town, Levels };

    struct Bar {
        double height = 44;
        ui::Font font = 15;
        QColor cancelColor = Palette::dark;
        QColor confirmColor = Palette::red;
    };

    // Asks for the regions inside a parent; null for the provinces. Answer by setRegions(), now or later.
    using Source = Action<Level, const QString &>;

    explicit RegionPicker(Action<> confirm); // With the regions of the client's own table.
    RegionPicker(Action<> confirm, Source source, const Bar &bar);

    void load(); // Starts over, at the first province. Until then it is empty.
    void setRegions(Level level, const QList<VLAddressItem> &regions);

    VLAddressItem chosen(Level level) const; // Blank for an empty wheel.
    QString chosenId() const; // The district's, or the city's if it has none. Empty without a city.
    QStringList chosenNames() const; // From the province down, without the mark for cash on delivery.

private:
    ui::Button &addButton(const QString &title, double x, QColor color, const Bar &bar, Action<> action);
    void readTable(Level level, const QString &parentId);
    void didChoose(Level level);

    int numberOfColumns(ui::Picker &) override { return Levels; }
    int numberOfRows(ui::Picker &, int column) override { return regions_[column].size(); }
    QString titleForRow(ui::Picker &, int column, int row) override { return regions_[column].value(row).addressName; }
    void didSelectRow(ui::Picker &, int column, int) override { didChoose(Level(column)); }

    Source source_;
    std::array<QList<VLAddressItem>, Levels> regions_;
    const Ref<ui::Picker> wheels_ = make<ui::Picker>();
};
