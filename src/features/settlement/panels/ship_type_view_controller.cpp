/*
 * Offers the delivery types of an order with their dates and submits the chosen pair. The loader
 * fetches the options, the reply marks what was chosen before, and each tap changes an index and
 * redraws the table. The self-pickup type also pushes a screen of its own, which returns a point
 * through an action. No choice is sent until the save button, and a key that goes by shop uses a
 * different request from other keys.
 */
#include "features/settlement/panels/ship_type_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/settlement/panels/self_pick_view_controller.h"
#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"
#include "kit/overlays/toast.h"
#include "kit/panels/side_panel.h"

static constexpr auto SelfPickUpType = "11";

// A text "A" with the remark "B" gives "A(B)"; without a remark no empty brackets appear.
static QString withRemark(const QString &text, const QString &remark)
{
    return remark.isEmpty() ? text : QString("%1(%2)").arg(text, remark);
}

ShipTypeViewController::ShipTypeViewController(
    const QString &previousShipType, const QString &previousShipTime, const QString &key, Action<> updata)
    : previousShipType_(previousShipType)
    , previousShipTime_(previousShipTime)
    , key_(key)
    , change_(this, std::move(updata))
{
}

void ShipTypeViewController::viewDidLoad()
{
    SidePanel::setUp(
        *this, table_, { "送货方式及时间", { "保存", { this, &ShipTypeViewController::saveButtonPressed } } });
    loader_.setUp(*table_, change_.loadingOfChoices());
    loader_.load();
}

void ShipTypeViewController::getShipmentOptions()
{
    // The key fills one of the two arguments, depending on its kind, and the other stays blank.
    const bool byShop = SettlementRules::goesByShop(key_);
    checkOutService_.getShipmentOptionsForShopID(byShop ? QString() : key_, byShop ? key_ : QString(),
        loader_.expect(this, &ShipTypeViewController::shipmentOptionsDidLoad));
}

// Looks the earlier choice up by value, as only positions are used from here on. If the earlier
// type is not on offer, the indexes keep their values, which at first tick the first type and no
// date.
void ShipTypeViewController::shipmentOptionsDidLoad(const ShipmentOptions &reply)
{
    options_ = reply.ship_types;
    for (qsizetype type = 0; type < options_.size(); ++type) {
        if (options_[type]->ship_type != previousShipType_)
            continue;
        selectedOptionIndex_ = type;
        for (qsizetype date = 0; date < options_[type]->ship_date.size(); ++date) {
            if (options_[type]->ship_date[date]->v == previousShipTime_)
                selectedShipDateIndex_ = date;
        }
    }
    showOptions();
}

void ShipTypeViewController::showOptions()
{
    const bool showsDates = !options_.value(selectedOptionIndex_)->ship_date.isEmpty();
    table_->removeRows();
    for (qsizetype index = 0; index < options_.size(); ++index) {
        addType(index);
        if (showsDates)
            addDates(*options_[index]);
    }
    if (options_.isEmpty())
        addLabel(table_->addRow(80), { 0, 0, SidePanel::Width, 80 }, "暂无可选的送货方式", 14, Palette::mid,
            Qt::AlignHCenter);
    table_->reload();
}

void ShipTypeViewController::addType(qsizetype index)
{
    using namespace SettlementStyle;
    constexpr double TextWidth = 230;
    const VLShipOption &option = *options_[index];
    const QString title = withRemark(option.type_name, option.cod_desc);
    const QString subtitle = withRemark(option.ship_type_desc, option.shipping_fee_explain);
    const double titleHeight = paragraphHeight(title, 14, TextWidth);

    // The 23 is 10 above the title, 3 between the texts and 10 below: heights of 20 and 15 make a
    // row of 58 with the subtitle at 33.
    ui::View &row = SidePanel::addTickRow(*table_,
        { .height = titleHeight + paragraphHeight(subtitle, 12, TextWidth) + 23,
            .isTicked = index == selectedOptionIndex_,
            .tapped = { this, [this, index] { chooseType(index); } } });
    addParagraph(row, { 34, 10 }, TextWidth, title, 14, Palette::ink);
    addParagraph(row, { 34, 13 + titleHeight }, TextWidth, subtitle, 12, Palette::mid);
}

// The ticked date is a position shared by all types: picking index 1 ticks the second date under
// each type listed with one, and the position stays when the type changes.
void ShipTypeViewController::addDates(const VLShipOption &option)
{
    for (qsizetype index = 0; index < option.ship_date.size(); ++index) {
        const auto choose = [this, index] {
            selectedShipDateIndex_ = index;
            showOptions();
        };
        ui::View &row = SidePanel::addTickRow(*table_,
            { .height = 50, .isTicked = index == selectedShipDateIndex_, .tapped = { this, choose }, .markLeft = 18 });
        addLabel(row, { 44, 15, 216, 20 }, option.ship_date[index]->v, 12, Palette::mid);
    }
}

void ShipTypeViewController::chooseType(qsizetype index)
{
    static const QMap<QString, int> eventsByType { { "1", 4168 }, { "2", 4167 }, { "3", 4171 }, { "5", 4166 },
        { SelfPickUpType, 4169 } };
    const Shared<VLShipOption> option = elementAt(options_, index);
    selectedOptionIndex_ = index;
    showOptions();
    // A type without an entry in the map is selected without being logged.
    if (eventsByType.contains(option->ship_type))
        UserOperateLog::addUserOperate(LogPage::ShipType, LogEvent(eventsByType[option->ship_type]));
    if (option->ship_type == SelfPickUpType) {
        const Action<const VLPickup &> chosen { this, [this](const VLPickup &point) { selectedPickup_ = point; } };
        // The point picked earlier goes along, so that coming back to this screen finds it ticked
        // if it is still on offer.
        push(make<SelfPickViewController>(option->pick_up, selectedPickup_.vl_id, chosen));
    }
}

void ShipTypeViewController::saveButtonPressed()
{
    // An empty list gives null here, and then there is nothing to save.
    const Shared<VLShipOption> option = options_.value(selectedOptionIndex_);
    if (!option || change_.isBusy())
        return;
    const Shared<VLShip_Date> date = option->ship_date.value(selectedShipDateIndex_);
    // A date is required only of a type that has any.
    if (!date && !option->ship_date.isEmpty())
        return VLToast::showToast("请选择收货时间");

    const DeliveryChoice choice { date->k, option->ship_type, selectedPickup_.town_id, selectedPickup_.vl_id };
    // The default course is used for either request, so the panel closes once the server accepts.
    if (SettlementRules::goesByShop(key_))
        return change_.send({}, &VLCheckOutService::submitShipDateType2, choice, key_);
    change_.send({},
        qOverload<const DeliveryChoice &, const QString &, Action<const OrderFlowN &>>(
            &VLCheckOutService::submitShipDateType),
        choice, key_);
}
