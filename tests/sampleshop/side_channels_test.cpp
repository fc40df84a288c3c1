/*
 * Checks the shake draw with its coupons, the magazine archives and the signing of a discover
 * page. The draw test moves the shop's clock to reach the next day.
 */
#include "sampleshop/shop_fixture.h"

#include <QDateTime>

namespace sampleshop {

TEST_F(Shop, shakesAreCountedByTheDayAndACouponIsBoundOnce)
{
    // Drawn before the login, yet the customer who logs in later can bind it.
    const QString won = "apply_id=4801&captcha=" + get("waggle_draw")["captcha"].get<QString>();
    expectCodes({ { "waggle_bind_coupon", won, 96 } });
    logIn("new");
    expectCodes({
        { "waggle_bind_coupon", "apply_id=4801&captcha=guessed", 1 },
        { "waggle_bind_coupon", won },
        { "waggle_bind_coupon", won, 1 },
    });
    // There are six draws a day, and the one before the login counts: it left 5, these five leave
    // 4 to 0, and the next is refused.
    for (int left = 4; left >= 0; --left)
        EXPECT_EQ(get("waggle_draw")["left_times"], left);
    expectCodes({ { "waggle_draw", "", 1 } });
    shop.setClock(QDateTime::currentSecsSinceEpoch() + Day);
    EXPECT_EQ(get("waggle_get_config")["left_times"], 6);
}

TEST_F(Shop, everyMagazineHasItsArchive)
{
    const Json issues = get("list_maz")["result"];
    EXPECT_EQ(issues.size(), 4);
    // The path alone is fetched, so the shop's address is cut off; zip files begin with PK.
    for (const Json &issue : issues)
        EXPECT_TRUE(fetch(issue["zip_url"].get<QString>().remove(shop.address())).body.startsWith("PK")) << issue;
}

TEST_F(Shop, aDiscoverPageWithAnActionMustBeSigned)
{
    const QString address = signedAddress("mine").replace("/index.php", "/m/iwant.php");
    EXPECT_EQ(fetch(address + "&udid=" + Udid).status, 200);
    // The signature was made for mine, so another action in the same address no longer fits it.
    EXPECT_EQ(fetch(QString(address).replace("action=mine", "action=list")).status, 403);
    EXPECT_EQ(shop.takeComplaints().size(), 1);
}

}
