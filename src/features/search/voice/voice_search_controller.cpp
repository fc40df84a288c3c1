/*
 * Shows a panel over the window that listens for a spoken search and gives it to an action. show()
 * puts up the panel and calls listen(); the recogniser answers in didHear(), which closes the
 * panel and runs the action. If no words came, the panel stays and a tap on the microphone listens
 * again. The cancel button, and a switch found off when the configuration loads, lead to close()
 * as well.
 */
#include "features/search/voice/voice_search_controller.h"

#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/session/message_center.h"
#include "kit/view_parts.h"
#include "ui/touch/keys.h"
#include "ui/views/animation.h"
#include "ui/views/window.h"

static constexpr auto Pulse = "pulse";

bool VLVoiceSearchController::isSwitchedOn()
{
    return UserDefaults::value(VLMessageCenter::VoiceSearchKey).flag();
}

void VLVoiceSearchController::show(VoiceAction action)
{
    ui::Window &window = ui::window();
    // The window itself tells whether a panel is open, so there is no flag to keep in step.
    if (!isSwitchedOn() || !overlaysOn<VLVoiceSearchController>(window).isEmpty())
        return;
    window.endEditing();
    const auto panel = make<VLVoiceSearchController>(std::move(action));
    fadeIn(window.cover(panel, { panel.get(), &VLVoiceSearchController::close }));
    panel->listen();
}

VLVoiceSearchController::VLVoiceSearchController(VoiceAction action)
    : Overlay(ui::window().bounds())
    , action_(std::move(action))
{
    setBackground(Palette::page);
    upDataview();
    observe(VLMessageCenter::configDidLoad, { this, &VLVoiceSearchController::switchesDidLoad });
}

void VLVoiceSearchController::upDataview()
{
    auto &cancel = add(make<ui::Button>(QRectF(width() - 64, 20, 60, 44), "取消", 16));
    cancel.setTitleColor(Palette::ink);
    cancel.setTitleColor(Palette::soft, ui::Highlighted);
    ui::Keys::setRole(cancel, ui::Keys::Role::Cancel);
    cancel.on(ui::Tapped, { this, &VLVoiceSearchController::close });

    add(status_).setFrame({ 15, height() * 0.2, width() - 30, 30 });
    status_->setAlignment(Qt::AlignCenter);
    status_->setTextColor(Palette::ink);
    QRectF line(15, status_->y() + 50, width() - 30, 28);
    addLabel(*this, line, "你可以这样说", 12, Palette::mid, Qt::AlignCenter);
    for (const char *example : { "保温杯", "羊毛大衣", "200 元以下的耳机" }) {
        // Moves down by 28 before writing, so the first example stands right under the caption and
        // doesn't cover it.
        line.translate(0, line.height());
        addLabel(*this, line, QString("“%1”").arg(example), 15, Palette::dark, Qt::AlignCenter);
    }

    const QPointF middle(width() / 2, height() - 115);
    add(halo_).setPosition(middle);
    halo_->setBackground(QColor(Palette::red.red(), Palette::red.green(), Palette::red.blue(), 36));
    halo_->setRadius(halo_->width() / 2);
    // The halo is 120 wide and the microphone 88, so its rim sticks out; it is there for show and
    // takes no touches.
    halo_->setInteractive(false);
    add(microphone_).setPosition(middle);
    microphone_->setImage("voice_microphone");
    microphone_->on(ui::Tapped, { this, &VLVoiceSearchController::listen });
}

void VLVoiceSearchController::listen()
{
    // Also runs after a try that caught no words, so it puts back the prompt and the halo that
    // didHear() changed.
    status_->setText("请说出你想找的商品");
    halo_->setHidden(false);
    ui::play(*halo_, Pulse,
        { .property = ui::Property::Scale, .values = { 0.8, 1.1, 0.8 }, .seconds = 1.6, .repeats = true });
    recogniser_.listen({ this, &VLVoiceSearchController::didHear });
}

void VLVoiceSearchController::didHear(const device::Utterance &utterance)
{
    if (utterance.words.isEmpty()) {
        halo_->setHidden(true);
        return status_->setText("没有听清，请点话筒再说一次");
    }
    close();
    // The order is that of VoiceResult: the meaning as JSON, then the words.
    action_({ QString::fromUtf8(utterance.meaning.json()), utterance.words });
}

void VLVoiceSearchController::switchesDidLoad()
{
    if (!isSwitchedOn())
        close();
}

void VLVoiceSearchController::close()
{
    recogniser_.stop();
    // The panel is still there while it fades, and a tap on the microphone would start it
    // listening again.
    setInteractive(false);
    fadeAway(*this);
}
