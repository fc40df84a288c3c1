#pragma once

#include "base/clock.h"
#include "ui/controls/button.h"
#include "ui/views/label.h"

// Says where a code is to go, and has it sent. A countdown then takes the button's place; that runs only while the
// panel is in the window.
class CodeSendingPanel : public ui::View {
public:
    static constexpr QRectF RecipientFrame { 15, 40, 290, 34 };

    struct Events {
        Action<> send;
        Action<> didChange; // Its height, or whether it counts.
    };

    CodeSendingPanel(const QString &heading, const Ref<ui::View> &recipient, Events events);

    void setNeedsCode(bool needs); // Without, nothing shows below the recipient.
    void didSend(const QString &news, const QString &tips = {});
    bool isCounting() const { return secondsLeft_ > 0; }

private:
    void didChangeWindow() override;
    void updateResentLabel();
    void arrange();

    const Events events_;
    bool needsCode_ = true;
    bool hasBeenSentCode_ = false;
    int secondsLeft_ = 0;
    Timer timer_;

    const Ref<ui::Button> button_;
    const Ref<ui::View> sentRow_ = make<ui::View>(QRectF(15, 88, 290, 18));
    Ref<ui::Label> hasSentLbl_;
    Ref<ui::Label> resendLbl_;
    Ref<ui::Label> tipsLbl_;
};
