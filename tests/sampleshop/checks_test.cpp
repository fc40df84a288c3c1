/*
 * Checks how the shop judges a request before acting on it: its signature, its time, its
 * parameters and the site it was sent to. The tests with the shop start from a correct address,
 * spoil one thing, and compare the reply and the complaint noted for it. Complaints pile up in the
 * shop until takeComplaints fetches them, so they are taken after each request of a table.
 * Signature and parameters are also checked on their own, without a server.
 */
#include "sampleshop/checks/identity.h"
#include "sampleshop/shop_fixture.h"

namespace sampleshop {

TEST(Signature, isTheMd5OfActionTimeSaltAndSigner)
{
    const QString udid = "0123456789ABCDEF0123456789ABCDEF";
    // The code also exists for an empty action, and the signer need not be a device id, as the
    // last case shows.
    EXPECT_EQ(timeCode("iphone", "get_config", "1400000000", udid), "F584CC9A6BBA84244B64F89FAE0DD6F5");
    EXPECT_EQ(timeCode("iphone", "", "1400000000", udid), "B709EB7D305A255C7159A4791FABDD2D");
    EXPECT_EQ(timeCode("iphone", "get_order_flow", "1400000000", "T1001"), "BA228BFD74D6FAB2D5EBFFEE7F683782");
}

TEST_F(Shop, checksPagesAndKeepsItsTokensFromOutsideSites)
{
    const QString token = shop.logIn("lin");
    // The address is signed for an empty action and only then turned into the page's, so its
    // time_code still holds there.
    const QString signedShop = signedAddress("", "shop_id=2004").replace("/index.php?action=&", "/m/shop.php?");
    const struct {
        const char *host;
        QString address;
        QString complaint;
        QString headers = {};
    } cases[] = {
        { ShopHost, "/m/read.php?pid=1441", "" },
        { ShopHost, "/m/read.php", "pid is missing" },
        { ShopHost, "/m/read.php?pid=1441&page=2", "page is unknown" },
        { ShopHost, signedShop, "" },
        { ShopHost, QString(signedShop).replace("time_code=", "time_code=0"), "time_code is wrong" },
        { ShopHost, "/weixin/share.html", "belongs to an outside site" },
        { OutsideHost, "/weixin/share.html", "" },
        { OutsideHost, "/weixin/share.html?url=a%3Ft%3D" + token, "gives a token" },
        { OutsideHost, "/weixin/share.html", "gives a token", "Referer: http://a/?token=" + token + "\r\n" },
    };
    for (const auto &each : cases) {
        // The same path is right on one host and wrong on the other, so each case sets the
        // fixture's host before it fetches.
        host = each.host;
        fetch(each.address, each.headers.toUtf8());
        const QString said = shop.takeComplaints().join('\n');
        // An empty complaint demands that nothing at all was noted, since every text contains the
        // empty one.
        EXPECT_TRUE(each.complaint.isEmpty() ? said.isEmpty() : said.contains(each.complaint))
            << qPrintable(each.address + ": " + said);
    }
}

TEST_F(Shop, refusesAndNotesWhatIsWrongWithARequest)
{
    // Gives a new address each time, because replace and remove change the one they are called on.
    const auto good = [] { return signedAddress("get_config"); };
    const struct {
        QString address;
        int code;
        std::string complaint;
    } cases[] = {
        { good().replace("time_code=", "time_code=0"), 94, "time_code is wrong" },
        { good().replace("iphone", "ipad"), 94, "time_code is wrong" },
        { good().section("&time_code", 0, 0), 94, "time_code is wrong" },
        { signedAddress("get_time").replace("time_code=", "time_code=0"), 94, "time_code is wrong" },
        { signedAddress("get_config", "", -11 * Minute), 95, "timestamp" },
        { signedAddress("get_config", "", 20 * Minute), 95, "timestamp" },
        { good() + "&permanent_id=42", 95, "permanent_id" },
        { good().replace("iphone", "(null)"), 1, "user_client" },
        { good().replace("4.8.1", "4.8"), 1, "client_version" },
        { good().replace("udid=0", "udid="), 1, "udid" },
        { good().remove("&union_id=537-50"), 1, "union_id is missing" },
        { good().replace("index.php", "push.php"), 1, "belongs to /index.php" },
        { good() + "&a=1?b=2", 1, "a second \"?\"" },
        { signedAddress("app_arouse"), 1, "arouse_union_id is missing" },
        { signedAddress("parse_client_log"), 1, "must be a POST" },
        { signedAddress("sell_the_shop"), 1, "sell_the_shop: no such action" },
    };
    for (const auto &[address, code, complaint] : cases) {
        EXPECT_EQ(fetch(address).code(), code) << qPrintable(address);
        EXPECT_THAT(shop.takeComplaints().join('\n').toStdString(), testing::HasSubstr(complaint));
    }

    EXPECT_EQ(post("parse_client_log", "", "")["errorMsg"], "a POST without a body");
    EXPECT_EQ(fetch("/nowhere").status, 404);
    EXPECT_EQ(send("FETCH", "/settings", "", "").status, 400);
    // Three complaints for the three requests above, which also shows that the loop has taken its
    // own.
    EXPECT_EQ(shop.takeComplaints().size(), 3);
}

TEST(Parameters, areCheckedByNameKindAndPlace)
{
    // "att[]" may come several times, and "count[*" stands for count[0], count[1] and so on.
    const Parameters expected { required("id", Kind::Id), optional("page", Kind::Number), optional("sum", Kind::Money),
        optional("ids", Kind::Ids), optional("word"), optional("att[]"), optional("count[*", Kind::Number),
        optional("password", Kind::Text, Place::Body) };
    const struct {
        QByteArray query;
        std::string faults;
        QByteArray body = {};
    } cases[] = {
        { "id=7&page=-1&sum=9.90&ids=1,2&word=a=b&att[]=1&att[]=2&count[0]=1&count[1]=2", "", "password=x" },
        { "id=7&page=", "" },
        { "id=", "id is missing" },
        { "id=7&id=7", "id comes twice" },
        { "id=7x", "id is of the wrong kind" },
        { "id=7%0A", "id is of the wrong kind" },
        { "id=7&sum=1.234", "sum is of the wrong kind" },
        { "id=7&word=(null)", "word is \"(null)\"" },
        { "id=7&password=x", "password belongs in the body" },
        { "", "id belongs in the address", "id=7" },
        { "pid=7", "pid is unknown; id is missing" },
    };
    for (const auto &[query, faults, body] : cases) {
        const Request request { .query = parseFields(query), .form = parseFields(body) };
        EXPECT_EQ(checkParameters(request, expected).join("; ").toStdString(), faults) << query.toStdString();
    }
}

}
