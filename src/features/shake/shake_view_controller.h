#pragma once

#include "base/clock.h"
#include "core/logs/log_names.h"
#include "features/shake/shake_result_views.h"
#include "shell/loading/loader.h"
#include "shell/loading/sending.h"
#include "ui/controls/button.h"
#include "ui/screens/view_controller.h"
#include "ui/views/label.h"

// Shake to win: a shake, or a tap on the hand, has the shop draw a prize, which falls in as a card.
class VLShakeViewController : public ui::ViewController, public ShakeResultViewDelegate {
public:
    VLShakeViewController();

private:
    void viewDidLoad() override;
    void viewWillDisappear() override { soundTimer_.stop(); } // No chance is spent on a prize that nobody sees.
    void addGame(ui::View &background, bool isTall);
    void addNoNetworkPanel(QRectF frame);
    void configNoNetworkCondition(bool isOffline);

    void requestShakeConfig();
    void gotShakeConfig(const VLShakeModel &config);
    void configDidFail(const VLModel &failure);
    void showFailure(const VLModel &failure, double secondsOfRefusal);
    void showChances(const QString &message);

    void didShake() override;
    void shakeClick();
    void helperClicked();
    bool mayDraw() const;
    void startRequest(LogEvent trigger);
    void draw();
    void gotShakeResult(const VLShakeModel &result);
    void playFallAnimation();
    void hideShakeResult();

    void didClickClose() override { hideShakeResult(); }
    void didClickProductImage() override;
    void didClickProduct(const QString &productId) override;
    void didClickCoupon(const QString &applyId, const QString &captcha) override;
    void didClickShare(Audience audience, const QString &title, const QString &link) override;
    void gotBindGiftResult(const VLShakeModel &reply);
    void switchToCouponList();

    VLShakeService shakeService_;
    Loader loader_ { this, &VLShakeViewController::requestShakeConfig };
    Timer soundTimer_; // From a trigger to its request.
    Sending drawing_ { this };
    Sending binding_ { this };
    Timer misoperationTimer_; // Taps on the hand don't count while it runs.

    const Ref<ui::Button> helperButton_ = make<ui::Button>(QRectF(0, 0, 20, 20));
    const Ref<ui::Label> leftTimesLabel_ = make<ui::Label>(QRectF(), "", ui::bold(11), Qt::white);
    const Ref<ui::View> fallResultGrayMask_ = make<ui::View>();
    const Ref<ui::View> loadingCover_ = make<ui::View>();
    const Ref<ui::View> noNetworkPanel_ = make<ui::View>();
    Ref<ui::View> resultView_;
};
