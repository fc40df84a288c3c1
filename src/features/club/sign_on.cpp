/*
 * Keeps the latest sign-on state and runs the requests that read it and that sign on. Both replies
 * end in stateDidLoad, which stores the state and tells the listeners. A sign-on goes first: it
 * cancels a read that is pending and holds off new ones until it is done.
 */
#include "features/club/sign_on.h"

#include "base/notices.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "shell/app_notices.h"
#include "shell/login_presenter.h"
#include "shell/shop_banner.h"

SignOn::SignOn(Listeners listeners)
    : listeners_(std::move(listeners))
{
    observe(AppNotice::customerHasGone, { this, &SignOn::forgetCustomer });
}

void SignOn::announceFailure(const VLModel &failure)
{
    if (failure.errorCode == ErrorCode::NoNetwork)
        UIFactory::showErrorMsg(failure.getErrorMsg());
    else
        showShopBanner(failure.getErrorMsg());
}

void SignOn::getState()
{
    if (sending_.isBusy())
        return; // That reply brings the state, and this one might be older.
    stateService_.cancelService();
    stateService_.getSignonState({ this, &SignOn::stateDidLoad });
}

void SignOn::getStateIfLoggedIn()
{
    if (VLUIUtils::isLogin())
        getState();
}

void SignOn::signOn(ui::View &host, const Waiting &waiting)
{
    if (sending_.isBusy())
        return;
    sending_.setUp(host,
        { .waiting = waiting,
            .isHarmlessTwice = true, // The shop counts once a day.
            .refused = listeners_.didFail,
            .reload = { this, &SignOn::getState } });
    // Must be set before sending. An unknown state counts as not signed on, so the reward shows
    // then too; a customer already known to be signed on gets didChange.
    awaitsReward_ = !isSignedOn();
    // A read sent earlier could land after the sign-on's reply and undo it.
    stateService_.cancelService();
    sending_.send({ this, &SignOn::stateDidLoad }, &VLYuanbaoService::signon);
}

void SignOn::stateDidLoad(const VLYBSignonStatus &reply)
{
    // A failure leaves the last known state in place.
    if (reply.hasError)
        return listeners_.didFail(reply);
    latestState_ = reply;
    // The exchange clears the flag, so one sign-on is announced once.
    if (reply.isSignedOn() && std::exchange(awaitsReward_, false) && listeners_.didEarn)
        listeners_.didEarn(reply.last_yb_count);
    else
        listeners_.didChange();
}

void SignOn::forgetCustomer()
{
    // Otherwise a pending read could bring back the state of the customer who has left.
    stateService_.cancelService();
    latestState_.reset();
    awaitsReward_ = false;
    listeners_.didChange();
}

graphics::StyledText SignOn::signOnText(double fontSize) const
{
    graphics::StyledText text(isSignedOn() ? "明日签到" : "今日签到", fontSize, Palette::ink);
    if (latestState_)
        text.append(" +" + latestState_->next_yb_count, fontSize, Palette::orange);
    return text;
}

graphics::StyledText SignOn::yuanbaoText(double fontSize) const
{
    graphics::StyledText text("我的元宝", fontSize, Palette::ink);
    if (latestState_)
        text.append(QString("(%1)").arg(integerOf(latestState_->yb_total)), fontSize, Palette::orange);
    return text;
}
