/*
 * Lists what is sent from the settlement: the order itself, and changes to its address, delivery,
 * payment, invoice and packages. Most rows come from choosing(), which opens the settlement and
 * taps through the given rows up to the last tap. All rows are marked together at the end as left
 * to the customer after a login.
 */
#include "app/sendings/sent_things.h"
#include "features/settlement/older/checkout_view_controller.h"
#include "features/settlement/order_settlement_view_controller.h"
#include "features/settlement/settlement_fixture.h"

// A panel would cover the login, so it closes, and the settlement asks for it.
QList<Sent> SentThings::whileSettling()
{
    // The using declaration makes choose public, so that the lambdas can call it without a fixture
    // object.
    struct SettlementPage : SettlementTest {
        using SettlementTest::choose;
    };
    // With an empty list the steps stop at the settlement itself, as submit_order_flow needs. The
    // rows are captured by value, because the steps outlive this call.
    const auto choosing = [](const QStringList &rows) {
        return [rows] {
            push(make<OrderSettlementViewController>("0"));
            waitForReplies();
            for (const QString &row : rows)
                SettlementPage::choose(row);
        };
    };
    const auto settleAtMerchant = [] { push(make<CheckoutViewController>("2001")); };
    // Orders something else, the product 1601, through whichever settlement is passed in. In
    // SendingTest the "订单结算" reached by buying is a blank screen, so settle() pushes the real one
    // over it.
    const auto orderingLamp = [](const Sent::Steps &settle) {
        return [settle] {
            open("product://pid=1601");
            tap("立即购买");
            ASSERT_TRUE(comesToRead("订单结算"));
            settle();
            waitForReplies();
            tap("提交订单");
        };
    };
    // choosing() only returns steps, so the second pair of brackets runs them.
    const auto editInvoices = [choosing] {
        choosing({ "开具发票" })();
        tap("编辑");
    };
    const auto deleteInvoice = [] {
        constexpr double DeletionMark = 72;
        // The mark is tapped by position: a fixed x, and the height of the line that reads "甲公司",
        // which must therefore be on the screen.
        tapAt({ DeletionMark, ui::Customer::middleOf(*ui::Customer::viewReading("甲公司")).y() });
        tap("删除");
    };

    QList<Sent> rows {
        { "OrderSettlementViewController", "submit_order_flow", choosing({}), tapping({ "提交订单" }),
            "共合并2笔网上支付订单", orderingLamp(choosing({})) },
        { "CheckoutViewController", "submit_order_flow", settleAtMerchant, tapping({ "提交订单" }), nullptr,
            orderingLamp(settleAtMerchant) },

        { "AddressListViewController", "save_address",
            choosing({ "中国 上海 上海市 徐汇区\n衡山路 128 弄 6 号 302 室" }),
            tapping({ "林建国 13987654321\\0571-88112233" }), "收货人：林建国", Sent::Harmless },
        { "OrderChange", "submit_ship_date_type", choosing({ "送货方式", "只工作日送货" }), tapping({ "保存" }),
            "只工作日送货", Sent::Harmless },
        { "OrderChange", "save_payment", choosing({ "支付方式", "货到付款" }), tapping({ "保存" }), "货到付款",
            Sent::Harmless },
        { "OrderChange", "submit_invoice", choosing({ "开具发票", "甲公司" }), tapping({ "明细" }), "甲公司",
            Sent::Harmless },
        { "InvoiceInfoViewController", "del_invoice", editInvoices, deleteInvoice, nullptr, Sent::Harmless },
        { "SutPackageViewCtrller", "submit_package_type", choosing({ "分合包裹" }), tapping({ "分包裹寄送" }),
            "包裹2：", Sent::Harmless },
    };
    // After the login SendingTest expects no second request from these rows, but prepares them
    // anew and sends again.
    for (Sent &row : rows)
        row.afterLogin = Sent::LeftToCustomer;
    return rows;
}
