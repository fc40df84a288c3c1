/*
 * Lays out the form for one address and puts a region picker with three wheels in a sheet over it.
 * AddressEntry keeps the fields, checks and requests; this screen gives it the views and actions
 * through begin() and returns a chosen region through setRegion(). The rows of a wheel depend on
 * the choice in the wheels to its left, so names_ and picker_ are refilled together, from left to
 * right.
 */
#include "features/account/address/add_address_view_controller.h"

#include "features/account/address/location_address.h"
#include "kit/containers/own_screen.h"
#include "kit/dialogs/custom_action_sheet.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "ui/screens/navigation_controller.h"

AddAddressViewController::AddAddressViewController(
    const std::optional<AddressListItem> &saved, Action<const QString &> rewarded)
    : entry_(make<AddressEntry>(saved ? AddressEntry::Purpose::SavedAddress : AddressEntry::Purpose::NewAddress,
        saved.value_or(AddressListItem())))
    , rewarded_(std::move(rewarded))
    , isChange_(saved.has_value())
{
    setTitle(entry_->title());
    setHidesTabBarWhenViewWillAppear(*this);
}

void AddAddressViewController::viewDidLoad()
{
    constexpr double RowHeight = 44;
    const Action<> save { entry_.get(), &AddressEntry::save };
    const Action<> back { this, [this] { closeOwnScreen(*this); } };
    const Ref<ui::Button> saveButton = ui::barButton("保存", save);
    navigationItem().setLeft({ ui::barButton("取消", back) });
    navigationItem().setRight({ saveButton });

    const auto rows = make<ui::ScrollView>();
    view().setBackground(Palette::white);
    fillWith(view(), rows);
    rows->setAlwaysBounces(Qt::Vertical);

    double top = 0;
    for (int index = 0; index < AddressEntry::Fields; ++index, top += RowHeight) {
        // The fields before CellPhone are required. Either telephone number will do, so neither
        // has a star.
        if (index < AddressEntry::CellPhone)
            addLabel(*rows, { 15, top, 10, RowHeight }, "*", ui::bold(14), Palette::red);
        ui::TextField &field = rows->add(entry_->field(AddressEntry::Field(index)));
        field.setFrame({ 28, top, view().width() - 46, RowHeight - 1 });
        field.setFont(ui::bold(14));
        field.setReturnNeedsText(true);
        addBox(*rows, { 10, top + RowHeight - 1, 300, 1 }, Palette::grey(230));
    }
    ui::TextField &region = *entry_->field(AddressEntry::Area);
    // The bordered box begins at 25 instead of 28 and is 33 high instead of 43, which keeps its
    // border off the dividing lines.
    region.setFrame(region.frame().adjusted(-3, 5, 0, -5));
    region.setInset({ 5, 0, 0, 0 });
    region.setBorder(2, Palette::ink);
    addLabel(*rows, { 15, top, 290, 40 }, "手机和固定电话，选择其中一项填写即可。", 12, Palette::dark);

    picker_->setBackground(Palette::white);
    picker_->setDataSource(this);
    entry_->begin({ .scrollView = rows,
        .saveButton = saveButton,
        .pickRegion = { this, &AddAddressViewController::pickRegion },
        .didTypeLastField = save,
        .rewarded = rewarded_,
        .saved = back });
    // Focus comes after begin(), because didBeginEditing() scrolls the view that begin() brings.
    entry_->field(AddressEntry::Name)->focus();
}

void AddAddressViewController::pickRegion()
{
    constexpr double SheetHeight = 360;
    // Opening the sheet puts the wheels back to their first rows. The field keeps its old text
    // until the sheet's button is pressed.
    loadLevelsFrom(0);
    const auto sheet = make<CustomActionSheet>(
        SheetHeight, "", Action<>(this, &AddAddressViewController::doneButtonPressedFromSheet));
    fillWith(sheet->toolView(), picker_);
    sheet->show();
}

void AddAddressViewController::preselectRegion()
{
    if (!isChange_)
        return;
    const QStringList region = entry_->textOf(AddressEntry::Area).split(',');
    for (int level = 0; level < Levels; ++level) {
        for (int row = 0; row < names_[level].size(); ++row) {
            // The field's part may be longer than the name in the table: a row "徐汇*" would match
            // "徐汇区".
            if (region.value(level).contains(QString(names_[level][row]).remove('*'))) {
                picker_->selectRow(level, row, ui::Animated::Yes);
                // The next pass searches names_[level + 1], so those rows must belong to the row
                // just selected.
                loadLevelsFrom(level + 1);
                break;
            }
        }
    }
}

// Row 0 is selected before the next level asks for its parents. Level 2 loads if chosenPath(2) has
// two names; with an empty city wheel it has one, and the district wheel is emptied too. A change
// in the last wheel arrives here as 3 and loads nothing.
void AddAddressViewController::loadLevelsFrom(int first)
{
    for (int level = first; level < Levels; ++level) {
        const QStringList parent = chosenPath(level);
        names_[level] = parent.size() == level ? LocationAddress::shared().namesIn(parent) : QStringList();
        picker_->reloadColumn(level);
        picker_->selectRow(level, 0);
    }
}

QStringList AddAddressViewController::chosenPath(int levels) const
{
    QStringList path;
    for (int level = 0; level < levels && !names_[level].isEmpty(); ++level)
        path += names_[level].value(picker_->selectedRow(level));
    return path;
}

void AddAddressViewController::doneButtonPressedFromSheet()
{
    const QStringList path = chosenPath(Levels);
    QStringList ids, names;
    for (qsizetype level = 0; level < path.size(); ++level) {
        // A code is looked up by the whole path down to its level, with the "*" still in the
        // names, as the table has them. The star is removed just for the field.
        ids += LocationAddress::shared().codeOf(path.first(level + 1));
        names += QString(path[level]).remove('*');
    }
    // A path that ended early leaves the ids of the lower levels null.
    entry_->setRegion(ids.value(0), ids.value(1), ids.value(2), names);
}
