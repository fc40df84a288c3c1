/*
 * Slides up a panel with three choices, text, album and camera, and reports the one that was
 * tapped. The choices come in one after another and leave in reverse order; a timer then closes
 * the layer and calls the action. The cancel button takes the same way out with PostSource::None,
 * so the caller is answered then too.
 */
#include "features/discover/posting/share_entrance_view_controller.h"

#include "kit/panels/slide_layer.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"

namespace {

constexpr double BelowScreen = 600;
constexpr double ChoiceDelay = 0.07;

// Not the shared one: a post may be begun from a page in a panel.
struct IWantSlideLayer : VLSlideLayer {};

}

void ShareEntranceViewController::show(Action<PostSource> chosen)
{
    auto &layer = singleInstance<IWantSlideLayer>();
    // One panel at a time: while a page is up, a further request is dropped together with its
    // action.
    if (layer.slipPage())
        return;
    layer.callSlideLayerWithViewCtrlor(make<ShareEntranceViewController>(std::move(chosen)), SlideEdge::Bottom);
    // The page exists only after the call above, so its background can't be cleared earlier.
    ui::withoutAnimation([&] { layer.slipPage()->canvasView().setBackground(Palette::clear); });
}

ShareEntranceViewController::ShareEntranceViewController(Action<PostSource> chosen)
    : chosen_(std::move(chosen))
{
}

void ShareEntranceViewController::viewDidLoad()
{
    view().setHeight(UIFactory::screenHeight());
    addChoice(28, "icon_iwant_write_text", "文字", PostSource::Text);
    addChoice(125, "icon_iwant_write_photo", "相册", PostSource::Album);
    addChoice(224, "icon_iwant_write_camera", "拍照", PostSource::Camera);

    auto &cancel = view().add(make<ui::Button>(QRectF(view().width() - 50, view().height() - 50, 40, 40)));
    ui::Keys::setRole(cancel, ui::Keys::Role::Cancel);
    cancel.setImage("icon_iwant_closed");
    cancel.setDarkensWhenPressed(false);
    cancel.on(ui::Tapped, { this, [this] { beginCloseAnimation(PostSource::None); } });
    ui::play(cancel, "fade in", { .property = ui::Property::Alpha, .values = { 0, 0, 1 }, .seconds = 1 });
}

void ShareEntranceViewController::addChoice(double x, const char *image, const QString &caption, PostSource source)
{
    // Starts at the resting place below; viewDidAppear() moves it into view.
    auto &choice = view().add(make<ui::Button>(QRectF(x, BelowScreen, 70, 98)));
    choice.setImage(image);
    choice.setContentAlignment(Qt::AlignTop | Qt::AlignHCenter);
    choice.on(ui::Tapped, { this, [this, source] { beginCloseAnimation(source); } });
    addLabel(choice, { 10, 80, 50, 18 }, caption, 18, { 34, 37, 41 }, Qt::AlignCenter);
    // The order of adding is also the order of the animation, as moveChoice() goes by the index in
    // this list.
    choices_.append(&choice);
}

void ShareEntranceViewController::viewDidAppear()
{
    // The delays are 0, 0.07 and 0.14 seconds, so the choices rise from left to right.
    for (int index = 0; index < choices_.size(); ++index)
        moveChoice(index, index, view().height() - 258);
}

void ShareEntranceViewController::moveChoice(int index, int turn, double top)
{
    ui::animate(0.15, [&] { choices_[index]->setY(top); }, { .delay = turn * ChoiceDelay });
}

void ShareEntranceViewController::beginCloseAnimation(PostSource source)
{
    // Set before the check, so a second tap during the closing still changes the answer, though it
    // doesn't start the animation again. Album followed quickly by cancel reports None.
    selected_ = source;
    if (std::exchange(isClosing_, true))
        return;
    const int last = choices_.size() - 1;
    for (int index = 0; index <= last; ++index)
        moveChoice(index, last - index, BelowScreen);
    // Reads selected_ when the timer fires, not when it is set. The layer is told to close before
    // the action runs, as the action may present a screen.
    const auto close = [this] {
        singleInstance<IWantSlideLayer>().closeSlideLayer();
        chosen_(selected_);
    };
    // With three choices this is 2 * 0.07 = 0.14 seconds, the moment at which the first choice
    // starts to leave.
    closeTimer_.once(last * ChoiceDelay, { this, close });
}
