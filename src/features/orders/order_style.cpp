/*
 * Gives order buttons their captions and builds the buttons, arrows and two-colored texts of the
 * order screens. Nothing is stored here: the functions return new objects, except addArrow, which
 * adds its image to the host.
 */
#include "features/orders/order_style.h"

#include "core/support/money.h"
#include "kit/controls/rounded_button.h"
#include "ui/views/image_view.h"

namespace OrderStyle {

QString titleOf(OrderButton button)
{
    switch (button) {
    case OrderButton::Cancel:
        return "取消订单";
    case OrderButton::Pay:
        return "立即支付";
    case OrderButton::Confirm:
        return "确认收货";
    case OrderButton::Track:
        return "查看物流";
    case OrderButton::BuyAgain:
        return "重新购买";
    case OrderButton::Reader:
        return "Velora阅读";
    }
    // The cases cover the whole enumeration, so only a value outside it gets here and has an empty
    // title.
    return {};
}

Ref<ui::Button> redButton(const QString &title, QRectF frame)
{
    return roundedButton(frame, title, { Palette::red, Palette::wine });
}

Ref<ui::Button> framedButton(const QString &title, QColor titleColor, QColor frameColor, QRectF frame)
{
    const auto button = roundedButton(frame, title, { Palette::white, Palette::pressed });
    button->setTitleColor(titleColor);
    button->setBorder(0.5, frameColor);
    return button;
}

ui::View &addArrow(ui::View &host, double right)
{
    // The host needs its final height before the call: at a height of 50 the arrow's top lies at
    // (50 - 13) / 2 = 18.5.
    return host.add(make<ui::ImageView>(QRectF(right - 7, (host.height() - 13) / 2, 7, 13), "cart_arrow"));
}

ui::StyledText captioned(const QString &caption, const QString &redAmount, const ui::Font &font)
{
    ui::StyledText text(caption, font, Palette::ink);
    text.append("  " + moneyText(redAmount, Yuan::Spaced), font, Palette::red);
    return text;
}

}
