/*
 * Builds the button used for buying and the fixed pieces of a sliding panel: its frame, close
 * button and foot. addFoot measures from the panel's height at the time of the call, so the panel
 * must have its frame by then.
 */
#include "features/product/buying/buying_parts.h"

#include "kit/controls/rounded_button.h"
#include "kit/panels/slide_layer.h"
#include "kit/view_parts.h"
#include "ui/touch/keys.h"

Ref<ui::Button> makeBuyButton(QRectF frame, const QString &title, QColor color, const Action<> &tapped)
{
    // darker(115) divides the color's brightness by 1.15, so a pressed button keeps its hue at
    // about 87 percent.
    const auto button
        = roundedButton(frame, title, { .ground = color, .pressed = color.darker(115), .fontSize = 16, .radius = 4 });
    button->on(ui::Tapped, { button.get(), [tapped] { tapped(); } });
    return button;
}

namespace BuyingPanel {

QRectF frame()
{
    return { 0, 0, Width, UIFactory::screenHeight() };
}

void addCloseButton(ui::View &panel)
{
    constexpr double Side = 40;
    ui::Button &button = panel.add(make<ui::Button>(QRectF(Width - Side - 2, 2, Side, Side)));
    button.setBackground(Palette::white); // Content may scroll under it.
    button.setRadius(Side / 2);
    button.setImage("cart_close_icon");
    ui::Keys::setRole(button, ui::Keys::Role::Cancel);
    button.on(ui::Tapped, { &panel, [] { VLSlideLayer::sharedLayer().closeSlideLayer(); } });
}

ui::View &addFoot(ui::View &panel)
{
    ui::View &foot = panel.add(make<ui::View>(QRectF(0, panel.height() - FootHeight, Width, FootHeight)));
    // The flexible top keeps the foot on the panel's lower edge when the panel's height changes.
    foot.setResizing(ui::FlexibleTop);
    foot.setBackground(Palette::page);
    UIFactory::addLine(foot, 0).setWidth(Width);
    return foot;
}

}
