/*
 * Compares the customer's number at each notice with the last one seen, and clears the screen if
 * they differ.
 */
#include "shell/loading/customer_watch.h"

#include "base/notices.h"
#include "core/session/user_info.h"
#include "shell/app_notices.h"
#include "shell/loading/loader.h"
#include "shell/login_presenter.h"

void CustomerWatch::start(ui::ViewController &screen, Action<> forget)
{
    customer_ = VLUserInfo::sharedUserInfo().custId;
    const auto compare = [this, forget] {
        const QString present = VLUserInfo::sharedUserInfo().custId;
        if (std::exchange(customer_, present) == present)
            return;
        // Set before forget(), which may already take it, as beginAnew below does.
        hasChanged_ = true;
        forget();
    };
    observe(AppNotice::customerDidChange, { &screen, compare });
}

void CustomerWatch::start(ui::ViewController &screen, Loader &loader, Action<> forget)
{
    const auto beginAnew = [this, &screen, &loader, forget] {
        // Asked first, since dropContent() cancels the request that isLoading() tells of.
        const bool isWaitedFor = loader.isLoading() || screen.view().isInWindow();
        loader.dropContent();
        forget();
        // takeChange() comes last, so the change stays for viewWillAppear() unless it is loaded
        // now.
        if (isWaitedFor && VLUIUtils::isLogin() && takeChange())
            loader.load();
    };
    start(screen, { &screen, beginAnew });
}
