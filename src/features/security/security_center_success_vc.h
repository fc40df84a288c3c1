#pragma once

#include "ui/screens/view_controller.h"

// The last screen of each security flow. Only its button leads on: back to the security centre, which loads anew.
class VLSecurityCenterSuccessVC : public ui::ViewController {
public:
    enum class Type { PaymentPasswordSet = 0, PaymentPasswordChanged = 1, LoginPasswordChanged = 2, MobileBound = 3 };

    explicit VLSecurityCenterSuccessVC(Type type, const QString &bindingMobile = {});

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void viewWillDisappear() override;
    void okButtonPressed();

    const Type type_;
    const QString bindingMobile_;
    Weak<ui::NavigationController> stack_;
};
