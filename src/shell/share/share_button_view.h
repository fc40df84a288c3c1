#pragma once

#include "core/logs/log_names.h"
#include "shell/share/share_center.h"

// The panel from which the customer picks where to share.
class ShareButtonView : public ui::View {
public:
    // `channel` holds the digits of the services to offer; none, or "0", offers all.
    ShareButtonView(SharedItem item, const QString &channel, LogPage logPage, Weak<ui::ViewController> delegatecenter);

private:
    void share(ShareType type, LogEvent event);

    const SharedItem item_;
    const LogPage logPage_;
    const Weak<ui::ViewController> delegatecenter_;
};
