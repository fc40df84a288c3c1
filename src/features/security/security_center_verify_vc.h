#pragma once

#include "features/security/verify_ways.h"
#include "features/security/views/code_entry_panel.h"
#include "features/security/views/code_sending_panel.h"
#include "shell/loading/loader.h"

enum class VerifyStyle { LoginPassword = 0, MobileBinding = 1, PaymentPassword = 2 }; // What the second step changes.

inline constexpr auto ContactsFailureLine = "获取用户手机号/邮箱/用户历史订单手机号信息失败！"; // For debugLine().

// The first step of each security flow: the customer shows who they are, by a code or the payment password.
class VLSecurityCenterVerifyVC : public ui::ViewController {
public:
    explicit VLSecurityCenterVerifyVC(VerifyStyle style, bool existPaymentPassword = false);

private:
    void viewDidLoad() override;
    void viewWillAppear() override { entry_->clear(); }
    void configSelectButton();
    void getUserTelsAndEmail();
    void showWays(const VLUserContacts &contacts);
    void showVerifyTypeSelectView();
    void setSelectVerifyType(const VerifyWay &way);
    bool isByPassword() const { return selected_.kind == VerifyWay::Kind::PaymentPassword; }
    void showState();

    void sendVerifyCode();
    void sendVerifyCodeResult(const VerifyWay &way, const VLModel &reply);
    void okButtonPressed();
    IdentityProof typedProof() const;
    void verifyResult(const IdentityProof &proof, const VLModel &reply);

    const VerifyStyle style_;
    const bool existPaymentPassword_;
    QList<VerifyWays::Group> groups_;
    VerifyWay selected_ { VerifyWay::Kind::Mobile };
    std::optional<VerifyWay> sentTo_; // Where the last code has gone, whatever has been chosen since.
    VLUserService service_;
    Loader loader_ { this, &VLSecurityCenterVerifyVC::getUserTelsAndEmail };

    const Ref<SecurityForm> form_;
    const Ref<ui::Button> selectButton_ = make<ui::Button>(CodeSendingPanel::RecipientFrame, "", 12);
    const Ref<CodeSendingPanel> sending_;
    const Ref<CodeEntryPanel> entry_;
};
