/*
 * Opens screens as one customer, changes to another or to nobody, and searches what is still shown
 * for the first one's personal texts. SetUp() collects those texts from the sample shop, and
 * ways() gathers the openings. The test walks through its share of them, changing the login
 * without a visit to the login form.
 */
#include "app/unlinked_screens.h"
#include "base/notices.h"
#include "core/session/user_info.h"
#include "sampleshop/state/account/customer.h"
#include "sampleshop/state/trade/order.h"
#include "shell/app_notices.h"
#include "support/places.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

// Every screen that "lin" can open, and what is left of it for whoever comes after.
class FormerCustomer : public ShopTest, public testing::WithParamInterface<int> {
public:
    static constexpr int Legs = 4; // They run side by side.

protected:
    void SetUp() override
    {
        ShopTest::SetUp();
        const sampleshop::Customer lin = shop.customer("lin");
        secrets_ = { lin.nickname, lin.email, lin.phone, "林小满" };
        for (const sampleshop::Order &order : lin.orders)
            secrets_.append(QString::number(order.id));
        for (const sampleshop::Coupon &coupon : lin.coupons)
            secrets_.append(coupon.number);
    }

    // Called anew by each leg, so the order has to be the same each time for the shares to fit
    // together.
    static QList<std::function<void()>> ways()
    {
        QList<std::function<void()>> ways;
        for (const Place &place : Places)
            ways.append([link = place.link] { open(link); });
        for (const QString &name : UnlinkedScreens::names())
            ways.append([name] { show(name); });
        return ways;
    }

    // Null stands for nobody. The notice follows in both cases, so that screens already open can
    // react.
    void changeTo(const char *name)
    {
        if (name)
            logIn(name);
        else
            VLUserInfo::sharedUserInfo().clearUserInfo();
        notify(AppNotice::customerDidChange);
        skipAnimations();
    }

    QStringList secretsInSight() const
    {
        QStringList found;
        // A part is enough: an order number within a longer sentence counts as well.
        for (const QString &text : texts()) {
            if (std::ranges::any_of(secrets_, [&](const QString &secret) { return text.contains(secret); }))
                found.append(text);
        }
        return found;
    }

private:
    QStringList secrets_;
};

INSTANTIATE_TEST_SUITE_P(Screens, FormerCustomer, testing::Range(0, FormerCustomer::Legs));

TEST_P(FormerCustomer, leavesNothingOfTheirOwn)
{
    const auto all = ways();
    // Leg 1 takes the openings 1, 5, 9 and so on, so that none is left out or done twice.
    for (qsizetype index = GetParam(); index < all.size(); index += Legs) {
        for (const char *const next : { "new", static_cast<const char *>(nullptr) }) {
            changeTo("lin");
            all[index]();
            waitForReplies();
            // Kept for the failure message, since the screen has changed by the time of the
            // comparison.
            const QStringList before = texts();
            changeTo(next);
            waitForReplies();
            EXPECT_EQ(secretsInSight(), QStringList()) << qUtf8Printable("After: " + before.join(" | "));
            // Closes up to four layers, so that the next round doesn't start on top of this one.
            for (int layer = 0; layer < 4; ++layer) {
                ui::Customer::pressKey(Qt::Key_Escape);
                skipAnimations();
            }
        }
    }
}
