/*
 * Declares the screens that set a password with an identity proof, and the one that changes a
 * payment password with the old one. The first two share a base class that is steered by the Kind
 * their constructors hand up; the last stands alone. All fill their form when the view loads,
 * focus a field when it appears, and send on OK.
 */
#pragma once

#include "features/security/security_center_success_vc.h"
#include "features/security/views/password_panel.h"
#include "features/security/views/security_form.h"
#include "services/account/user_service.h"

// The second step towards a new password of either kind.
class PasswordSetUpVC : public ui::ViewController {
protected:
    struct Kind {
        // Copying a Kind copies just the pointers to these texts, so they must outlive the screen,
        // as literals do.
        const char *title;
        const char *caption;
        const char *spaceRefusal;
        const char *emptyRefusal;
        void (VLUserService::*send)(const QString &password, const IdentityProof &proof, VLUserService::Done done);
        QString doubt;
        VLSecurityCenterSuccessVC::Type success;
    };

    PasswordSetUpVC(const Kind &kind, IdentityProof proof);

private:
    void viewDidLoad() override;
    void viewDidAppear() override { panel_->field().focus(); }
    void okButtonPressed();
    void didAnswer(const VLModel &reply);

    const Kind kind_;
    const IdentityProof proof_;
    // Has to stay ahead of panel_, whose constructor is given a pointer to this form.
    const Ref<SecurityForm> form_;
    const Ref<PasswordPanel> panel_;
};

// The session and the saved login stay as they are.
class VLUserPasswordSetUpVC : public PasswordSetUpVC {
public:
    explicit VLUserPasswordSetUpVC(IdentityProof proof);
};

class VLPaymentPasswordSetUpVC : public PasswordSetUpVC {
public:
    explicit VLPaymentPasswordSetUpVC(IdentityProof proof);
};

// Changes the payment password for whoever knows the old one.
class VLPaymentPasswordEditVC : public ui::ViewController {
public:
    VLPaymentPasswordEditVC();

private:
    void viewDidLoad() override;
    void viewDidAppear() override { oldPasswordField_->focus(); }
    void okButtonPressed();
    void changePaymentPasswordResult(const VLModel &reply);

    const Ref<SecurityForm> form_;
    const Ref<RimField> oldPasswordField_;
    const Ref<RimField> newPasswordField_;
};
