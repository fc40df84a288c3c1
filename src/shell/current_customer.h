#pragma once

#include "base/object.h"
#include "ui/screens/view_controller.h"

// A base of each screen that shows nothing of a customer's own, or that empties itself when the customer goes.
// Any other screen goes with its customer.
struct ForAnybody {};

// Whose things the client shows. A lapsed login leaves them their customer's, and a guest takes them along into a first
// login. At a logout, and when somebody else logs in, the client changes hands: AppNotice::customerHasGone is posted,
// and the screens that are the former customer's own are dropped from all tabs and panels.
class CurrentCustomer : public Object {
public:
    static CurrentCustomer &shared();
    CurrentCustomer(); // Before anybody else observes customerDidChange.

    void remember(); // The session may have been filled without a notice.

    // A presented screen can't be dropped from under the login that lies over it, so it goes after that, and is blank
    // until then.
    void dismissFormerScreens();

private:
    void sessionDidChange();
    void changeHands();
    void dropFormerScreens();

    QString id_; // Empty for a guest.
    QList<Weak<ui::ViewController>> formerScreens_;
};
