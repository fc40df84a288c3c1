#include "kit/controls/styled_buttons.h"

#include "kit/palette.h"
#include "ui/views/label.h"
#include "ui/views/window.h"

#include <cmath>

namespace UIFactory {

static Ref<ui::Button> makeButton(const QString &title, const ui::Font &font, const ui::Image &ground, Tapped tapped)
{
    const auto button = make<ui::Button>(QRectF(), title, font);
    button->setBackgroundImage(ground);
    button->on(ui::Tapped, std::move(tapped));
    return button;
}

static Ref<ui::Button> makeShadowedButton(const QString &title, const ui::Image &ground, Tapped tapped)
{
    const auto button = makeButton(title, ui::bold(12), ground, std::move(tapped));
    button->setTitleShadow(Palette::page, { 0, 1 });
    return button;
}

static QColor colorOf(TitleColor titleColor)
{
    return titleColor == TitleColor::Dark ? Palette::black : Palette::white;
}

static double widthOf(const QString &title, const ui::Font &font)
{
    return std::ceil(std::min(graphics::textSize(title, font).width(), ui::window().width()));
}

Ref<ui::Button> superNewButtonWithTitle(const QString &title, Tapped tapped, QRectF frame, const ui::Image &image,
    const ui::Image &imagePressed, TitleColor titleColor)
{
    const auto button = makeButton(title, 12, image.stretching(5, 0), tapped);
    button->setFrame(frame);
    button->setBackgroundImage(imagePressed.stretching(5, 0), ui::Highlighted);
    button->setTitleColor(colorOf(titleColor));
    return button;
}

Ref<ui::Button> NewButtonWithTitle(
    const QString &title, Tapped tapped, QRectF frame, QColor background, TitleColor titleColor)
{
    const auto button = makeButton(title, 15, {}, tapped);
    button->setFrame(frame);
    button->setBackground(background);
    button->setBorder(1, Palette::grey(203));
    button->setTitleColor(colorOf(titleColor));
    return button;
}

Ref<ui::Button> getOrangeButton(const QString &title, Tapped tapped, QPointF origin)
{
    const auto button = makeButton(title, ui::bold(14), ui::Image("btn_orange").stretching(10, 14), tapped);
    button->setFrame({ origin, QSizeF(widthOf(title, ui::bold(14)) + 20, 29) });
    return button;
}

Ref<ui::Button> getNormalButton(const QString &title, Tapped tapped, QPointF origin)
{
    const auto button = makeButton(title, 12, ui::Image("btn").stretching(30, 15), tapped);
    button->setTitleColor(Palette::ink);
    button->setFrame({ origin, QSizeF(widthOf(title, ui::bold(14)) + 20, 30) }); // As wide as an orange one.
    return button;
}

Ref<ui::Button> orangeNaviButtonForTitle(const QString &title, Tapped tapped)
{
    const auto button = orangeDefaultButton(tapped);
    button->setTitle(title);
    button->setSize({ widthOf(title, button->font()) + 30, 30 });
    return button;
}

Ref<ui::Button> orangeNaviButtonForImage(const ui::Image &image, Tapped tapped)
{
    const auto button = orangeDefaultButton(tapped);
    button->setImage(image);
    button->setSize({ image.size().width() + 30, 30 });
    return button;
}

Ref<ui::Button> getButton(const ui::Image &image, const ui::Image &highlightedImage, int leftCap, int topCap)
{
    const auto button = make<ui::Button>();
    button->setBackgroundImage(image.stretching(leftCap, topCap));
    button->setBackgroundImage(highlightedImage.stretching(leftCap, topCap), ui::Highlighted);
    return button;
}

Ref<ui::Button> orangeDefaultButton(Tapped tapped)
{
    return makeShadowedButton({}, ui::Image("orange-defBtn").stretching(5, 0), tapped);
}

Ref<ui::Button> bigOrangeButtonForTitle(const QString &title, Tapped tapped)
{
    return makeShadowedButton(title, ui::Image("big_ora_button").stretching(5, 19), tapped);
}

}
