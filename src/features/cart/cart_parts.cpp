/*
 * Makes the controls and lines that the cart's views share. The lines and the arrow are added to
 * the given view at once, while the buttons are returned loose, for the caller to add.
 */
#include "features/cart/cart_parts.h"

#include "kit/palette.h"
#include "ui/views/image_view.h"

VLCartSelectButton::VLCartSelectButton(double height, double y)
    : Button({ 0, y, Width, height })
{
    setImage("select_normal");
    setImage("select_select", ui::Selected);
    // Keeps the tick visible while a ticked ring is being pressed.
    setImage("select_select", ui::SelectedHighlighted);
}

namespace CartParts {

ui::View &addLine(ui::View &view, Line line, double y)
{
    // An inset line starts at 47 and still reaches the right edge: in a view 320 wide it is 273
    // long.
    const double x = line == Line::Full ? 0 : 47;
    const ui::Image image = line == Line::Full ? "close_line" : "non_close_line";
    return view.add(make<ui::ImageView>(QRectF(x, y, view.width() - x, 1), image));
}

ui::View &addBottomLine(ui::View &view, Line line)
{
    // Only the upper half of these pictures is drawn on.
    ui::View &added = addLine(view, line, view.height() - 0.5);
    // Without this the line would stay behind when a row grows from 90 to 100.
    added.setResizing(ui::FlexibleTop | ui::FlexibleWidth);
    return added;
}

void addArrow(ui::View &view, double y)
{
    view.add(make<ui::ImageView>(QRectF(293, y, 7, 13), "cart_arrow"));
}

static Ref<ui::Button> makeButton(QRectF frame, const ui::Image &image, ui::Event event, const Action<> &action)
{
    const auto button = make<ui::Button>(frame);
    button->setImage(image);
    button->on(event, { button.get(), [action] { action(); } });
    return button;
}

Ref<ui::Button> pictureButton(QRectF frame, const ui::Image &image, const Action<> &tapped)
{
    return makeButton(frame, image, ui::Tapped, tapped);
}

Ref<ui::Button> stepperButton(QPointF origin, const ui::Image &image, const Action<> &pressed)
{
    // Acts as soon as the finger is down, unlike pictureButton(), which waits for the tap.
    const auto button = makeButton({ origin, QSizeF(StepperSide, StepperSide) }, image, ui::TouchDown, pressed);
    button->setBackground(Palette::white);
    frameAsStepper(*button);
    return button;
}

void frameAsStepper(ui::View &view)
{
    view.setBorder(0.5, Palette::grey(222));
}

}
