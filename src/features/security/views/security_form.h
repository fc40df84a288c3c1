#pragma once

#include "features/security/views/rim_field.h"
#include "services/account/user_service.h"
#include "shell/loading/sending.h"
#include "ui/controls/button.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

// The body of each screen that asks for a code or a password: blocks below each other that stay clear of the keyboard,
// and "确定" for the bar.
class SecurityForm : public ui::ScrollView, public ui::ScrollDelegate {
public:
    SecurityForm(QColor okColor, Action<> okPressed); // Editing has ended when that is called.

    void fill(ui::ViewController &screen, const QList<Ref<ui::View>> &blocks); // In its viewDidLoad().
    void restack(); // After a block has changed its height, or whether it is hidden.
    void showOkButton();

    void refuse(RimField &field, const QString &reason); // Marks the field until one is edited.

    // Meanwhile the screen is covered and "确定" rests. `done` also hears a refusal. `doubt` is that of SendingOptions;
    // without one, sending it twice does no harm.
    template <class... Parameters, class... Arguments>
    void send(const QString &doubt, const Action<const VLModel &> &done, void (VLUserService::*request)(Parameters...),
        const Arguments &...arguments)
    {
        if (sending_.isBusy())
            return;
        prepareSending(doubt, done);
        sending_.send(done, request, arguments...);
    }
    static bool didSucceed(const VLModel &reply); // If not, the customer is told why.

private:
    void prepareSending(const QString &doubt, const Action<const VLModel &> &done);
    void fieldDidBeginEditing();
    void keyboardWillMove(const Value &keyboard);
    void showEnd();
    void willBeginDragging(ui::ScrollView &) override { endEditing(); }

    const Ref<ui::Button> okButton_;
    Weak<ui::ViewController> screen_;
    QList<Ref<ui::View>> blocks_;
    QList<Ref<RimField>> fields_;
    Sending sending_ { this };
};
