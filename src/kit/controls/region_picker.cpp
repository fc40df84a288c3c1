/*
 * Lets the user choose a province, city and town on three wheels below a bar with two buttons.
 * load() asks the source for the provinces; setRegions() takes a list, selects its first row and
 * calls didChoose(), which empties the lower wheels and asks the source for the next level. So one
 * list leads to the next, down to the town or to an empty list. The built-in source, readTable(),
 * answers from the address table at once.
 */
#include "kit/controls/region_picker.h"

#include "core/support/data.h"
#include "kit/panels/slide_layer.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"

static constexpr double ButtonWidth = 70;

static QString withoutCashMark(const QString &name)
{
    return name.startsWith('*') ? name.mid(1) : name;
}

// The other constructor runs first, with an empty source, so it must not load regions itself.
RegionPicker::RegionPicker(Action<> confirm)
    : RegionPicker(confirm, {}, {})
{
    source_ = { this, &RegionPicker::readTable };
}

RegionPicker::RegionPicker(Action<> confirm, Source source, const Bar &bar)
    : View({ 0, 0, 320, bar.height + ui::Picker::Height })
    , source_(source)
{
    setBackground(Palette::page);
    const auto close = [] { VLSlideLayer::frontLayer().closeSlideLayer(); };
    ui::Keys::setRole(addButton("取消", 0, bar.cancelColor, bar, { this, close }), ui::Keys::Role::Cancel);
    ui::Keys::setRole(
        addButton("确定", width() - ButtonWidth, bar.confirmColor, bar, confirm), ui::Keys::Role::Confirm);
    add(wheels_).setY(bar.height);
    wheels_->setBackground(Palette::white);
    wheels_->setDataSource(this);
    UIFactory::addLine(*this, bar.height);
}

ui::Button &RegionPicker::addButton(const QString &title, double x, QColor color, const Bar &bar, Action<> action)
{
    ui::Button &button = add(make<ui::Button>(QRectF(x, 0, ButtonWidth, bar.height), title, bar.font));
    button.setTitleColor(color);
    button.setTitleColor(Palette::teal, ui::Highlighted);
    button.on(ui::Tapped, { this, [action] { action(); } });
    return button;
}

void RegionPicker::load()
{
    source_(Province, {});
}

void RegionPicker::readTable(Level level, const QString &parentId)
{
    const VLAddressManager &table = VLAddressManager::sharedManger();
    setRegions(
        level, level == Province ? table.getAllProvinceAddressItem() : table.filterAddressItemByParentId(parentId));
}

void RegionPicker::setRegions(Level level, const QList<VLAddressItem> &regions)
{
    regions_[level] = regions;
    // Town names keep their leading "*" for the wheel; provinces and cities lose it here.
    if (level != Town) { // Only the district decides whether cash is taken.
        for (VLAddressItem &region : regions_[level])
            region.addressName = withoutCashMark(region.addressName);
    }
    wheels_->reloadColumn(level);
    // Must come before didChoose(), which reads the selected row to find the parent of the next
    // level.
    wheels_->selectRow(level, 0);
    didChoose(level);
}

void RegionPicker::didChoose(Level level)
{
    // Emptied at once: while the answer is on its way, a city mustn't stand beside a province that it isn't in.
    for (int below = level + 1; below < Levels; ++below) {
        regions_[below].clear();
        wheels_->reloadColumn(below);
    }
    if (level != Town && !regions_[level].isEmpty())
        source_(Level(level + 1), chosen(level).addressId);
}

// An empty list or a row outside it gives a default item, on which chosenId() and chosenNames()
// rely when a level has no regions.
VLAddressItem RegionPicker::chosen(Level level) const
{
    return regions_[level].value(wheels_->selectedRow(level));
}

// The town's id or, where there is no valid one, the city's.
QString RegionPicker::chosenId() const
{
    const QString townId = chosen(Town).addressId;
    return VLFunction::checkStringValid(townId) ? townId : chosen(City).addressId;
}

// From the province down, without the mark and without empty levels, so the list may hold fewer
// than three names.
QStringList RegionPicker::chosenNames() const
{
    QStringList names;
    for (const Level level : { Province, City, Town }) {
        if (const QString name = chosen(level).addressName; !name.isEmpty())
            names.append(withoutCashMark(name));
    }
    return names;
}
