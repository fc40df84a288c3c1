#pragma once

#include "features/login/login_form.h"
#include "kit/waiting/covers.h"
#include "ui/scrolling/scroll_view.h"

// What logging in and registering have in common: name, password, a captcha that comes and goes, and the button.
// The screen places the button, and says when it can be used.
class CredentialsForm : public ui::ScrollView, public ui::TextDelegate, public ui::ScrollDelegate {
public:
    static constexpr int ShortestCaptcha = 4;

    struct Events {
        Action<> didChangeText;
        Action<> submit;
        Action<> didLeaveName = {};
    };

    CredentialsForm(const QString &namePlaceholder, const QString &passwordPlaceholder, Events events);

    bool showsCaptcha() const { return !captchaField->isHidden(); }
    void setShowsCaptcha(bool shows);
    Waiting waiting(); // For a Asking: the button turns, and the form takes no touches.
    void refuse(FormField &field, const QString &reason);

    const Ref<FormField> usernameField;
    const Ref<FormField> passwordField;
    const Ref<FormField> captchaField = make<FormField>(QRectF(15, 105, 140, FormField::Height), "验证码");
    const Ref<CaptchaView> captchaView = make<CaptchaView>(QPointF(155, 106), QSizeF(110, 28.5));
    const Ref<SubmitButton> button = make<SubmitButton>();

private:
    void setWaiting(bool waiting);
    void mark(const ui::TextField *edited);

    void didBeginEditing(ui::TextField &field) override { mark(&field); }
    void didEndEditing(ui::TextField &field) override;
    void didChangeText(ui::TextField &) override { events_.didChangeText(); }
    void didPressReturn(ui::TextField &field) override;
    void willBeginDragging(ui::ScrollView &) override { endEditing(); }

    const Events events_;
};
