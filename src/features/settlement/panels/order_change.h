#pragma once

#include "shell/loading/loader.h"
#include "shell/loading/sending.h"
#include "ui/screens/view_controller.h"

// A panel's member that changes the pending order on the server, one request at a time. A refusal is shown, and the
// panel stays as the customer has set it. The settlement hears `updata` whenever its order flow may have changed.
class OrderChange {
public:
    static void closePanel();
    static void hearRefusal(
        const VLModel &reply); // The login is left to the settlement, since the panel would cover it.

    struct Course {
        Waiting waiting = Waiting::mask("保存中...");
        Action<> accepted = Action<>::unowned(closePanel);
    };

    OrderChange(ui::ViewController *panel, Action<> updata);

    bool isBusy() const { return sending_.isBusy(); }

    // An operation of a service, and its arguments. Nothing while it is busy.
    template <class... Request>
    void send(const Course &course, const Request &...request)
    {
        if (isBusy())
            return;
        const auto didEnd = [updata = updata_, accepted = course.accepted] {
            updata();
            accepted();
        };
        setUp(course.waiting);
        sending_.send({ &panel_, didEnd }, request...);
    }

    LoaderOptions loadingOfChoices() const; // For what the panel lists.
    Action<const VLModel &> refused() const; // For what else it sends.

private:
    void setUp(const Waiting &waiting);

    ui::ViewController &panel_;
    const Action<> updata_;
    Sending sending_;
};
