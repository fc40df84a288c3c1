#pragma once

#include "graphics/text.h"
#include "services/wallet/yuanbao_service.h"
#include "shell/loading/sending.h"

// The daily sign-on as one screen knows it: the last state that the server has told, and the two requests.
class SignOn : public Object {
public:
    struct Listeners {
        Action<> didChange = {};
        Action<const VLModel &> didFail = {};
        Action<const QString & /*yuanbao*/> didEarn = {}; // In place of didChange, when our own sign-on shows.
    };

    explicit SignOn(Listeners listeners);

    static void announceFailure(const VLModel &failure); // A toast without a network, else the shop's banner.

    void getState();
    void getStateIfLoggedIn();
    void signOn(ui::View &host, const Waiting &waiting = Waiting::none()); // Nothing while one is under way.

    const std::optional<VLYBSignonStatus> &latestState() const { return latestState_; }
    bool isSignedOn() const { return latestState_ && latestState_->isSignedOn(); }
    bool isStateUnderWay() const { return stateService_.isBusy(); }

    graphics::StyledText signOnText(double fontSize) const; // "今日签到 +5"
    graphics::StyledText yuanbaoText(double fontSize) const; // "我的元宝(128)"

private:
    void stateDidLoad(const VLYBSignonStatus &reply);
    void forgetCustomer();

    const Listeners listeners_;
    std::optional<VLYBSignonStatus> latestState_;
    bool awaitsReward_ = false;
    VLYuanbaoService stateService_;
    Sending sending_ { this };
};
