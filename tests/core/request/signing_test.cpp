/*
 * Checks how a signed address is put together and where its server, client version and identity
 * come from. The clock is held and the device id is fixed, so whole addresses can be compared as
 * text. Settings, configuration and session are global: a test writes them first and builds the
 * address afterwards.
 */
#include "base/clock.h"
#include "base/configuration.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "core/request/service_call.h"
#include "core/session/user_info.h"

#include <gtest/gtest.h>

class Signing : public testing::Test {
protected:
    void SetUp() override
    {
        Utilities::initializationForiPhone();
        // Set after the initialisation, so that this id is the one found in the addresses.
        UserDefaults::set("UDID_KEY", "0123456789ABCDEF0123456789ABCDEF");
        // Without holding, the seconds could move on during a test and change both the timestamp
        // and the time code.
        Clock::hold();
        Clock::setDate(QDateTime::fromSecsSinceEpoch(1400000000));
    }

    static void configure(const char *json)
    {
        Configuration::overlay(Value::fromJson(json));
        // Initialising again makes the client take its prefixes from the changed configuration.
        Utilities::initializationForiPhone();
    }
};

TEST_F(Signing, addressHasItsFieldsInTheServersOrder)
{
    UserDefaults::set("PermanentID", "P7");
    VLUserInfo::sharedUserInfo().tokenId = "T1";
    // A null value drops the parameter, while an empty one is sent as "empty=". The comma in ids
    // stays unescaped, and the tail follows after the token.
    const Params params { { "ids", "7,8" }, { "absent", QString() }, { "empty", "" }, { "page", 2 } };

    EXPECT_EQ(signedAddress({ "get_config", params, { { "img_size", "l" } } }),
        "http://127.0.0.1:9180/index.php?action=get_config&user_client=iphone&client_version=4.8.1&ids=7,8&empty="
        "&page=2&udid=0123456789ABCDEF0123456789ABCDEF&time_code=F584CC9A6BBA84244B64F89FAE0DD6F5"
        "&timestamp=1400000000&union_id=537-50&permanent_id=P7&token_id=T1&img_size=l");
}

TEST_F(Signing, shortPermanentIdAndTokenOfNoWebLoginStayOut)
{
    UserDefaults::set("PermanentID", "0");
    VLUserInfo::sharedUserInfo().tokenId = "T1";
    VLUserInfo::sharedUserInfo().h5LoginStatus = 0;
    // Both fields would follow union_id, so an address ending there has neither of them.
    EXPECT_TRUE(signedAddress({ "get_config" }).endsWith("&union_id=537-50"));
}

TEST_F(Signing, timeCodeFollowsSubjectClientAndTimesBeyond32Bits)
{
    EXPECT_EQ(Client::timeCode("get_order_flow", 1400000000, "T1001"), "BA228BFD74D6FAB2D5EBFFEE7F683782");
    UserDefaults::set("user_client", "ipad");
    // The code is the digest of action, time, a key and subject, joined by commas. The key depends
    // on user_client.
    EXPECT_EQ(Client::timeCode("a", 1, "b"), Utilities::md5("a,1,e5f6a7b8,b"));
    // Lies above 4294967296, the number of values that 32 bits can hold, so a narrower type would
    // show a wrong time.
    Clock::setDate(QDateTime::fromSecsSinceEpoch(5000000000));
    EXPECT_TRUE(signedAddress({ "get_config" }).contains("&timestamp=5000000000&"));
}

TEST_F(Signing, onlyPort82IsReplaced)
{
    // Only the port of the host counts. 8282 merely begins with the same digits, and ":82" may
    // also stand in an IPv6 address, in the path or in a parameter; none of these may change.
    const struct {
        QString prefix;
        QString sentTo;
    } cases[] = {
        { "http://api.test:82/index.php", "http://api.test:2014/paycenter.php" },
        { "https://[::82]:82/index.php", "https://[::82]:2014/paycenter.php" },
        { "http://api.test:8282/index.php", "http://api.test:8282/paycenter.php" },
        { "http://api.test/a:82/index.php", "http://api.test/a:82/paycenter.php" },
    };
    for (const auto &[prefix, sentTo] : cases) {
        Utilities::setupPrefixsWith(prefix);
        const QString address = signedAddress(
            { .action = "a", .params = { { "v", "12:82/index.php" } }, .port = 2014, .script = "paycenter.php" });
        EXPECT_EQ(address.section('?', 0, 0), sentTo);
        EXPECT_TRUE(address.contains("&v=12:82/index.php&"));
    }
}

TEST_F(Signing, chosenServerLastsUntilTheConfigurationChanges)
{
    configure(R"({"other_servers":[{"API_PREFIX":"http://test/index.php","PUSH_PREFIX":"http://test/push.php"}]})");
    Utilities::setupPrefixsWith("http://test/index.php");
    // Another launch with the same configuration must not drop the chosen server. PartnerShopId is
    // missing from its entry and comes from the defaults.
    Utilities::initializationForiPhone();
    EXPECT_EQ(Client::prefix(Prefix::Api), "http://test/index.php");
    EXPECT_EQ(Client::prefix(Prefix::Push), "http://test/push.php");
    EXPECT_EQ(Client::prefix(Prefix::PartnerShopId), "6666");

    configure(R"({"server":{"API_PREFIX":"http://127.0.0.1:7/index.php"}})");
    EXPECT_EQ(Client::prefix(Prefix::Api), "http://127.0.0.1:7/index.php");
    // The new configuration names only the API, so the push prefix falls back to the default and
    // not to the server chosen before.
    EXPECT_EQ(Client::prefix(Prefix::Push), "http://127.0.0.1:9180/push.php");
}

TEST_F(Signing, storedVersionNeverGoesDown)
{
    // Parts are compared as numbers: 4.10.0 is newer than 4.8.1, though it would sort before it as
    // text.
    const char *cases[][2] = { { "4.7.9", "4.8.1" }, { "4.10.0", "4.10.0" }, { "4.7", "4.7" } };
    for (const auto &[stored, afterLaunch] : cases) {
        UserDefaults::set("client_version", stored);
        Utilities::initializationForiPhone();
        EXPECT_EQ(Client::version(), afterLaunch);
    }
}
