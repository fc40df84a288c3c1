/*
 * Checks what frames a client's session: who is logged in, the time and permanent id it starts
 * with, and the reports it sends. A login can hang on the device or on a token, and the first test
 * tries both with get_config. The last test sends reports in several encodings and then reads the
 * shop's logs, to see that they were decoded exactly once.
 */
#include "sampleshop/shop_fixture.h"

namespace sampleshop {

TEST_F(Shop, tellsWhoIsLoggedIn)
{
    const auto status = [&](const QString &query = {}) { return get("get_config", query)["login_status"]; };
    EXPECT_EQ(status(), 0);
    const QString token = shop.logIn("lin");
    // This login belongs to no device of the fixture, so it shows only when its token is sent.
    EXPECT_EQ(status(), 0);
    EXPECT_EQ(status("token_id=" + token), 1);

    logIn("new");
    EXPECT_EQ(status(), 1);
    // A token that is sent decides alone: an unknown one is not made good by the device's login.
    EXPECT_EQ(status("token_id=forgotten"), 0);

    shop.expireSessions();
    EXPECT_EQ(status(), 0);
    EXPECT_EQ(status("token_id=" + token), 0);
}

TEST_F(Shop, givesTimeAndPermanentIdWithoutASignature)
{
    const QString identity = QString("user_client=iphone&client_version=4.8.1&udid=") + Udid;
    shop.setClock(1'400'000'000);
    const Json time = fetch("/index.php?" + identity + "&action=get_time&union_id=537-50").json();
    // The clock goes on running after it was set, so up to two minutes are allowed.
    EXPECT_NEAR(time["timestamp"].get<QString>().toLongLong(), 1'400'000'000, 120);
    EXPECT_EQ(get("get_config", "permanent_id=" + time["permanent_id"].get<QString>())["errorCode"], 0);

    EXPECT_EQ(fetch("/push.php?action=get_timestamp&" + identity).code(), 0);
    // Versions must be compared number by number. As text "4.10.0" would come before "4.8.1", and
    // the client would still be let in.
    shop.setMinimumVersion("4.10.0");
    EXPECT_EQ(fetch("/push.php?action=get_timestamp&" + identity).code(), 99);
}

TEST_F(Shop, keepsWhatClientsReport)
{
    // Holds an "&", a "%41" and a "+" that belong to the text. Decoded twice, "%41" would turn
    // into "A".
    const QByteArray lines = QByteArray("[1002][a=b&c=%41+][书]\n").repeated(1000);
    expectCodes({
        { "send_token", "app_id=iphone4.8.1&user_id=0&device_token=0123456789abcdef" },
        { "app_arouse", "arouse_union_id=a%26b=c?" },
        { "parse_client_log", "", 0, "log_data=" + lines.toPercentEncoding() },
        { "parse_client_log", "", Case::Complaint, "log_data=[R&B]" },
    });
    const QByteArray form = "--x\r\nContent-Disposition: form-data; name=\"url\"\r\n\r\nindex 3 of 2\r\n--x--\r\n";
    EXPECT_EQ(send("POST", signedAddress("parse_error_log"), "Content-Type: multipart/form-data; boundary=x\r\n", form)
                  .code(),
        0);

    EXPECT_EQ(shop.logs().channels, QStringList("a&b=c?"));
    // One entry only: the log whose bare "&" broke the form was complained of and not kept.
    EXPECT_EQ(shop.logs().operations, QStringList(lines));
    EXPECT_EQ(shop.logs().errors, QStringList("index 3 of 2"));
    EXPECT_EQ(shop.requests("parse_error_log").value(0).body, form);
    // The channel is logged decoded, but the request keeps its address as it was sent.
    EXPECT_THAT(shop.requests("app_arouse").value(0).address.toStdString(), testing::HasSubstr("=a%26b=c?&udid"));
}

}
