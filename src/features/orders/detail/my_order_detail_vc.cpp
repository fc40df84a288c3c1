#include "features/orders/detail/my_order_detail_vc.h"

#include "core/logs/user_operate_log.h"
#include "core/session/user_info.h"
#include "features/orders/detail/order_sections.h"
#include "kit/overlays/loading_view.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "kit/tab_bar_flag.h"
#include "shell/cart_count.h"
#include "shell/links/router.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"

static Action<> opening(const QString &link)
{
    return Action<>::unowned([link] { VLUIUtils::actionForLinkURL(link, {}, LogPage::None); });
}

VLMyOrderDetailVC::VLMyOrderDetailVC(const QString &orderId, const QString &parent_id)
    : orderId_(orderId)
    , parent_id_(parent_id.isEmpty() ? orderId : parent_id)
    , actions_(make<OrderActions>(*this, LogPage::OrderDetail, Action<>(this, &VLMyOrderDetailVC::getOrderDetail)))
{
    setHidesTabBarWhenViewWillAppear(*this);
}

void VLMyOrderDetailVC::viewDidLoad()
{
    setTitle("订单详情");
    view().add(scrollView_).setFrame(view().bounds());
    scrollView_->setResizing(ui::FlexibleHeight);
    scrollView_->setBackground(Palette::page);
    scrollView_->setAlwaysBounces(Qt::Vertical);
    scrollView_->setIndicators(false);
    getOrderDetail();
}

void VLMyOrderDetailVC::viewWillAppear()
{
    if (!actions_->takeOutdated())
        return;
    orderDetail_.reset();
    scrollView_->removeSubviews();
    getOrderDetail();
}

void VLMyOrderDetailVC::getOrderDetail()
{
    VLLoadingView::showFromView(*scrollView_);
    orderService_.cancelService();
    orderService_.getTypeOrder(orderId_, { this, &VLMyOrderDetailVC::dataDidLoad });
}

void VLMyOrderDetailVC::dataDidLoad(const OrderDetailInfo &reply)
{
    VLLoadingView::closeFromView(*scrollView_);
    const Action<> retry { this, &VLMyOrderDetailVC::getOrderDetail };
    if (!reply.hasError) {
        orderDetail_ = reply;
        configView();
    } else if (reply.errorCode == ErrorCode::LoginNeeded) {
        actions_->logIn(retry);
    } else if (!orderDetail_) {
        VLLoadingView::showFailure(*scrollView_, reply.errorCode, retry);
    }
}

QList<Ref<ui::View>> VLMyOrderDetailVC::makeSections()
{
    using namespace OrderSections;
    const OrderDetailInfo &order = *orderDetail_;

    QList<Section> all { state(order), info(order, parent_id_, orderId_, { this, &VLMyOrderDetailVC::buttonPressed }) };
    if (integerOf(order.shop_id) > 0)
        all += shop(order, opening("shop://id=" + order.shop_id));
    for (const auto &line : order.products)
        all += product(*line, opening("product://pid=" + line->vl_id));
    if (const QList<Value> given = giftsOf(order); !given.isEmpty())
        all += gifts(given);
    all += prices(order);

    if (isEbook(order)) {
        all += fact("用户昵称", VLUserInfo::sharedUserInfo().nickName);
    } else {
        all += receiver(order, { this, &VLMyOrderDetailVC::showReceiverView });
        all += fact("送货方式", order.ShipType);
    }
    all += fact("付款方式", order.PayTypeName);
    all += fact("积分说明", pointsTextOf(order));
    if (!isEbook(order))
        all += invoice(order, { this, &VLMyOrderDetailVC::showInvoiceView });
    return all;
}

void VLMyOrderDetailVC::configView()
{
    scrollView_->removeSubviews();
    double y = 0;
    for (const auto &section : makeSections()) {
        scrollView_->add(section).setY(y);
        y += section->height();
    }
    scrollView_->setContentSize({ scrollView_->width(), y });
}

void VLMyOrderDetailVC::buttonPressed(OrderButton button)
{
    const OrderDetailInfo &order = *orderDetail_;
    if (button == OrderButton::Pay)
        actions_->pay({ order.OrderId, order.payable });
    else if (button == OrderButton::Confirm)
        actions_->confirmReceipt(order.OrderId);
    else if (button == OrderButton::Track)
        actions_->showExpress(order.OrderId, order.OrderStatus);
    else if (button == OrderButton::Cancel)
        actions_->askToCancel(order.OrderId, order.CouponId);
    else if (button == OrderButton::BuyAgain)
        buyAgain();
}

void VLMyOrderDetailVC::buyAgain()
{
    UserOperateLog::addUserOperate(LogPage::OrderDetail, LogEvent::BuyAgain);
    VLLoadingView::showFromView(view()); // A second tap would put it all into the cart twice.
    CartCount::shared().addItems(itemsToBuyAgain(*orderDetail_), { this, &VLMyOrderDetailVC::addCartDataLoad });
}

void VLMyOrderDetailVC::addCartDataLoad(const Cart &reply)
{
    VLLoadingView::closeFromView(view());
    if (reply.hasError)
        return VLToast::showToast(reply.getErrorMsg(), OrderToastSeconds);
    VLUIUtils::tabBarSelectIndex(Tab::Cart, VLUIUtils::Stack::PopToRoot);
}

void VLMyOrderDetailVC::showReceiverView()
{
    push(screens().receiverChange(receiverOf(*orderDetail_), { this, &VLMyOrderDetailVC::getOrderDetail }));
}

void VLMyOrderDetailVC::showInvoiceView()
{
    push(screens().invoiceChange(orderDetail_->OrderId));
}
