#pragma once

#include "features/login/captcha_source.h"
#include "features/security/views/security_form.h"
#include "ui/views/label.h"

// Takes a code or the payment password, and a captcha once the server wants one.
class CodeEntryPanel : public ui::View {
public:
    enum class Secret { Code, PaymentPassword };

    CodeEntryPanel(Weak<SecurityForm> form, const TypingRules &rules = {});

    void askFor(Secret secret); // Empties the field.
    void clear() { codeField_->setText({}); }
    bool isComplete(); // If not, the form says what is missing.
    QString code() const { return codeField_->text(); }

    CaptchaAnswer captcha() const; // Null texts while none is asked for.
    void dropCaptcha() { setShowsCaptcha(false); }

    // The form's judgement of the reply, unless that demands a captcha: then one is fetched and asked for.
    bool didSucceed(const VLModel &reply);

private:
    void setShowsCaptcha(bool shows);

    const Weak<SecurityForm> form_;
    Secret secret_ = Secret::Code;
    const Ref<RimField> codeField_;
    const Ref<RimField> captchaField_;
    const Ref<CaptchaView> captchaView_ = make<CaptchaView>(QPointF(184, 84), QSizeF(91, RimField::Height));
    const Ref<CaptchaSource> captchaSource_ = make<CaptchaSource>(captchaView_);
    Ref<ui::Label> heading_;
};
