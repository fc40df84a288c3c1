#pragma once

#include "core/images/url_image_view.h"
#include "features/orders/order_rules.h"
#include "ui/controls/button.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

// One sub-order, with the buttons that its state allows.
class VLMyOrderNormalCell : public ui::TableCell {
public:
    static double heightFor(const VLNormalOrderItem &order);

    VLMyOrderNormalCell();

    void onButton(Action<OrderButton, const VLNormalOrderItem &> tapped) { tapped_ = std::move(tapped); }
    void setViewWith(const Shared<VLNormalOrderItem> &order);
    void setBottomlineClosed(bool closed); // For the last one of its group.

private:
    void addButton(OrderButton kind, const Ref<ui::Button> &button);
    void showStatus();
    void showButtons();

    Shared<VLNormalOrderItem> order_;
    Action<OrderButton, const VLNormalOrderItem &> tapped_;

    const Ref<VLURLImageView> productImgView_ = VLURLImageView::imageWithFrame({ 15, 10, 70, 70 });
    const Ref<ui::ImageView> ebookThumbFlag_;
    const Ref<ui::Label> orderIdLabel_, statusLbl_;
    const Ref<ui::ImageView> unreadSign_;
    const Ref<ui::Label> productcountLbl_, productPrice_;
    const Ref<ui::Label> orderDateLbl_;
    const Ref<ui::ImageView> lineView_;
    const Ref<ui::Label> priceLbl_;
    QMap<OrderButton, Ref<ui::Button>> buttons_;
    const Ref<ui::ImageView> line_ = make<ui::ImageView>();
};

// The first row of a group: the number of the parent order.
class OrderHeaderCell : public ui::TableCell {
public:
    static constexpr double Height = 50;

    explicit OrderHeaderCell(QRectF labelFrame = { 15, 0, 200, Height }, const ui::Font &font = 13);

    void setViewWith(const VLNormalOrderItem &header);

protected:
    const VLNormalOrderItem &header() const { return header_; }

private:
    VLNormalOrderItem header_;
    const Ref<ui::Label> numberLabel_;
};

// With "立即支付", while the order awaits that.
class PayableHeaderCell : public OrderHeaderCell {
public:
    PayableHeaderCell();

    void onPay(Action<const VLNormalOrderItem &> pay);
    void setViewWith(const VLNormalOrderItem &header);

private:
    const Ref<ui::Button> payButton_;
};

// With a tick box, for paying several orders at once.
class SelectableHeaderCell : public OrderHeaderCell {
public:
    static constexpr double Height = 39;

    SelectableHeaderCell();

    void onTick(Action<const VLNormalOrderItem &, bool /*isTicked*/> ticked);
    void setViewWith(const VLNormalOrderItem &header, bool isTicked);

private:
    const Ref<ui::Button> selectButton_ = make<ui::Button>(QRectF(0, 0, 48, Height));
};
