#pragma once

#include "ui/controls/button.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

struct VLMyveloraInfo;

// The head of the account tab: the customer, or the ways to log in, before a sky; below that the ways to the orders.
class AccountHeader : public ui::View {
public:
    static constexpr double SkyHeight = 190;

    struct Actions {
        Action<> settings, messages;
        Action<> logIn, signUp;
        Action<> balance, giftCards;
        Action<> needPayment, needConfirm, needComment, allOrders;
    };

    struct OrderMarks {
        bool needPayment = false;
        bool needConfirm = false;
        bool needComment = false;
    };

    explicit AccountHeader(const Actions &actions);

    void showBackgroundAccordingly(); // Day or night, drifting in from a corner.
    void setLoggedIn(bool isLoggedIn);
    void showSession(); // The little that is known of a customer without the shop.
    void showCustomer(const VLMyveloraInfo &info);
    void setOrderMarks(OrderMarks marks);
    bool hasNewMessages() const { return !msgIndicator_->isHidden(); }
    void setHasNewMessages(bool has) { msgIndicator_->setHidden(!has); }
    void setHasNewerVersion(bool has) { newerVersionIndicator_->setHidden(!has); }

private:
    void addBar(const Actions &actions);
    void addWelcome(const Actions &actions);
    void addCustomer(const Actions &actions);
    void addAmount(double x, const Ref<ui::Label> &amount, const QString &caption, Action<> tapped);
    void addOrderButton(int column, const ui::Image &icon, const QString &title, Action<> tapped, const Ref<View> &dot);

    const Ref<ui::ImageView> backgroundView_;
    const Ref<View> notLoginView_;
    const Ref<View> hasLoginView_;
    const Ref<ui::ImageView> avatarImageView_;
    const Ref<ui::Label> nickNameLabel_;
    const Ref<ui::Label> vipLabel_;
    const Ref<ui::Label> balanceLabel_;
    const Ref<ui::Label> veloraMoneyLabel_;
    const Ref<View> newerVersionIndicator_;
    const Ref<View> msgIndicator_;
    const Ref<View> needPaymentUnreadIndicator_;
    const Ref<View> needConfirmUnreadIndicator_;
    const Ref<View> needCommentUnreadIndicator_;
};

Ref<ui::View> makeUnreadDot(); // Hidden at first.
const char *skyAtHour(int hour); // The picture's name.
