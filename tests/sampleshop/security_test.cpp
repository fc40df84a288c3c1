/*
 * Sends password, code and mobile number requests to a running shop and checks which it answers
 * and which it refuses. The rows of a table run in order on one shop, so later rows lean on what
 * earlier ones left behind: a code sent, a proof checked, a wrong guess counted.
 */
#include "sampleshop/shop_fixture.h"
#include "support/codes.h"

namespace sampleshop {

TEST_F(Shop, aCheckedCodeProvesOneChangeOfItsOwnCustomer)
{
    logIn("lin");
    expectCodes({
        { "loginapi_send_sms_vcode", "mobile=13900000002&verify_type=11", 1 }, // Somebody else's.
        { "loginapi_send_sms_vcode", "mobile=13900000002&verify_type=1", 1 },
        { "loginapi_send_sms_vcode", "mobile=13812345678&verify_type=11" },
        { "account_reset_password", "", 1, "password=secret1" },
        { "account_bind_mobile", "new_mobile=13700001111&new_vcode=1", 1 },
    });
    // Must come after the row that sends the code, as it reads that code out of the shop.
    const QString proof = "mobile=13812345678&vcode=" + codeSentTo(shop, "13812345678");
    expectCodes({
        { "set_payment_password", proof + "&password=secret1", 1 }, // Not checked yet.
        { "loginapi_check_sms_vcode", proof + "&verify_type=11" },
        { "loginapi_check_sms_vcode", proof + "&verify_type=11" },
    });
    logIn("new");
    expectCodes({ { "set_payment_password", proof + "&password=secret1", 1 } });
    logIn("lin");
    // A refused short password leaves the proof intact, so secret1 still passes. That success
    // spends the proof, so the reset after it is refused. The payment password is now secret1,
    // which is why secret2 fails as the old one.
    expectCodes({
        { "set_payment_password", proof + "&password=short", 1 },
        { "set_payment_password", proof + "&password=secret1" },
        { "account_reset_password", proof, 1, "password=secret2" },
        { "change_payment_password", "old_password=secret2&new_password=secret3", 1 },
    });
}

TEST_F(Shop, thePaymentPasswordCannotBeGuessedWhereNoCaptchaGuardsIt)
{
    logIn("lin");
    shop.withWorld([](World &world) { world.findCustomer("lin")->security.paymentPassword = "secret1"; });
    // Wrong guesses add up across the three actions. After five of them even the right secret1 is
    // refused by the change and the reset, until check_payment_password has accepted it; then the
    // same change goes through.
    expectCodes({
        { "change_payment_password", "old_password=guess1&new_password=secret2", 1 },
        { "change_payment_password", "old_password=guess2&new_password=secret2", 1 },
        { "change_payment_password", "old_password=guess3&new_password=secret2", 1 },
        { "account_reset_password", "", 1, "password=secret2&payment_password=guess4" },
        { "account_bind_mobile", "new_mobile=13700001111&new_vcode=1", 1, "payment_password=guess5" },
        { "change_payment_password", "old_password=secret1&new_password=secret2", 1 },
        { "account_reset_password", "", 1, "password=secret2&payment_password=secret1" },
        { "check_payment_password", "verify_type=1", 0, "payment_password=secret1" },
        { "change_payment_password", "old_password=secret1&new_password=secret2" },
    });
}

}
