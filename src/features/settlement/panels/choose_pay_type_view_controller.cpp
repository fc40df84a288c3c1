/*
 * Loads the ways to pay for a pending order, shows them as tick rows and saves the ticked one
 * through change_. dataDidLoad ticks the earlier choice, and a tap rebuilds the rows through tick;
 * nothing is sent until the save button is pressed.
 */
#include "features/settlement/panels/choose_pay_type_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"
#include "kit/panels/side_panel.h"

ChoosePayTypeViewController::ChoosePayTypeViewController(
    const QString &key, const QString &lastPayTypeName, Action<> updata)
    : key_(key)
    , lastPayTypeName_(lastPayTypeName)
    , change_(this, std::move(updata))
{
}

void ChoosePayTypeViewController::viewDidLoad()
{
    SidePanel::setUp(
        *this, table_, { "付款方式", { "保存", { this, &ChoosePayTypeViewController::saveButtonPressed } } });
    loader_.setUp(*table_, change_.loadingOfChoices());
    loader_.load();
}

void ChoosePayTypeViewController::update()
{
    const auto done = loader_.expect(this, &ChoosePayTypeViewController::dataDidLoad);
    // The key picks the service call here and again in saveButtonPressed; both must test it the
    // same way.
    SettlementRules::goesByShop(key_) ? checkOutService_.getpayTypeList2(key_, done)
                                      : checkOutService_.getpayTypeList(key_, done);
}

void ChoosePayTypeViewController::dataDidLoad(const PayTypeList &reply)
{
    payList_ = reply.payTypeList;
    // Searches backwards by name. With three entries and no match, last runs from 2 down to -1,
    // which ticks nothing; an empty earlier name ends at -1 too.
    qsizetype last = payList_.size() - 1;
    while (last >= 0 && (lastPayTypeName_.isEmpty() || payList_[last]["name"].text() != lastPayTypeName_))
        --last;
    tick(last);
}

void ChoosePayTypeViewController::tick(qsizetype ticked)
{
    selectedCell_ = ticked;
    table_->removeRows();
    for (qsizetype index = 0; index < payList_.size(); ++index) {
        ui::View &row = SidePanel::addTickRow(
            *table_, { .height = 45, .isTicked = index == ticked, .tapped = { this, [this, index] { tick(index); } } });
        addLabel(row, { 34, 0, 226, 45 }, payList_[index]["name"].text(), 12);
    }
    if (!payList_.isEmpty()) {
        const QString tip = "温馨提示: \n\n1. 使用「网上支付」成功交易订单，额外再送10个积分。\n"
                            "2. 未及时支付的订单可在我的Velora-我的订单-订单详情支付。";
        SettlementStyle::addParagraph(table_->addRow(200), { 10, 10 }, 250, tip, 12, Palette::ink);
    }
    table_->reload();
}

void ChoosePayTypeViewController::saveButtonPressed()
{
    // A pay id missing from this map is saved without being logged.
    static const QMap<QString, int> eventsByPayId { { "1", 4079 }, { "54", 4165 }, { "-1", 4078 } };
    // Stands before the log entry, so a press with nothing ticked, or during a running save, is
    // neither logged nor sent.
    if (selectedCell_ < 0 || change_.isBusy())
        return;
    const Value entry = elementAt(payList_, selectedCell_);
    const QString type = entry["id"].text(), payId = entry["pay_id"].text();
    if (eventsByPayId.contains(payId))
        UserOperateLog::addUserOperate(LogPage::PayType, LogEvent(eventsByPayId[payId]));
    if (SettlementRules::goesByShop(key_))
        change_.send({ Waiting::mask() }, &VLCheckOutService::savePaymentType2, type, payId, key_);
    else
        change_.send({ Waiting::mask() }, &VLCheckOutService::savePaymentType, type, payId, key_);
}
