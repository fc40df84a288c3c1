#pragma once

#include "base/notices.h"
#include "shell/app_notices.h"
#include "shell/loading/sending.h"
#include "shell/login_presenter.h"

#include <QMap>

// What a customer has written and sent without an answer. It may not have arrived, so it is there again when the same
// customer next opens the same form: once, and not after a restart.
template <class Draft>
class UnansweredDrafts : public Object {
public:
    UnansweredDrafts()
    {
        observe(AppNotice::customerHasGone, { this, [this] { drafts_.clear(); } });
    }

    static Draft take(const QString &form) { return VLUIUtils::isLogin() ? all().take(form) : Draft(); }
    static void keep(const QString &form, const Draft &draft) { all()[form] = draft; }
    static void drop(const QString &form) { all().remove(form); } // The shop has it.

    // A Sending with these options minds the draft, whether or not the form is still open. They must have a `refused`.
    static SendingOptions keeping(const QString &form, const Draft &draft, SendingOptions options)
    {
        const auto refused = [form, then = options.refused](const VLModel &reply) {
            drop(form);
            then(reply);
        };
        const auto lost = [form, draft, then = options.reload] {
            keep(form, draft);
            then();
        };
        options.refused = Action<const VLModel &>::unowned(refused);
        options.reload = Action<>::unowned(lost);
        return options;
    }

private:
    static QMap<QString, Draft> &all() { return singleInstance<UnansweredDrafts>().drafts_; }

    QMap<QString, Draft> drafts_; // By form.
};
