/*
 * Groups pickup points into towns and shows one town at a time, with a sheet to switch between
 * them. The constructor does the grouping and finds the earlier choice, so the table can be drawn
 * as soon as the view loads. Choosing a town or a point changes only showingPage_ and
 * selectedPositionIndex_ and redraws; nothing leaves the screen until the save button passes the
 * point to chosen_.
 */
#include "features/settlement/panels/self_pick_view_controller.h"

#include "features/account/address/location_address.h"
#include "kit/dialogs/custom_action_sheet.h"
#include "kit/panels/side_panel.h"
#include "kit/view_parts.h"
#include "ui/overlays/info_panel.h"
#include "ui/views/image_view.h"

// Points whose town is unknown share the name "其他" and so end up on one page.
static QString townNameOf(const VLPickup &point)
{
    const LocationAddress::Region *const town = LocationAddress::shared().findItemInAreaBykeyword(point.town_id);
    return town ? QString(town->name).remove('*') : "其他";
}

SelfPickViewController::SelfPickViewController(
    const Records<VLPickup> &points, const QString &chosenId, Action<const VLPickup &> chosen)
    : chosen_(std::move(chosen))
{
    for (const auto &point : points) {
        const QString name = townNameOf(*point);
        // A name not found gives the end of the list, which is the page it is about to get: with
        // two towns, a third gets 2.
        const qsizetype page = std::ranges::find(towns_, name, &Town::name) - towns_.begin();
        if (page == towns_.size())
            towns_.append({ name });
        if (!chosenId.isEmpty() && point->vl_id == chosenId) {
            showingPage_ = page;
            // Read before the append, so the count is this point's own position, 0 for the town's
            // first.
            selectedPositionIndex_ = towns_[page].points.size();
        }
        towns_[page].points.append(point);
    }
}

void SelfPickViewController::viewDidLoad()
{
    SidePanel::setUp(
        *this, body_, { "选择自提地区", { "保存", { this, &SelfPickViewController::saveButtonPressed } } });
    fillWith(*body_, table_);
    body_->setClips(true); // The warning drops in from behind the bar.
    typePicker_->setBackground(Palette::white);
    typePicker_->setRowHeight(45);
    typePicker_->setDataSource(this);
    showTown();
}

void SelfPickViewController::showTown()
{
    const Town town = towns_.value(showingPage_);
    table_->removeRows();

    ui::TableCell &header = table_->addRow(60);
    addLabel(header, { 20, 20, 160, 20 }, "请选择自提点所在地:", 12);
    UIFactory::addLine(header, UIFactory::AtBottom);
    auto &button = header.add(make<ui::Button>(QRectF(180, 15, 70, 30), town.name, 12));
    button.setTitleColor(Palette::ink);
    button.setBorder(1, Palette::mid);
    button.setRadius(5);
    button.on(ui::Tapped, { this, &SelfPickViewController::chooseButtonPressed });

    for (qsizetype index = 0; index < town.points.size(); ++index) {
        const auto choose = [this, index] {
            selectedPositionIndex_ = index;
            showTown();
        };
        ui::View &row = SidePanel::addTickRow(*table_,
            { .height = 70, .isTicked = index == selectedPositionIndex_, .tapped = { this, choose }, .markLeft = 237 });
        const VLPickup &point = *town.points[index];
        addLabel(row, { 20, 10, 210, 50 }, QString("%1地址:\n%2").arg(point.name, point.address), 12).setLines(0);
    }
    table_->reload();
}

void SelfPickViewController::chooseButtonPressed()
{
    const auto done = [this] {
        showingPage_ = typePicker_->selectedRow(0);
        // Positions count within a town, so the old one would tick an unrelated point here.
        selectedPositionIndex_ = -1;
        showTown();
    };
    const auto sheet = make<CustomActionSheet>(360, "", Action<>(this, done));
    fillWith(sheet->toolView(), typePicker_);
    sheet->show();
}

void SelfPickViewController::saveButtonPressed()
{
    // value() gives null for the position -1 and for an empty list, so both end in the warning.
    const Shared<VLPickup> point = towns_.value(showingPage_).points.value(selectedPositionIndex_);
    if (!point)
        return ui::showInfoPanel(*body_, ui::InfoKind::Error, "提示\n请选择自提点", 2);
    chosen_(*point);
    leave();
}
