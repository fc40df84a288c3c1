/*
 * Keeps one timer going that asks for recommended products and lays the first of each reply over
 * the window as a card. start() sets a single first wait, whose end turns the timer into a
 * repeating one; a reply with products lengthens the beat, and the choice made on the card comes
 * back to didChoose(). isShow_ holds requests back without touching the timer, while stop() ends
 * it.
 */
#include "features/home/recommendations/product_recommend_task.h"

#include "base/text.h"
#include "base/user_defaults.h"
#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "core/session/message_center.h"
#include "kit/dialogs/dialog.h"
#include "kit/overlays/toast.h"
#include "services/account/wishlist_service.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "shell/login_presenter.h"
#include "ui/views/window.h"

static constexpr double FirstSeconds = 10;
static constexpr double PauseSeconds = 30;
static constexpr double ShownSeconds = 8;

ProductRecommendTask &ProductRecommendTask::sharedInstance()
{
    return singleInstance<ProductRecommendTask>();
}

void ProductRecommendTask::start()
{
    // A missing setting counts as on: only a stored 0 keeps the timer from starting.
    if (const Value isOn = UserDefaults::value(VLMessageCenter::RecommendationKey); isOn && isOn.integer() == 0)
        return;
    const auto firstTick = [this] {
        tickEvery(PauseSeconds);
        requestProductRecommend();
    };
    // 10 seconds the first time, 30 once a tick or stop() has set hasRun_.
    timer_.once(hasRun_ ? PauseSeconds : FirstSeconds, { this, firstTick });
    setIsShow(true);
}

void ProductRecommendTask::stop()
{
    timer_.stop();
    hasRun_ = true;
    VLProductRecommendView::closeView();
    adsService_.cancelService();
}

void ProductRecommendTask::setIsShow(bool isShow)
{
    isShow_ = isShow;
    if (isShow)
        return;
    VLProductRecommendView::closeView();
    adsService_.cancelService();
}

int ProductRecommendTask::getCurrentDate()
{
    return dateText(Clock::date(), "yyyyMMdd").toInt();
}

void ProductRecommendTask::tickEvery(double seconds)
{
    timer_.every(seconds, { this, &ProductRecommendTask::requestProductRecommend });
}

void ProductRecommendTask::requestProductRecommend()
{
    // Set even if no request follows, so a skipped tick also ends the claim to the short first
    // wait.
    hasRun_ = true;
    const bool hasSeenIntro = Utilities::compareVersionStr(UserDefaults::value(IntroducedVersionKey).text()) >= 0;
    if (isShow_ && hasSeenIntro && overlaysOn<Dialog>(ui::window()).isEmpty())
        adsService_.requestForAdsForHomeBanner({ this, &ProductRecommendTask::recommendDidLoad });
}

void ProductRecommendTask::recommendDidLoad(const VLADList &reply)
{
    if (reply.hasError || reply.products.isEmpty())
        return;
    // The card takes 8 of the new 38 seconds, which leaves 30 without one before the next request.
    // A failed or empty reply leaves the beat as it was.
    tickEvery(ShownSeconds + PauseSeconds);
    // Held here because didChoose() and addCollect() need it after the reply has been dealt with.
    product_ = reply.products.first();
    VLProductRecommendView::showProductRecommend(*product_, ShownSeconds, { this, &ProductRecommendTask::didChoose });
}

void ProductRecommendTask::didChoose(VLProductRecommendView::Choice choice)
{
    using enum VLProductRecommendView::Choice;
    switch (choice) {
    case Open:
        return VLUIUtils::actionForLinkURL("product://pid=" + product_->vl_id, {}, LogPage::RecommendationPopUp,
            { .extraInfo = product_->extraInfo() });
    case Close:
        // A whole new wait: stop() ends the 38-second beat, then start() reads the setting again
        // and waits 30 seconds.
        stop();
        start();
        return UserOperateLog::addUserOperate(LogPage::RecommendationPopUp, LogEvent::ClosePopUp);
    case Wish:
        VLUIUtils::whenLoggedIn({ this, &ProductRecommendTask::addCollect });
        return UserOperateLog::addUserOperate(LogPage::RecommendationPopUp, LogEvent::WishInPopUp);
    }
}

void ProductRecommendTask::addCollect()
{
    const auto didWish = [](const VLModel &) {
        VLToast::showToast("收藏成功");
        VLProductRecommendView::changeColllectState();
    };
    wishing_.setUp(ui::window(), { .waiting = Waiting::none(), .isHarmlessTwice = true });
    wishing_.send(Action<const VLModel &>::unowned(didWish), &VLWishlistService::addWishlist, product_->vl_id);
}
