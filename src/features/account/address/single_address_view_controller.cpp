/*
 * Shows the fields of an AddressEntry as a form and connects them with the bar, the region picker
 * and the way out. Each public constructor wraps its data in an entry with its purpose.
 * viewDidLoad then lays out the entry's fields and hands it the save button and the callbacks.
 * From there the entry does the saving and calls back, while this screen decides where things
 * appear, depending on whether a side panel holds it.
 */
#include "features/account/address/single_address_view_controller.h"

#include "kit/containers/own_screen.h"
#include "kit/panels/side_panel.h"
#include "kit/panels/slide_layer.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/screens.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"

SingleAddressViewController::SingleAddressViewController(const Ref<AddressEntry> &entry)
    : entry_(entry)
{
    setTitle(entry->title());
    setHidesTabBarWhenViewWillAppear(*this);
}

SingleAddressViewController::SingleAddressViewController(Action<const QString &> rewarded)
    : SingleAddressViewController(make<AddressEntry>(AddressEntry::Purpose::NewAddress, AddressListItem()))
{
    rewarded_ = rewarded;
}

SingleAddressViewController::SingleAddressViewController(const AddressListItem &saved)
    : SingleAddressViewController(make<AddressEntry>(AddressEntry::Purpose::SavedAddress, saved))
{
}

SingleAddressViewController::SingleAddressViewController(const OrderReceiver &receiver, Action<> reloadOrder)
    : SingleAddressViewController(make<AddressEntry>(AddressEntry::Purpose::OrderReceiver,
        AddressListItem { .name = receiver.name,
            .phone = receiver.phone,
            .telephone = receiver.telephone,
            .area = receiver.area,
            .address_detail = receiver.address_detail,
            .zip = receiver.zip },
        receiver.order_id))
{
    reloadOrder_ = reloadOrder;
}

void SingleAddressViewController::viewDidLoad()
{
    const auto scrollView = make<ui::ScrollView>();
    // Comes before begin, which needs the button. The screen must already be in its panel by now,
    // as addBar asks SidePanel::holds.
    const Ref<ui::Button> saveButton = addBar(scrollView);
    view().setBackground(Palette::page);
    scrollView->setAlwaysBounces(Qt::Vertical);

    // Boxes are 33 high and 45 apart: the first starts at 10, the second at 55. After the loop top
    // is one step past the last box, so the hint at top - 2 lies 10 below that box.
    double top = 10;
    for (int index = 0; index < AddressEntry::Fields; ++index, top += 45) {
        ui::TextField &box = scrollView->add(entry_->field(AddressEntry::Field(index)));
        box.setFrame({ 15, top, view().width() - 30, 33 });
        box.setBackground(Palette::white);
        box.setBorder(1, Palette::line);
        box.setInset({ 10, 0, 10, 0 });
        box.setFont(14);
    }
    addLabel(*scrollView, { 15, top - 2, view().width() - 30, 25 }, "手机和固定电话，选择其中一项填写即可", 14,
        Palette::soft, Qt::AlignCenter)
        .setSmallestFont(12);

    // Leaving comes last, so nothing here uses the screen after it has been closed.
    const auto didSave = [this] {
        reloadOrder_();
        closeOwnScreen(*this);
    };
    entry_->begin({ .scrollView = scrollView,
        .saveButton = saveButton,
        .masksWhileSaving = SidePanel::holds(*this),
        .pickRegion = { this, &SingleAddressViewController::pickRegion },
        .rewarded = rewarded_,
        .saved = { this, didSave },
        .refused = reloadOrder_ });
    if (!entry_->textOf(AddressEntry::Name).isEmpty())
        entry_->field(AddressEntry::Name)->focus();
}

// In a side panel, setUp places the body along with the bar and gives the button. Otherwise the
// button goes into the navigation bar and the body has to be fitted into the view here.
Ref<ui::Button> SingleAddressViewController::addBar(const Ref<ui::View> &body)
{
    const Choice save { "保存", { entry_.get(), &AddressEntry::save } };
    if (SidePanel::holds(*this))
        return SidePanel::setUp(*this, body, { title(), save });
    const Ref<ui::Button> button = ui::barButton(save.title, save.action);
    navigationItem().setRight({ button });
    fillWith(view(), body);
    return button;
}

void SingleAddressViewController::pickRegion()
{
    // Each call makes a new picker. The member keeps it for didPickRegion, which reads the choice
    // from it.
    picker_ = make<RegionPicker>(Action<>(this, &SingleAddressViewController::didPickRegion));
    picker_->load();
    if (SidePanel::holds(*this)) // Beside the panel all is blurred already.
        VLSlideLayer::upperLayer().callSlideLayerWithView(
            picker_, SlideEdge::Bottom, { .limitRect = ui::window().bounds() });
    else
        VLSlideLayer::sharedLayer().callSlideLayerWithView(picker_, SlideEdge::Bottom);
}

void SingleAddressViewController::didPickRegion()
{
    // frontLayer stands for either of the two layers that pickRegion may have used. The picker
    // outlives the closing through picker_, so its choice can still be read below.
    VLSlideLayer::frontLayer().closeSlideLayer();
    entry_->setRegion(picker_->chosen(RegionPicker::Province).addressId, picker_->chosen(RegionPicker::City).addressId,
        picker_->chosen(RegionPicker::Town).addressId, picker_->chosenNames());
    // Moves on to the street only if it is empty, so a street that was typed before is left in
    // peace.
    if (entry_->textOf(AddressEntry::Street).isEmpty())
        entry_->field(AddressEntry::Street)->focus();
}
