#pragma once

#include "features/security/views/code_entry_panel.h"
#include "features/security/views/code_sending_panel.h"

// Binds a new mobile number to the account.
class VLMobileBindingVC : public ui::ViewController {
public:
    // With a proof it is the second step. An account that has no way to give one comes here without.
    explicit VLMobileBindingVC(std::optional<IdentityProof> proof = {});

private:
    void viewDidLoad() override;
    void showState();

    void sendVerifyCode();
    void sendVerifyCodeResult(const QString &mobile, const VLModel &reply);
    void okButtonPressed();
    void bindResult(const VLModel &reply);

    const std::optional<IdentityProof> proof_;
    QString bindMobile_; // Where the last code has gone.

    const Ref<SecurityForm> form_;
    const Ref<RimField> mobileField_;
    const Ref<CodeSendingPanel> sending_;
    const Ref<CodeEntryPanel> entry_;
};
