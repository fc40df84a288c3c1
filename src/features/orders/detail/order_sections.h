#pragma once

#include "base/action.h"
#include "features/orders/order_rules.h"
#include "ui/views/view.h"

// The blocks of the order detail, each as wide as the screen and as high as it needs. Grey ones tell; white ones with
// an arrow open something.
namespace OrderSections {

using Section = Ref<ui::View>;

Section state(const OrderDetailInfo &order);
Section info(const OrderDetailInfo &order, const QString &parentId, const QString &orderId, Action<OrderButton> tapped);
Section shop(const OrderDetailInfo &order, Action<> open);
Section product(const CommonProduct &product, Action<> open);
Section gifts(const QList<Value> &gifts);
Section prices(const OrderDetailInfo &order); // With the total.
Section receiver(const OrderDetailInfo &order, Action<> change);
Section fact(const QString &title, const QString &text);
Section invoice(const OrderDetailInfo &order, Action<> change);

}
