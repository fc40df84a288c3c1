#pragma once

#include "kit/waiting/asking.h"
#include "shell/loading/loader.h"

// A panel's member that changes the pending order on the server, one request at a time. A refusal is shown, and the
// panel stays as the customer has set it. The settlement hears `updata` whenever its order flow may have changed.
class OrderChange {
public:
    static Waiting saving() { return Waiting::mask("保存中..."); }
    static Action<> closingPanel();

    explicit OrderChange(Action<> updata)
        : updata_(std::move(updata))
    {
    }

    bool isBusy() const { return sending_.isBusy(); }

    // The callback for the request. Not while it is busy.
    template <class Reply = VLModel>
    Action<const Reply &> begin(ui::View &host, const Waiting &waiting, Action<> accepted = closingPanel())
    {
        const auto didEnd = [updata = updata_, accepted](const Reply &reply) { hear(reply, updata, accepted); };
        return sending_.begin(host, waiting, Action<const Reply &>::unowned(didEnd));
    }

    // For the choices that the panel lists. The login is left to the settlement, since the panel would cover it.
    LoaderOptions loadingOfChoices() const;

private:
    static void hear(const VLModel &reply, const Action<> &updata, const Action<> &accepted);

    const Action<> updata_;
    Asking sending_;
};
