#pragma once

#include "kit/waiting/asking.h"
#include "services/account/user_service.h"
#include "shell/current_customer.h"
#include "ui/controls/button.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"

// After a lost answer only the new account's login tells whether there is one: this runs if the shop refuses it. Absent
// if the shop has confirmed the registration.
using IfNotRegistered = std::optional<Action<>>;

// Takes the code that confirms a registration by mobile number. It stays until whoever hears `activated` removes it.
// Till then "提交" tells them again, for the code is used up.
class VLPhoneActivateVC : public ui::ViewController, public ForAnybody, public ui::TextDelegate {
public:
    VLPhoneActivateVC(const QString &phoneNumber, const QString &password, Action<IfNotRegistered> activated);

private:
    void viewDidLoad() override;
    void viewDidAppear() override { activateCodeTextField_->focus(); }
    void didPressReturn(ui::TextField &) override { activate(); }

    void activate();
    void activateDataDidLoad(const VLModel &reply);
    void getActivateCode();
    void getActivateCodeDataDidLoad(const VLModel &reply);

    const QString phoneNumber_;
    const QString password_; // Asking for the code again is registering again.
    const Action<IfNotRegistered> activated_;
    bool isActivated_ = false;
    IfNotRegistered ifNotActivated_;
    VLUserService service_;
    Asking asking_;
    const Ref<ui::TextField> activateCodeTextField_ = make<ui::TextField>(QRectF(15, 0, 290, 44));
    Ref<ui::Button> submitButton_;
};
