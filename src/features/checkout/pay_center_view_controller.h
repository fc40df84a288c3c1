#pragma once

#include "features/checkout/payments.h"
#include "kit/web/page_frame.h"
#include "shell/loading/loader.h"
#include "ui/controls/spinner.h"
#include "ui/screens/view_controller.h"

// A notice for screens that offer to pay: an order is about to be paid, or has been paid or cancelled.
inline constexpr auto unpaidOrdersChangeNotice = "unpaid orders change";

// The one way to pay: the shop's pay page for some orders, and then the client's own page about the result.
class PayCenterViewController : public ui::ViewController, public ui::WebDelegate {
public:
    explicit PayCenterViewController(
        const QList<OrderAmount> &orders, PayOrderType orderType = PayOrderType::Goods, const QString &shopID = {});
    PayCenterViewController(PayState state, const Bill &bill); // Begins by telling that.

    const Bill &bill() const { return bill_; } // What is still to be paid here.

private:
    void viewDidLoad() override;

    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;
    void didFinishLoad(ui::WebPage &) override { mainWebView_->setHidden(false); }

    void show(PayState state, const Bill &bill);
    void paymentDidChange(const Value &news);
    void restartPayment();
    void requestPayPage();
    void getPayDidLoad(const GetPayResult &reply);
    void payRequestDidFail(const VLModel &failure);
    void askWhatBecameOfIt();
    FailureCover shopsWords();
    void showOrders(); // Those of the bill's kind in front.
    void fetchAppOrder(const QString &link);
    void endAppOrder();

    Bill bill_;
    std::optional<PayState> firstState_;

    QString orderParams_; // What this screen's pay request said. Another pay centre may have sent one since.
    QStringList payHosts_; // Only these may hand out orders for the payment apps.
    VLCheckOutService payService_;
    Loader loader_ { this, &PayCenterViewController::requestPayPage };
    net::Pending appOrder_;
    bool isInDoubt_ = false; // A pay page has gone wrong. What it had sent may have paid.

    const Ref<PageFrame> mainWebView_ = make<PageFrame>();
    const Ref<ui::Spinner> loadingIndicator_ = make<ui::Spinner>(); // Until an app's order has come.
};
