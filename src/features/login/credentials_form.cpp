/*
 * Runs the fields, captcha and button that the login and registration forms share. It decides how
 * the Return key travels and how fields are marked, and reports text changes, submission and
 * leaving the name through the Events it was given. Whether the button is enabled is up to the
 * screen.
 */
#include "features/login/credentials_form.h"

#include "features/login/session.h"
#include "kit/palette.h"

using ReturnKey = ui::TextField::ReturnKey;

CredentialsForm::CredentialsForm(const QString &namePlaceholder, const QString &passwordPlaceholder, Events events)
    : usernameField(make<FormField>(QRectF(15, 15, 290, FormField::Height), namePlaceholder))
    , passwordField(make<FormField>(QRectF(15, 60, 290, FormField::Height), passwordPlaceholder))
    , events_(std::move(events))
{
    setBackground(Palette::white);
    setAlwaysBounces(Qt::Vertical);
    setDelegate(this);

    for (const auto &field : { usernameField, passwordField, captchaField })
        add(field).setDelegate(this);
    usernameField->setReturnKey(ReturnKey::Next);
    passwordField->setSecure(true);
    captchaField->setReturnKey(ReturnKey::Join);
    add(captchaView);
    add(button).on(ui::Tapped, { this, [this] { events_.submit(); } });
    setShowsCaptcha(false);
}

// Neither empties the captcha field nor moves the button; the screen does both. Only the
// password's Return key changes, as that field is the last one when no captcha shows.
void CredentialsForm::setShowsCaptcha(bool shows)
{
    captchaField->setHidden(!shows);
    captchaView->setHidden(!shows);
    passwordField->setReturnKey(shows ? ReturnKey::Next : ReturnKey::Join);
}

Waiting CredentialsForm::waiting()
{
    // The view handed in is ignored, because the whole form waits. The action returned undoes the
    // waiting.
    return { [this](ui::View &) {
        setWaiting(true);
        return Action<>(this, [this] { setWaiting(false); });
    } };
}

void CredentialsForm::setWaiting(bool waiting)
{
    button->setWaiting(waiting);
    setInteractive(!waiting);
}

void CredentialsForm::refuse(FormField &field, const QString &reason)
{
    // The mark lasts until a field begins or ends editing, so end the editing before refusing, or
    // the colour goes at once.
    field.setMark(FormField::Mark::Faulty);
    showLoginToast(reason);
}

void CredentialsForm::mark(const ui::TextField *edited)
{
    // Also wipes Faulty marks. A null pointer matches no field and so clears all three.
    for (const auto &field : { usernameField, passwordField, captchaField })
        field->setMark(field.get() == edited ? FormField::Mark::Edited : FormField::Mark::None);
}

void CredentialsForm::didEndEditing(ui::TextField &field)
{
    mark(nullptr);
    if (&field == usernameField.get())
        events_.didLeaveName();
}

void CredentialsForm::didPressReturn(ui::TextField &field)
{
    if (&field == usernameField.get())
        passwordField->focus();
    else if (&field == passwordField.get() && showsCaptcha())
        captchaField->focus();
    else if (button->isEnabled())
        events_.submit();
    else
        usernameField->focus();
}
