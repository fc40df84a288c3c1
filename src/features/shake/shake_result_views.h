#pragma once

#include "services/content/shake_service.h"
#include "ui/views/view.h"

struct ShakeResultViewDelegate {
    enum class Audience { Friend, Moments };

    virtual ~ShakeResultViewDelegate() = default;
    virtual void didClickClose() {}
    virtual void didClickProductImage() {}
    virtual void didClickConfirm() {}
    virtual void didClickProduct(const QString & /*productId*/) {}
    virtual void didClickCoupon(const QString & /*applyId*/, const QString & /*captcha*/) {}
    virtual void didClickShare(Audience, const QString & /*title*/, const QString & /*link*/) {}
};

// The cards that show a prize. Each prize gets a new one, so that nothing of the one before can stay.

// A product or a coupon. Of a prize of an unknown kind it shows only the title.
class ShakeResultProductView : public ui::View {
public:
    ShakeResultProductView(const VLShakeModel &prize, Weak<ShakeResultViewDelegate> delegate);

    // Each tells the delegate of itself, and then does what the card's button does.
    void productImageViewClicked();
    void confirmButtonClicked();

private:
    void receiveGiftClick();

    const VLShakeModel prize_;
    const Weak<ShakeResultViewDelegate> delegate_;
};

class ShakeResultRedPacketsView : public ui::View {
public:
    ShakeResultRedPacketsView(const VLShakeModel &prize, Weak<ShakeResultViewDelegate> delegate);

private:
    void addShareButton(QRectF frame, const char *image, const QString &title, double fontSize, Action<> share);
};
