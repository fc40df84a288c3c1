#pragma once

#include "core/session/user_info.h"
#include "shell/loading/sending.h"

#include <QMap>

// What a customer has written and sent without an answer. It may not have arrived, so it is there again when the same
// customer next opens the same form: once, and not after a restart.
template <class Draft>
class UnansweredDrafts : public Object {
public:
    static Draft take(const QString &form)
    {
        return VLUserInfo::sharedUserInfo().isUserLogin() ? all().take(ownFormOf(form)) : Draft();
    }
    static void keep(const QString &form, const Draft &draft) { all()[ownFormOf(form)] = draft; }
    static void drop(const QString &form) { all().remove(ownFormOf(form)); } // The shop has it.

    // A Sending with these options keeps the draft if the answer is lost, whether or not the form is still open.
    static SendingOptions keeping(const QString &form, const Draft &draft, SendingOptions options)
    {
        const auto lost = [form, draft, then = options.reload] {
            keep(form, draft);
            then();
        };
        options.reload = Action<>::unowned(lost);
        return options;
    }

private:
    static QString ownFormOf(const QString &form) { return VLUserInfo::sharedUserInfo().custId + ' ' + form; }
    static QMap<QString, Draft> &all() { return singleInstance<UnansweredDrafts>().drafts_; }

    QMap<QString, Draft> drafts_; // By customer and form.
};
