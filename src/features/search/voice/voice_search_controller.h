#pragma once

#include "device/recogniser.h"
#include "features/search/voice/voice_result.h"
#include "kit/overlays/overlay.h"
#include "ui/controls/button.h"
#include "ui/views/label.h"

// The panel over the whole window that listens. It closes once it has heard something, or when it is told to.
class VLVoiceSearchController : public Overlay {
public:
    static bool isSwitchedOn(); // By the server. Without that no screen offers a microphone.
    static void show(VoiceAction action); // Not while it is switched off, nor twice.

    explicit VLVoiceSearchController(VoiceAction action);

private:
    void upDataview();
    void listen();
    void didHear(const device::Utterance &utterance);
    void switchesDidLoad();
    void close();

    const VoiceAction action_;
    device::Recogniser recogniser_;
    const Ref<ui::Label> status_ = make<ui::Label>(QRectF(), "", 20);
    const Ref<ui::View> halo_ = make<ui::View>(QRectF(0, 0, 120, 120));
    const Ref<ui::Button> microphone_ = make<ui::Button>(QRectF(0, 0, 88, 88));
};
