#include "features/security/views/password_panel.h"

#include "features/login/contacts.h"
#include "kit/view_parts.h"

QString getPasswordStrengthText(const QString &password)
{
    bool hasDigit = false, hasLetter = false, hasOther = false;
    for (const QChar character : password) {
        if (character.unicode() > 0x7f)
            return {};
        (character.isDigit() ? hasDigit : character.isLetter() ? hasLetter : hasOther) = true;
    }
    return QStringList { "", "弱", "中", "强" }[hasDigit + hasLetter + hasOther];
}

static QColor colorOfStrength(const QString &word)
{
    static const QHash<QString, QColor> colors { { "太短", { 172, 0, 51 } }, { "弱", { 180, 240, 160 } },
        { "中", { 120, 200, 100 } } };
    return colors.value(word, { 0, 170, 10 });
}

PasswordPanel::PasswordPanel(const QString &caption, const QString &spaceRefusal, Action<> didResize)
    : View({ 0, 0, 320, 64 })
    , field_(make<RimField>(QPointF(85, 15), 220, "请输入6~20个字符", TypingRules { spaceRefusal, LongestPassword }))
    , didResize_(std::move(didResize))
{
    setBackground(Palette::white);
    addLabel(*this, { 15, 15, 70, RimField::Height }, caption, 12, Palette::dark);
    add(field_).setSecure(true);
    field_->onChange({ this, &PasswordPanel::textFieldChange });
    add(strengthRow_).setHidden(true);
    addLabel(*strengthRow_, { 15, 0, 70, 13 }, "密码强度：", 12, Palette::dark);
    strengthLbl_ = &addLabel(*strengthRow_, { 85, 0, 55, 13 }, {}, 10, Palette::white, Qt::AlignCenter);
    UIFactory::addLine(*this, UIFactory::AtBottom).setResizing(ui::FlexibleTop);
}

void PasswordPanel::textFieldChange()
{
    const QString password = field_->text();
    const QString word = password.size() < ShortestPassword ? "太短" : getPasswordStrengthText(password);
    strengthLbl_->setText(word);
    strengthLbl_->setBackground(colorOfStrength(word));
    strengthRow_->setHidden(password.isEmpty());
    setHeight(password.isEmpty() ? 64 : 96);
    didResize_();
}
