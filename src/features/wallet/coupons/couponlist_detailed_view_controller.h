#pragma once

#include "services/wallet/yuanbao_records.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/label.h"

// All that is known of one coupon or gift card, and the way to where a coupon can be spent. It asks the server nothing.
class CouponlistDetailedViewController : public ui::ViewController {
public:
    enum class Issuer { Velora = 0, Merchant = 1 }; // Decides the words on the button, not where it leads.

    CouponlistDetailedViewController(const VLYBCouponItem &coupon, Issuer issuer);
    explicit CouponlistDetailedViewController(const VLYBCardGift &card);

private:
    CouponlistDetailedViewController();
    void viewDidLoad() override;

    void addRow(const QString &name, const ui::StyledText &value, QColor color);
    void addActivationReminder();
    void spend(const VLYBCouponItem &coupon);

    const Ref<ui::ScrollView> page_ = make<ui::ScrollView>();
};
