#pragma once

#include "base/object.h"
#include "ui/screens/view_controller.h"

// A base of each screen that shows nothing of a customer's own, or that empties itself when the customer goes.
// Any other screen goes with its customer.
struct ForAnybody {};

// Whose things the client shows. A lapsed login leaves them their customer's, and a guest takes them along into a first
// login. At a logout, and when somebody else logs in, the client changes hands: AppNotice::customerHasGone is posted,
// and the former customer's own screens go from all tabs and panels, with what they present, and with all questions and
// news in the window.
//
// A customer whose lapsed login is noticed when none of these screens is open counts as away. What is begun from then
// on is a guest's, and stays with whoever logs in.
class CurrentCustomer : public Object {
public:
    static CurrentCustomer &shared();
    CurrentCustomer(); // Before anybody else observes customerDidChange.

    void remember(); // The session may have been filled without a notice.
    void forget() { id_.clear(); } // The shop hasn't known this one since the launch: all that is open is a guest's.

    const QString &id() const { return id_; } // Empty for a guest. A lapsed customer's until somebody logs in.
    // Whose login has lapsed may still be here, also after forget() or a restart. Nobody stays after a logout.
    bool mayBe(const QString &customer) const
    {
        return id_.isEmpty() ? lastId_.isNull() || lastId_ == customer : id_ == customer;
    }

    // After a login without an answer, the server may serve somebody whom the client doesn't know. He must not get what
    // the former customer has begun, so that one has gone unless the server says that nobody is logged in.
    void doubt() { isInDoubt_ = true; }
    bool isInDoubt() const { return isInDoubt_; }
    void endDoubt(std::optional<bool> isAnybodyLoggedIn); // What the server says, if it does.

    // For what isn't a screen: it notes the turn in which it begins, and asks at customerHasGone whether that was the
    // former customer's.
    int turn() const { return turn_; }
    bool hasGoneSince(int turn) const { return turn < turn_; }

private:
    void loginDidLapse();
    void changeHands(); // Nothing, if the session is still the same customer's.

    QString id_;
    QString lastId_; // On disk as well. "0" after a logout, null before the first login.
    bool isAway_ = false;
    bool isInDoubt_ = false;
    int turn_ = 0; // The next one begins when a customer goes, or is away.
};
