/*
 * Shows the customer's address book in one of two roles. Without an order it is a screen of its
 * own, where a tap on an address opens the editor; with an order it is a side panel, where a tap
 * saves the address for that order and closes the panel if the address is accepted. getData() asks
 * for the list and dataDidLoad() puts it into items_, from which the table draws its addresses. A
 * deletion doesn't touch items_ but loads the list again.
 */
#include "features/account/address/address_list_view_controller.h"

#include "features/account/address/address_list_table_view_cell.h"
#include "features/account/address/single_address_view_controller.h"
#include "features/account/menu_rows.h"
#include "kit/labels/styled_labels.h"
#include "kit/overlays/toast.h"
#include "kit/panels/side_panel.h"
#include "kit/refreshing/list_ends.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/views/image_view.h"

#include <cmath>

namespace {

constexpr int MostAddresses = 5;
// The reply code for an empty book. It is among the loader's emptyCodes, so that such a reply
// reaches dataDidLoad() instead of counting as a failure.
constexpr int NoAddressCode = 2;
constexpr int PartnerShop = 6666; // Its order is named by the shop's id.

// The row of the book outside an order. The table's width isn't fixed here as in the side panel,
// so heightFor() and setItem() take it and must be given the same one, or the texts won't fit the
// row.
class DetailAddressCell : public ui::TableCell {
public:
    static double heightFor(const AddressListItem &item, double width)
    {
        return placesFor(item, width).details.bottom() + Margin;
    }

    DetailAddressCell()
    {
        setBackground(Palette::page);
        setSelectionColor(Palette::white);
        content().add(topLabel_).setLines(0);
        content().add(lowLabel_).setLines(0);
        content().add(arrow_);
    }

    void setItem(const AddressListItem &item, double width)
    {
        const Places places = placesFor(item, width);
        topLabel_->setText(item.contactText());
        topLabel_->setFrame(places.contact);
        lowLabel_->setText(detailsOf(item));
        lowLabel_->setFrame(places.details);
        arrow_->setFrame({ width - 37, (heightFor(item, width) - 13) / 2, 7, 13 });
    }

private:
    static constexpr double Margin = 8;
    static constexpr double FontSize = 14;

    struct Places {
        QRectF contact;
        QRectF details;
    };

    // Used for measuring as well as for showing, so that the extra line for tid is counted in the
    // height.
    static QString detailsOf(const AddressListItem &item)
    {
        return item.tid.isEmpty() ? item.placeText() : item.placeText() + '\n' + item.tid;
    }

    static Places placesFor(const AddressListItem &item, double width)
    {
        const auto frameFor = [](const QString &text, double top, double width) {
            return QRectF(15, top, width, std::ceil(graphics::textSize(text, FontSize, { width, 0 }).height()));
        };
        const QRectF contact = frameFor(item.contactText(), Margin, width - 30);
        // At a width of 320 the contact may take 290, but the details take 265: they end at 280,
        // and the arrow begins at 283.
        return { contact, frameFor(detailsOf(item), contact.bottom(), width - 55) }; // Clear of the arrow.
    }

    const Ref<ui::Label> topLabel_ = make<ui::Label>(QRectF(), "", FontSize, Palette::ink);
    const Ref<ui::Label> lowLabel_ = make<ui::Label>(QRectF(), "", FontSize, Palette::mid);
    const Ref<ui::ImageView> arrow_ = make<ui::ImageView>(QRectF(), "arrow");
};

struct AddAddressCell : ui::TableCell {
    static constexpr double Height = 42;

    AddAddressCell()
    {
        setBackground(Palette::page);
        // The label is made with the size the cell has at first and then grows with it.
        content()
            .add(UIFactory::commonUILabelWithTitle("新增收货地址", bounds(), Palette::black, Qt::AlignCenter, 14))
            .setResizing(ui::FlexibleSize);
    }
};

Ref<ui::View> makeEmptyView(double width)
{
    const auto view = make<ui::View>(QRectF(0, 0, width, UIFactory::screenHeight()));
    const double middle = view->height() / 2;
    const auto caption
        = UIFactory::commonUILabelWithTitle("您暂无收货地址", { 0, 0, 200, 20 }, Palette::mid, Qt::AlignCenter, 14);
    view->add(make<ui::ImageView>(QRectF(), "kong")).setPosition({ width / 2, middle - 22 });
    view->add(caption).setPosition({ width / 2, middle + 40 });
    view->setResizing(ui::FlexibleLeft | ui::FlexibleRight);
    // It lies over the table, which stays visible when the book is empty, so touches must pass
    // through it.
    view->setInteractive(false);
    view->setHidden(true);
    return view;
}

}

// Whether there is an order decides the layout, the kind of row, the handling of a login and what
// a tap does.
AddressListViewController::AddressListViewController(std::optional<PendingOrder> order)
    : order_(std::move(order))
{
    setTitle("我的地址簿");
    setHidesTabBarWhenViewWillAppear(*this);
}

void AddressListViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    if (order_)
        SidePanel::setUp(*this, table_, { .title = title(), .back = { "返回", order_->gotoCart } });
    else
        view().add(table_).setFrame(view().bounds());
    MenuRows::styleAsList(*table_);
    table_->setDataSource(this);
    // Stays hidden until a list has arrived, so that an unloaded book doesn't look like an empty
    // one.
    table_->setHidden(true);
    table_->add(make<VLLogoView>(ListEnd::Top, "logo"));
    emptyView_ = &view().add(makeEmptyView(view().width()));

    const auto add = make<ui::Button>(QRectF(0, 0, 44, 44));
    add->setImage("add");
    add->setContentAlignment(Qt::AlignRight | Qt::AlignVCenter);
    add->on(ui::Tapped, { this, &AddressListViewController::addNewAddress });
    // Kept in a member because the button leaves the navigation bar on a failure or an empty book
    // and returns with the next list.
    addButton_ = add;

    loader_.setUp({ .waiting = Waiting::none(),
        .failure = FailureCover::panel({ 0, 50, view().width(), UIFactory::screenHeight() - 128 }),
        .toast = LoaderOptions::Toast::Always,
        .emptyCodes = { NoAddressCode },
        .login = order_ ? LoaderOptions::Login::Never : LoaderOptions::Login::Needed, // A panel would cover it.
        .didFail = { this, &AddressListViewController::listDidFail } });
    // Must come before saveForOrder(), which sends through choosing_.
    choosing_.setUp(changeOptions());
}

// Shared by choosing and deleting. Doing either again with the same address comes to the same
// result, hence harmless twice. In a panel a needed login isn't handled here: the panel closes,
// and the message follows.
SendingOptions AddressListViewController::changeOptions()
{
    const auto refused = [this](const VLModel &reply) {
        closePanelForLogin(reply);
        VLToast::showToast(reply.getErrorMsg());
    };
    return { .waiting = order_ ? Waiting::mask() : Waiting::none(), // A panel that closed would miss the outcome.
        .isHarmlessTwice = true,
        .login = order_ ? SendingOptions::Login::Never : SendingOptions::Login::SendAgain,
        .refused = { this, refused },
        .reload = { this, [this] { loader_.load(); } } };
}

void AddressListViewController::getData()
{
    listService_.getAddress(loader_.expect(this, &AddressListViewController::dataDidLoad));
}

void AddressListViewController::listDidFail(const VLModel &reply)
{
    closePanelForLogin(reply);
    // Takes the old rows and the add button away, so that they don't show along with the failure.
    // items_ keeps its content until the next list arrives.
    hideRows();
}

void AddressListViewController::hideRows()
{
    emptyView_->setHidden(true);
    table_->setHidden(true);
    navigationItem().setRight({});
}

// The order's screen asks for it.
void AddressListViewController::closePanelForLogin(const VLModel &reply)
{
    if (order_ && reply.errorCode == ErrorCode::LoginNeeded)
        SidePanel::close();
}

void AddressListViewController::dataDidLoad(const VLAddress &reply)
{
    items_.clear();
    for (const auto &saved : reply.custSettings)
        items_.append(AddressListItem::from(*saved));
    // Comes after the loop because it looks for the draft among the addresses just loaded.
    AddressEntry::forgetArrived(items_);

    // Goes by the reply's code and not by the number of items.
    const bool isEmpty = reply.errorCode == NoAddressCode;
    emptyView_->setHidden(!isEmpty);
    table_->setHidden(false);
    table_->reload();
    navigationItem().setRight(isEmpty ? QList<Ref<ui::View>>() : QList { addButton_ });

    // A customer who came to add an address for the checkout needn't tap it: once the book holds
    // exactly one, it is saved for the order. With two or more the choice is left to the customer.
    if (order_ && order_->addAddressAndCheckOut && items_.size() == 1)
        saveForOrder(items_.first().address_id);
}

void AddressListViewController::addNewAddress()
{
    // Counts the list as last loaded: with four addresses the editor opens, with five a message
    // appears instead.
    if (items_.size() < MostAddresses)
        push(make<SingleAddressViewController>());
    else
        VLToast::showToast(QString("最多添加%1条地址").arg(MostAddresses));
}

void AddressListViewController::editItem(const AddressListItem &item)
{
    push(make<SingleAddressViewController>(item));
}

// Needs order_ to be set, which its callers check. The partner shop's order goes through the
// address service, whose success closes the panel at once. Other orders go through the checkout
// service, whose reply must first be looked at in didSaveForOrder().
void AddressListViewController::saveForOrder(const QString &addressId)
{
    const QString itemsType = QString::number(order_->order_items_type);
    if (integerOf(order_->shop_id) == PartnerShop) {
        const auto didSave = [](const VLAddress &) { SidePanel::close(); };
        choosing_.send({ this, didSave }, &VLAddressService::saveAddress, addressId, order_->shop_id, itemsType);
    } else {
        choosing_.send({ this, &AddressListViewController::didSaveForOrder }, &VLCheckOutService::saveAddress,
            addressId, order_->shop_id, itemsType);
    }
}

// A reply without an error can still turn the address down: a cur_edit_step of 0 in one of the
// orders is enough. The panel then stays open for another choice. With no orders in the reply it
// closes.
void AddressListViewController::didSaveForOrder(const OrderFlowN &flow)
{
    const auto needsOther = [](const auto &order) { return integerOf(order->cur_edit_step) == 0; };
    if (std::ranges::any_of(flow.order_list, needsOther))
        VLToast::showToast("不支持此地址，请重新选择");
    else
        SidePanel::close();
}

double AddressListViewController::heightForRow(ui::TableView &table, ui::IndexPath path)
{
    // Has to come first, because the row for adding has no entry in items_.
    if (!isAddress(path))
        return AddAddressCell::Height;
    const AddressListItem &item = items_[path.row];
    return order_ ? AddressListTableViewCell::heightFor(item) : DetailAddressCell::heightFor(item, table.width());
}

Ref<ui::TableCell> AddressListViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    if (!isAddress(path))
        return table.reuse<AddAddressCell>("add");
    // A copy, since the edit action keeps the item for a later tap, and by then a new list may
    // have replaced the contents of items_.
    const AddressListItem item = items_[path.row];
    if (order_) {
        // The two kinds of address cell have names of their own for reuse, because a cell of one
        // class can't stand in for the other.
        const auto cell = table.reuse<AddressListTableViewCell>("choice");
        cell->setItem(item, item.address_id == order_->lastSelectedAddrID, { this, [this, item] { editItem(item); } });
        return cell;
    }
    const auto cell = table.reuse<DetailAddressCell>("address");
    cell->setItem(item, table.width());
    return cell;
}

void AddressListViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    // Clears the highlight first, whichever way the tap leads.
    table.deselectRow(path);
    if (!isAddress(path))
        addNewAddress();
    else if (order_)
        saveForOrder(items_[path.row].address_id);
    else
        editItem(items_[path.row]);
}

void AddressListViewController::commitDeletion(ui::TableView &, ui::IndexPath path)
{
    const QString addressId = elementAt(items_, path.row).address_id;
    const auto didDelete = [this](const VLAddress &) { loader_.load(); };
    // Each address has its own Sending, so deleting one doesn't have to wait for another.
    // try_emplace() returns the existing one if the same address is deleted again.
    Sending &deletion = deletions_.try_emplace(addressId, this, changeOptions()).first->second;
    // The row isn't removed here. It goes when the list is loaded again after the reply, so a
    // refused deletion leaves items_ as it was.
    deletion.send({ this, didDelete }, &VLAddressService::deleteAddressByAddressId, addressId);
}
