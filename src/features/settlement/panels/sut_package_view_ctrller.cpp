/*
 * Saves how an order is to be packed and lists the resulting packages. Each appearance of the
 * panel sends the current type through choose, as does a tap on a choice or on one of the split
 * rows. The table is drawn twice per request: at once, so that the tick moves, and again in
 * dataDidLoad with what the reply brought. Everything below the two choices is read from
 * splitOrder_, which therefore has to be stored before showChoices runs.
 */
#include "features/settlement/panels/sut_package_view_ctrller.h"

#include "core/images/image_view.h"
#include "features/settlement/panels/order_change.h"
#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"
#include "kit/panels/side_panel.h"
#include "services/trade/check_out_service.h"

static constexpr auto Merged = "single";
static constexpr auto Split = "multi";
static constexpr double ChoiceTextLeft = 35;

// Turns the packing name shown to the customer into the type that is sent. Any other name gives a
// null string, which equals neither type, so no choice is ticked.
static QString packageTypeNamed(const QString &name)
{
    return name == "合包裹发货" ? Merged : name == "分包裹发货" ? Split : QString();
}

// Products carry only an id here, so the picture's address is looked up in the cart items by
// product_id. A product without an id or without a cart item is left out, but its place stays
// empty because x comes from the index: the third product stands at 60 * 2 = 120 even if the
// second is missing.
static Ref<ui::View> pictureStrip(QRectF frame, const Value &products, const Value &cartItems)
{
    constexpr double Pitch = 60;
    const auto strip = make<ui::ScrollView>(frame);
    const QList<Value> items = cartItems.elements();
    for (int index = 0; index < products.count(); ++index) {
        const QString id = products[index]["product_id"].text();
        const auto item = std::ranges::find(items, id, [](const Value &item) { return item["product_id"].text(); });
        if (id.isEmpty() || item == items.end())
            continue;
        auto &picture = strip->add(make<VLImageView>(QRectF(Pitch * index, 0, 50, 50)));
        picture.setBorder(1, Palette::soft);
        picture.setImageURL((*item)["image_url"].text());
        // Grows with each picture found, so the last one decides: at x = 120 the content is 220
        // wide.
        strip->setContentSize({ picture.x() + 100, frame.height() });
    }
    strip->setIndicators(false);
    return strip;
}

SutPackageViewCtrller::SutPackageViewCtrller(const OrderFlowDetailN &order)
    : order_sequence_id_(order.order_sequence_id)
    , ship_type_(order.ship_type)
    , package_type_(packageTypeNamed(order.packing_type_name))
    , sending_(this,
          { .waiting = SidePanel::lockingSpinner(),
              .isHarmlessTwice = true,
              .login = SendingOptions::Login::Never,
              .refused = { this, &OrderChange::hearRefusal } })
{
}

void SutPackageViewCtrller::viewDidLoad()
{
    SidePanel::setUp(*this, table_, { "分合包裹选择" });
}

// Does nothing while a request is under way. This keeps package_type_ equal to the type the
// pending reply answers, which dataDidLoad relies on.
void SutPackageViewCtrller::choose(const QString &packageType)
{
    if (sending_.isBusy())
        return;
    package_type_ = packageType;
    showChoices();
    sending_.send({ this, &SutPackageViewCtrller::dataDidLoad }, &VLCheckOutService::submit_package_type,
        order_sequence_id_, ship_type_, package_type_);
}

// Keeps this order's part of the reply, and only for a split. If no order in the list has its id,
// the earlier splitOrder_ stays; if several have it, the last one wins.
void SutPackageViewCtrller::dataDidLoad(const OrderFlowN &reply)
{
    for (const Value &order : reply.dictOriginalData["order_list"].elements()) {
        if (package_type_ == Split && order["order_sequence_id"].text() == order_sequence_id_)
            splitOrder_ = order;
    }
    showChoices();
}

void SutPackageViewCtrller::showChoices()
{
    table_->removeRows();
    ui::TableCell &header = table_->addRow(35);
    addLabel(header, { 10, 10, 250, 15 }, "由于您购买的商品在不同的仓库，我们会：", 12, Palette::mid);
    UIFactory::addLine(header, UIFactory::AtBottom);

    addChoice(
        Merged, 85, "合并包裹寄送", "由于您购买的商品在不同的仓库,我们会在所有商品都到货后合并为一个包裹为您寄送.");
    UIFactory::addLine(table_->addRow(20), UIFactory::AtBottom);
    addChoice(Split, 100, "分包裹寄送",
        "商品将分别从不同的仓库为您发出，您将收到多个包裹。\n分包裹寄送会将商品以最快的速度送达您手中，但会多花运费哦"
        "～");

    // Zero for a merged or unchosen type even when splitOrder_ still holds packages from an
    // earlier split, so these disappear as soon as the customer changes over.
    const int packageCount = package_type_ == Split ? splitOrder_["package_list"].elements().size() : 0;
    if (packageCount > 0)
        addFee();
    for (int index = 0; index < packageCount; ++index)
        addPackage(index, index == packageCount - 1);
    table_->reload();
}

void SutPackageViewCtrller::addChoice(
    const QString &packageType, double height, const QString &title, const QString &explanation)
{
    const bool isChosen = packageType == package_type_;
    // The line under the ticked split choice is indented like those of the fee and package rows
    // that follow it, so they read as one group.
    ui::View &row = SidePanel::addTickRow(*table_,
        { .height = height,
            .isTicked = isChosen,
            .tapped = { this, [this, packageType] { choose(packageType); } },
            .markLeft = 10,
            .lineLeft = isChosen && packageType == Split ? ChoiceTextLeft : 0 });
    addLabel(row, { ChoiceTextLeft, 8, 225, 20 }, title, 14);
    SettlementStyle::addParagraph(row, { ChoiceTextLeft, 31 }, 225, explanation, 12, Palette::mid);
}

// A row belonging to the split choice. Tapping it chooses Split again, which sends the request
// anew. Only the last row's line starts at the left edge, closing the group.
ui::TableCell &SutPackageViewCtrller::addSplitRow(double height, bool isLast)
{
    ui::TableCell &row = table_->addRow(height, { this, [this] { choose(Split); } });
    row.setBackground(Palette::white);
    row.setSelectionColor(Palette::clear);
    UIFactory::addLine(row, UIFactory::AtBottom).setX(isLast ? 0 : ChoiceTextLeft);
    return row;
}

void SutPackageViewCtrller::addFee()
{
    using namespace SettlementStyle;
    // A fee without real text is shown as 0.00 rather than as a bare currency sign.
    const QString fee = SettlementRules::realText(splitOrder_["order_shipping_fee"].text());
    addStyledLabel(addSplitRow(40, false), { ChoiceTextLeft, 10, 225, 20 },
        markedWithin("运费：", moneyText(fee.isEmpty() ? "0.00" : fee, Yuan::Spaced), {}, Palette::red), 14,
        Palette::dark);
}

// The index counts from 0 and the label from 1. The pictures need both lists: the package names
// its products, the order's cart items hold their images.
void SutPackageViewCtrller::addPackage(int index, bool isLast)
{
    const Value package = splitOrder_["package_list"][index];
    const QString wholeYuan = QString::number(package["package_shipping_fee"].integer());
    ui::TableCell &row = addSplitRow(105, isLast);
    addLabel(row, { ChoiceTextLeft, 6, 55, 20 }, QString("包裹%1：").arg(index + 1), 14);
    addLabel(row, { 90, 6, 170, 20 }, "运费: " + moneyText(wholeYuan, Yuan::Spaced), 12, Palette::dark);
    addLabel(row, { ChoiceTextLeft, 26, 225, 18 }, SettlementRules::realText(package["send_time"].text()), 12,
        Palette::teal);
    row.add(pictureStrip({ ChoiceTextLeft, 47, 235, 50 }, package["product_list"], splitOrder_["cart_items"]));
}
