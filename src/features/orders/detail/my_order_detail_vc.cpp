/*
 * Loads one order and lays it out as a column of sections, which depend on the kind of order. Data
 * goes one way: the loader calls getOrderDetail(), the reply is kept in orderDetail_, and
 * configView() builds the page anew from it. Buttons in the sections come back to this class,
 * which passes most of them on to OrderActions and handles buying again itself. Changing the
 * receiver or the invoice is given reload() as its callback, so that the page can be fetched
 * afresh.
 */
#include "features/orders/detail/my_order_detail_vc.h"

#include "core/logs/user_operate_log.h"
#include "core/session/user_info.h"
#include "features/orders/detail/invoice_modify_view_controller.h"
#include "features/orders/detail/order_sections.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "kit/panels/side_panel.h"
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
    , actions_(make<OrderActions>(*this, LogPage::OrderDetail, Action<>(this, &VLMyOrderDetailVC::reload),
          Action<>(this, [this] { loader_.refresh(Waiting::spinner()); })))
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
    loader_.setUp(*scrollView_);
    loader_.load();
}

// The sections go together with the order, because their buttons read orderDetail_.
void VLMyOrderDetailVC::reload()
{
    orderDetail_.reset();
    scrollView_->removeSubviews();
    loader_.load();
}

void VLMyOrderDetailVC::getOrderDetail()
{
    orderService_.getTypeOrder(orderId_, loader_.expect(this, &VLMyOrderDetailVC::dataDidLoad));
}

void VLMyOrderDetailVC::dataDidLoad(const OrderDetailInfo &reply)
{
    orderDetail_ = reply;
    configView();
}

// The order of the list is the order on the page. Sections that don't apply are left out, so no
// gap remains for them.
QList<Ref<ui::View>> VLMyOrderDetailVC::makeSections()
{
    using namespace OrderSections;
    const OrderDetailInfo &order = *orderDetail_;

    QList<Section> all { state(order), info(order, parent_id_, orderId_, { this, &VLMyOrderDetailVC::buttonPressed }) };
    // An id of 0 stands for no shop, and the order then has no shop section to open.
    if (integerOf(order.shop_id) > 0)
        all += shop(order, opening("shop://id=" + order.shop_id));
    for (const auto &line : order.products)
        all += product(*line, opening("product://pid=" + line->vl_id));
    if (const QList<Value> given = giftsOf(order); !given.isEmpty())
        all += gifts(given);
    all += prices(order);

    // An e-book isn't shipped: the customer's nickname takes the place of receiver and delivery,
    // and further down the invoice is left out too.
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
    // Needed for a refresh, which arrives here without reload() having cleared the page; the new
    // sections would otherwise lie over the old.
    scrollView_->removeSubviews();
    double y = 0;
    for (const auto &section : makeSections()) {
        scrollView_->add(section).setY(y);
        // Sections of heights 40, 60 and 100 get their tops at 0, 40 and 100, and y ends as the
        // content height, 200.
        y += section->height();
    }
    scrollView_->setContentSize({ scrollView_->width(), y });
}

// The order is the one last loaded, so its number, status and sum are those the page shows. A
// button not named here does nothing.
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
    const QString items = itemsToBuyAgain(*orderDetail_);
    // Holds its own copy of the items, so a reload of the order meanwhile doesn't change what is
    // added.
    const auto add = [items](const CartCount::Done &done) { CartCount::shared().addItems(items, done); };
    buyingAgain_.sendBy<Cart>(CartCount::thingsIn(items), { this, &VLMyOrderDetailVC::didBuyAgain }, add);
}

// Passed to the sending as its success step, so the cart opens after the items were added and not
// at the tap.
void VLMyOrderDetailVC::didBuyAgain()
{
    VLUIUtils::tabBarSelectIndex(Tab::Cart, VLUIUtils::Stack::PopToRoot);
}

void VLMyOrderDetailVC::showReceiverView()
{
    push(screens().receiverChange(receiverOf(*orderDetail_), { this, &VLMyOrderDetailVC::reload }));
}

void VLMyOrderDetailVC::showInvoiceView()
{
    SidePanel::slideIn(make<InvoiceModifyViewController>(*orderDetail_), { this, &VLMyOrderDetailVC::reload });
}
