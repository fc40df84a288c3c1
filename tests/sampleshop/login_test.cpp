/*
 * Checks the ways into an account and out of it: password, captcha, token, registration and
 * outside accounts. Where a person would read a picture or a message, the tests take the captcha's
 * text or the code from the world's codes and send it back in a request. The order of the requests
 * matters throughout, because failures are counted, codes are used up and a lapsed login is
 * remembered for the device.
 */
#include "sampleshop/settings.h"
#include "sampleshop/shop_fixture.h"
#include "sampleshop/state/world.h"

#include <QCryptographicHash>

namespace sampleshop {

static QString captchaText(SampleShop &shop, const QString &key)
{
    QString text;
    shop.withWorld([&](World &world) { text = world.codes.captchaText(key); });
    return text;
}

TEST_F(Shop, threeWrongPasswordsBringACaptcha)
{
    const QByteArray wrong = "username=lin&password=x", right = "username=lin&password=velora1";
    expectCodes(QList<Case>(3, { "login_user", "", 1, wrong }));
    // Even the right password is now answered with 45, and the captcha's key comes in place of the
    // error message.
    const Json demand = post("login_user", "", right);
    ASSERT_EQ(demand["errorCode"], 45);
    const QString key = demand["errorMsg"].get<QString>();
    EXPECT_EQ(QImage::fromData(fetch("/captcha/" + key + ".png").body).size(), QSize(160, 60));
    EXPECT_EQ(demand["url"].get<QString>(), shop.address("/captcha/" + key + ".png"));

    // A wrong code gives 46 and logs nobody in, but the same captcha may be tried again.
    expectCodes({ { "login_user", "captcha=" + key + "&code=0000", 46, right }, { "get_cust_info", "", 96 } });
    // The text is read after the failed attempt, and sent in small letters to show that case does
    // not matter. The last login needs no captcha, so the success has ended the demand for one.
    expectCodes({
        { "login_user", "captcha=" + key + "&code=" + captchaText(shop, key).toLower(), 0, right },
        { "get_cust_info", "" },
        { "login_user", "", 0, right },
    });
}

TEST_F(Shop, loggingOutEndsTheDevicesLoginAndItsToken)
{
    const Json user = post("login_user", "", "username=lin@example.com&password=velora1")["userinfo"];
    const QString token = "token_id=" + user["token_id"].get<QString>();
    // The token logs in without a password until the logout. Then neither the token nor the device
    // alone is enough.
    expectCodes(
        { { "login_user", token }, { "logout_user", "" }, { "login_user", token, 96 }, { "login_user", "", 96 } });
}

TEST_F(Shop, aLapsedCustomerIsNoGuestUntilTheClientKnows)
{
    const QString token = "&token_id=" + shop.logIn("lin", Udid);
    // Sends every kind of cart request with the same caller and expects one code from all. Adding
    // comes first, so the later requests find 1043 in the cart.
    const auto expectFromCart = [&](const QString &caller, int code) {
        expectCodes({
            { "add_cart", "product_id=1043" + caller, code },
            { "multi_update_cart", "product_id[0]=1043&count[0]=2" + caller, code },
            { "add_gift_cart", "product_id=1043" + caller, code },
            { "cart_uncheck_items", "product_ids=1043" + caller, code },
            { "one_click_buying", "product_id=1043&count=1" + caller, code },
            { "list_cart", "sync_case=4" + caller, code },
            { "delete_cart", "product_id=1043" + caller, code },
            { "delete_cart_multi", "product_ids=1043" + caller, code },
        });
    };
    expectFromCart(token, 0);
    shop.expireSessions();
    expectFromCart(token, 96);
    // The device is refused even without its token: taken for a guest, the customer would fill a
    // cart that is not his.
    expectFromCart("", 96);
    // These two still answer a lapsed token. After them the device may go on as a guest, but the
    // token stays refused. sliced(1) drops the leading "&".
    expectCodes({ { "get_product", "pid=1043&expand=1" + token }, { "get_config", token.sliced(1) } });
    expectFromCart(token, 96);
    expectFromCart("", 0);

    logIn("lin");
    shop.expireSessions();
    // A new login also ends the lapse of the one before, with no get_config between.
    logIn("new");
    expectFromCart("", 0);
}

TEST_F(Shop, registrationNeedsItsCodeOrCaptcha)
{
    const QString key = get("get_captcha")["captcha_key"].get<QString>();
    const QString solved = "&captcha_key=" + key + "&captcha_code=" + captchaText(shop, key);
    // reg1 alone opens no account, so after the wrong code the login fails. The captcha outlives
    // the refused address but is used up by the first registration that succeeds, which is why the
    // next one gets 46.
    expectCodes({
        { "reg1", "mobile=13812345678&password=secret1&contract=1", 1 },
        { "reg1", "mobile=13700001111&password=short&contract=1", 1 },
        { "reg1", "mobile=13700001111&password=secret1&contract=1" },
        { "reg2", "mobile_verify=13700001111&verify=wrong&registertype=1", 1 },
        { "login_user", "", 1, "username=13700001111&password=secret1" },
        { "reg_email", "email=lin@example.com&password=secret1" + solved, 1 },
        { "reg_email", "email=a@example.com&password=secret1" + solved },
        { "reg_email", "email=b@example.com&password=secret1" + solved, 46 },
        { "login_user", "", 0, "username=a@example.com&password=secret1" },
    });
}

TEST_F(Shop, outsideAccountsNeedTheirProof)
{
    // The proof covers the outside id, here 7, so it is worth nothing for 8.
    const QString proof = QCryptographicHash::hash("7," + thirdLoginSalt().toUtf8(), QCryptographicHash::Md5).toHex();
    QString code;
    shop.withWorld([&](World &world) {
        world.codes.send("alipay:8", world.now());
        code = world.codes.lastSentTo("alipay:8");
    });
    // An account from outside cannot be entered by its name and an empty password. The code works
    // once, and its repetition is refused.
    expectCodes({
        { "login_third", "third_name=sina&cust_third_id=8&third_session=" + proof, 1 },
        { "login_third", "third_name=sina&cust_third_id=7&third_session=" + proof },
        { "login_user", "", 1, "username=sina:7&password=" },
        { "ali_oauth_token", "ali_user_id=8&auth_code=" + code },
        { "ali_oauth_token", "ali_user_id=8&auth_code=" + code, 1 },
    });
}

}
