#pragma once

#include "features/security/views/rim_field.h"
#include "ui/views/label.h"

// "弱", "中" or "强", by how many of digits, letters and other signs it has. Empty if it isn't ASCII.
QString getPasswordStrengthText(const QString &password);

// The field for a new password. It grows by a row that says how strong that is.
class PasswordPanel : public ui::View {
public:
    PasswordPanel(const QString &caption, const QString &spaceRefusal, Action<> didResize);

    RimField &field() const { return *field_; }

private:
    void textFieldChange();

    const Ref<RimField> field_;
    const Ref<ui::View> strengthRow_ = make<ui::View>(QRectF(0, 71, 320, 13));
    const Action<> didResize_;
    Ref<ui::Label> strengthLbl_;
};
