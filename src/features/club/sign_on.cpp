#include "features/club/sign_on.h"

#include "base/notices.h"
#include "core/request/outcome.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "shell/app_notices.h"
#include "shell/login_presenter.h"
#include "shell/shop_banner.h"

SignOn::SignOn(Listeners listeners)
    : listeners_(std::move(listeners))
{
    observe(AppNotice::customerDidChange, { this, &SignOn::forgetCustomer });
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
    if (const auto done = sending_.begin(host, waiting, this, &SignOn::signOnDidLoad)) {
        awaitsReward_ = !isSignedOn();
        stateService_.cancelService();
        signOnService_.signon(done);
    }
}

void SignOn::signOnDidLoad(const VLYBSignonStatus &reply)
{
    if (isOutcomeUnknown(reply)) {
        const auto quietly = [this](const VLYBSignonStatus &state) {
            if (!state.hasError)
                stateDidLoad(state);
        };
        stateService_.getSignonState({ this, quietly });
    }
    stateDidLoad(reply);
}

void SignOn::stateDidLoad(const VLYBSignonStatus &reply)
{
    if (reply.hasError)
        return listeners_.didFail(reply);
    latestState_ = reply;
    if (reply.isSignedOn() && std::exchange(awaitsReward_, false) && listeners_.didEarn)
        listeners_.didEarn(reply.last_yb_count);
    else
        listeners_.didChange();
}

void SignOn::forgetCustomer()
{
    stateService_.cancelService();
    sending_.cancel();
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
