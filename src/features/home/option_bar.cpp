#include "features/home/option_bar.h"

#include "kit/palette.h"
#include "ui/views/animation.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

static constexpr double FadeSeconds = 0.1;

static Ref<ui::Button> iconButton(QRectF frame, const ui::Image &icon, const Action<ui::Control &> &tapped)
{
    const auto button = make<ui::Button>(frame);
    button->setImage(icon);
    button->on(ui::Tapped, tapped);
    return button;
}

HomeOptionBar::HomeOptionBar(const Actions &actions)
    : View({ 0, 0, 320, 44 })
    , voiceButton_(iconButton({ 140, 0, 30, 30 }, "search_voice", actions.voice))
{
    setAlpha(0);
    add(make<ui::ImageView>(QRectF(5, 13, 45, 21), "home_logo_icon"));
    add(iconButton({ 229, 0, 44, 44 }, "home_discover", actions.discover));
    add(iconButton({ 273, 0, 44, 44 }, "home_btn_scan", actions.scan));

    auto &field = add(make<ui::Button>(QRectF(55, 7, 170, 30)));
    field.setBackgroundImage("search_input_back_home");
    field.setDarkensWhenPressed(false);
    field.on(ui::Tapped, actions.search);
    field.add(make<ui::Label>(QRectF(29, 5, 140, 20), "搜索商品", 14, Palette::mid));
    field.add(voiceButton_);
}

void HomeOptionBar::showOn(View &navigationBar)
{
    navigationBar.add(Ref<View>(this));
    ui::animate(FadeSeconds, [this] { setAlpha(1); }, { .curve = ui::Curve::EaseOut });
}

void HomeOptionBar::leave()
{
    const auto removeUnlessBack = [this] {
        if (alpha() == 0)
            removeFromSuperview();
    };
    ui::animate(
        FadeSeconds, [this] { setAlpha(0); }, { .curve = ui::Curve::EaseOut, .done = { this, removeUnlessBack } });
}
