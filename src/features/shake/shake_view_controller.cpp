/*
 * Runs the shake game: it loads the number of chances, draws a prize after a shake or a tap, and
 * lets the result fall in as a card. Either trigger passes mayDraw and then startRequest, which
 * plays a sound before draw sends the request. gotShakeResult makes the card and keeps it in
 * resultView_, and that blocks further draws until hideShakeResult clears it. The card reports
 * back through the didClick methods, which open a product, claim a coupon or share a link.
 */
#include "features/shake/shake_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "core/support/data.h"
#include "features/shake/hand_panel.h"
#include "features/shake/shake_helper_view_controller.h"
#include "features/shake/shake_notice.h"
#include "kit/audio_player.h"
#include "kit/controls/color_button.h"
#include "kit/overlays/empty_view.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "shell/login_presenter.h"
#include "shell/share/share_center.h"

static Waiting shakeWaiting()
{
    return Waiting::progress("正在加载...");
}

VLShakeViewController::VLShakeViewController()
{
    setTitle("摇一摇");
    setHidesTabBarWhenViewWillAppear(*this);
    helperButton_->setImage("shake_helper");
    helperButton_->on(ui::Tapped, { this, &VLShakeViewController::helperClicked });
    navigationItem().setRight({ helperButton_ });
}

void VLShakeViewController::viewDidLoad()
{
    const bool isTall = UIFactory::screenHeight() > 480;
    const QRectF wholeScreen(0, -64, view().width(), isTall ? 568 : 480);
    // The background begins 64 above the view, and clipping cuts that part off.
    view().setClips(true);
    addGame(view().add(make<ui::ImageView>(wholeScreen, isTall ? "shake_main_bg_l" : "shake_main_bg")), isTall);

    // Later layers lie on top: the game, the grey mask, the loading cover and at last the panel
    // for a missing network. The cover starts out visible and hides the game until the first
    // reply.
    fillWith(view(), fallResultGrayMask_);
    fallResultGrayMask_->setBackground(colorWithHex(0, 0.5));
    fallResultGrayMask_->setHidden(true);
    fillWith(view(), loadingCover_);
    loadingCover_->setBackground(Palette::white);
    addNoNetworkPanel(wholeScreen);

    auto options = LoaderOptions::unseen({ this, &VLShakeViewController::configDidFail });
    options.waiting = shakeWaiting();
    loader_.setUp(options);
    drawing_.setUp({ .waiting = shakeWaiting(),
        .isHarmlessTwice = true, // It costs nothing but a chance.
        .refused = { this, [this](const VLModel &reply) { showFailure(reply, 2); } } });
    binding_.setUp({ .waiting = shakeWaiting(),
        .doubt = "礼券可能已经领取，请先查看“购物礼券”。",
        .refused = { this, [this](const VLModel &reply) { showFailure(reply, 1); } } });
    // Comes last, because the reply or failure needs the options and views set up above.
    loader_.load();
}

void VLShakeViewController::addGame(ui::View &background, bool isTall)
{
    background.setInteractive(true);
    auto &hand = background.add(make<HandPanel>(isTall));
    hand.on(ui::Tapped, { this, &VLShakeViewController::shakeClick });

    // Placed by the hand panel's frame: 118 + 210 + 40 = 368 on a tall screen, 333 on a short one.
    // Width and position are set anew once there is a message.
    background.add(leftTimesLabel_).setFrame({ 100, hand.frame().bottom() + 40, 120, 20 });
    leftTimesLabel_->setAlignment(Qt::AlignCenter);
    leftTimesLabel_->setBackground(colorWithHex(0, 0.5));
    leftTimesLabel_->setRadius(5);
    leftTimesLabel_->setHidden(true);
}

void VLShakeViewController::addNoNetworkPanel(QRectF frame)
{
    ui::View &panel = view().add(noNetworkPanel_);
    panel.setFrame(frame);
    panel.setBackground(Palette::line);
    panel.setHidden(true);

    const QPointF middle = panel.bounds().center();
    panel.add(make<ui::ImageView>(QRectF(0, 0, 50, 50), "shake_noNetwork_SadFlag")).setPosition(middle);
    addLabel(panel, { middle.x() - 75, middle.y() + 35, 150, 20 }, "加载失败了!", 12, Palette::black, Qt::AlignCenter);
    ui::Button &refresh = panel.add(buttonWithColor(Palette::orange, {}));
    refresh.setFrame({ middle.x() - 60, middle.y() + 65, 120, 35 });
    refresh.setTitle("刷新");
    refresh.setFont(ui::bold(15));
    refresh.on(ui::Tapped, { this, [this] { loader_.load(); } });
}

// The panel and the help button are never visible together. Back online the cover is left as it
// is, since after a refusal it has to stay and carry the retry view.
void VLShakeViewController::configNoNetworkCondition(bool isOffline)
{
    noNetworkPanel_->setHidden(!isOffline);
    helperButton_->setHidden(isOffline);
    if (isOffline)
        loadingCover_->setHidden(true);
}

void VLShakeViewController::requestShakeConfig()
{
    // Takes away the retry view that an earlier refusal may have left on the cover.
    VLEmptyView::closeFromView(*loadingCover_);
    shakeService_.getShakeConfig(loader_.expect(this, &VLShakeViewController::gotShakeConfig));
}

// Serves the first load and, through gotShakeResult, each draw that was answered, as both replies
// carry the message about the chances.
void VLShakeViewController::gotShakeConfig(const VLShakeModel &config)
{
    configNoNetworkCondition(false);
    loadingCover_->setHidden(true);
    showChances(config.message);
}

void VLShakeViewController::configDidFail(const VLModel &failure)
{
    // A refusal proves that the shop could be reached, so the offline panel is for the other
    // failures. That panel has a refresh button of its own, hence the early return.
    configNoNetworkCondition(!isRefusal(failure));
    if (!isRefusal(failure))
        return;
    constexpr double NoticeSeconds = 2;
    showFailure(failure, NoticeSeconds);
    // The reason is copied, because the failure is only a reference and may be gone when the delay
    // ends.
    const auto offerRetry = [this, reason = failure.getErrorMsg()] {
        VLEmptyView::showFromView(
            *loadingCover_, "search_emptyResult_flag", reason, { "刷新", { this, [this] { loader_.load(); } } });
    };
    after(NoticeSeconds, { this, offerRetry }); // Else the cover would stay blank.
}

// The given time applies to refusals; a failed request shows its notice for 2 seconds in any case.
void VLShakeViewController::showFailure(const VLModel &failure, double secondsOfRefusal)
{
    if (isRefusal(failure))
        showCustomNotifyInfoAlert(view(), failure.getErrorMsg(), secondsOfRefusal);
    else
        showCustomNotifyInfoAlert(view(), ShakeNetworkError, 2);
}

void VLShakeViewController::showChances(const QString &message)
{
    // In a view 320 wide, a text of 100 gives a label of 110 at x = 105. A text of 400 is capped
    // at 310, so that the label fills the width from x = 0.
    const double width = std::min(graphics::textSize(message, 12).width(), view().width() - 10) + 10;
    leftTimesLabel_->setFrame({ (view().width() - width) / 2, leftTimesLabel_->y(), width, leftTimesLabel_->height() });
    leftTimesLabel_->setText(message);
    leftTimesLabel_->setHidden(false);
}

void VLShakeViewController::didShake()
{
    if (mayDraw())
        startRequest(LogEvent::DrawByShaking);
}

void VLShakeViewController::shakeClick()
{
    // Taps have a lock of two seconds on top of mayDraw, which shaking does not have.
    if (!mayDraw() || misoperationTimer_.isActive())
        return;
    // The action is empty, as only the timer's running state matters.
    misoperationTimer_.once(2, { this, [] {} });
    startRequest(LogEvent::DrawByTap);
}

void VLShakeViewController::helperClicked()
{
    UserOperateLog::addUserOperate(LogPage::Shake, LogEvent::ShakeRules);
    push(make<VLShakeHelperViewController>());
}

bool VLShakeViewController::mayDraw() const
{
    // Together these cover a draw from start to end: soundTimer_ the pause before the request,
    // drawing_ the request itself, resultView_ the time the card is up, and binding_ the claim of
    // a coupon. Without the first, a second shake during the sound would start another round.
    return noNetworkPanel_->isHidden() && !soundTimer_.isActive() && !drawing_.isBusy() && !binding_.isBusy()
        && !resultView_;
}

void VLShakeViewController::startRequest(LogEvent trigger)
{
    UserOperateLog::addUserOperate(LogPage::Shake, trigger);
    AudioPlayer::sharedAudioPlayer().setAudio("shake_sound_male", "mp3");
    AudioPlayer::sharedAudioPlayer().play();
    // The request goes out 0.4 seconds after the sound has started, together with the vibration.
    soundTimer_.once(0.4, { this, &VLShakeViewController::draw });
}

void VLShakeViewController::draw()
{
    device::vibrate();
    drawing_.send({ this, &VLShakeViewController::gotShakeResult }, &VLShakeService::shakeRequest);
}

void VLShakeViewController::gotShakeResult(const VLShakeModel &result)
{
    // The chances are updated first, so they are right even if the draw has won nothing and the
    // method ends below.
    gotShakeConfig(result);
    if (!VLFunction::checkStringValid(result.prize_type))
        return;
    // Kinds other than a red envelope, unknown ones too, get the product card, which then shows
    // just the title.
    if (result.prize_type == "red_envelope")
        resultView_ = make<ShakeResultRedPacketsView>(result, this);
    else
        resultView_ = make<ShakeResultProductView>(result, this);
    playFallAnimation();
}

void VLShakeViewController::playFallAnimation()
{
    // The card rests with its centre 35 above the middle of the view.
    const QPointF rest = view().bounds().center() - QPointF(0, 35);
    fallResultGrayMask_->setHidden(false);
    view().add(resultView_).setPosition(rest);
    // It falls from -200, springs back by 20 and settles. Its position is already the resting
    // place, so it stays there when the animation ends.
    ui::play(*resultView_, "fall",
        { .property = ui::Property::Y,
            .values = { -200, rest.y(), rest.y() - 20, rest.y() },
            .seconds = 1,
            .curve = ui::Curve::EaseOut });
}

void VLShakeViewController::hideShakeResult()
{
    fallResultGrayMask_->setHidden(true);
    // The member is emptied before the card is removed, and the local reference keeps the card
    // alive until then. A second call finds nothing and does no harm.
    if (const auto card = std::exchange(resultView_, nullptr))
        card->removeFromSuperview();
}

// Takes away only the mask. The card goes later, in the method that handles its product or coupon.
void VLShakeViewController::didClickProductImage()
{
    fallResultGrayMask_->setHidden(true);
}

void VLShakeViewController::didClickProduct(const QString &productId)
{
    // The card goes first, so that the game is ready for another draw when the customer comes
    // back.
    hideShakeResult();
    VLUIUtils::actionForLinkURL("product://pid=" + productId, {}, LogPage::Shake);
}

void VLShakeViewController::didClickCoupon(const QString &applyId, const QString &captcha)
{
    if (!VLUIUtils::isLogin())
        return VLUIUtils::showloginViewControllerSuccess({}); // The card stays, for another tap.
    // The captcha identifies the prize for the Sending, so the claims of two prizes are told
    // apart.
    binding_.send(Things("prize", { captcha }), { this, &VLShakeViewController::gotBindGiftResult },
        &VLShakeService::bindGift, applyId, captcha);
}

void VLShakeViewController::gotBindGiftResult(const VLShakeModel &reply)
{
    showCustomNotifyInfoAlert(view(), reply.errorMsg, 1);
    // The card stays up during this second, and since resultView_ is still set, mayDraw turns down
    // any shake meanwhile.
    after(1, { this, &VLShakeViewController::switchToCouponList });
}

void VLShakeViewController::switchToCouponList()
{
    // Done before the test, so the card goes even if the coupon list is not opened.
    hideShakeResult();
    if (isOnStack()) // Else the customer is just leaving.
        VLUIUtils::actionForLinkURL("coupon://", {}, LogPage::Shake);
}

void VLShakeViewController::didClickShare(Audience audience, const QString &title, const QString &link)
{
    // Without a usable link there is nothing to share, and the tap has no effect.
    if (!VLFunction::checkStringValid(link))
        return;
    VLShareCenter::sharedCenter().shareType(
        audience == Audience::Friend ? ShareType::WeChatChat : ShareType::WeChatMoments,
        { .content = title, .url = link, .thumbnail = "icon_share_redPackge" }, this);
}
