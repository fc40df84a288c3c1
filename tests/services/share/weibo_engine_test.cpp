/*
 * Posts through the Sina and Tencent engines against canned replies and checks what goes out and
 * how the answer is judged. outcomeOf turns each callback into a returned value, after which
 * lastRequest gives back the body that was sent. Tests that depend on an account put it into the
 * shared WeiboAccounts store first, since the engine takes its token from there and writes new
 * account data back to it.
 */
#include "services/share/weibo_engine.h"

#include "support/service_test.h"

class WeiboEngineTest : public ServiceTest {
protected:
    // Outcome cannot be deduced from the lambda, so the token calls, which report a bool, have to
    // name it.
    template <class Outcome = PostOutcome>
    static Outcome outcomeOf(const auto &ask)
    {
        return await<Outcome>([&](auto done) { ask(Action<Outcome>::unowned(done)); });
    }
};

TEST_F(WeiboEngineTest, aPostHasSucceededOrFailedOnlyIfTheServiceSaysSo)
{
    using enum PostOutcome;
    // Sina reports failure in error_code, Tencent in errcode, and an object without that key
    // counts as posted. A list or an HTML page proves neither, so it must give Unknown, not
    // Failed.
    const struct {
        Weibo service;
        const char *path, *reply;
        PostOutcome outcome;
    } cases[] = {
        { Weibo::Sina, "/sina/2/statuses/update.json", "{}", Posted },
        { Weibo::Sina, "/sina/2/statuses/update.json", R"({"error_code":20019})", Failed },
        { Weibo::Sina, "/sina/2/statuses/update.json", "[]", Unknown },
        { Weibo::Tencent, "/tencent/api/t/add", "{}", Posted },
        { Weibo::Tencent, "/tencent/api/t/add", R"({"errcode":13})", Failed },
        { Weibo::Tencent, "/tencent/api/t/add", "<html>", Unknown },
    };
    for (const auto &each : cases) {
        shop.on(each.path).body(each.reply);
        const auto engine = VLWeiBoEngine::forService(each.service);
        EXPECT_EQ(outcomeOf([&](auto done) { engine->postWeibo({ "a" }, done); }), each.outcome) << each.reply;
        // The post has only a text; its absent fields must not be written out as the word null.
        EXPECT_FALSE(lastRequest(each.path).body.contains("null"));
    }
}

TEST_F(WeiboEngineTest, aPictureGoesByAddressOrAsAForm)
{
    WeiboAccounts::shared().set(Weibo::Sina, { "T", "1" });
    const auto engine = VLWeiBoEngine::forService(Weibo::Sina);
    outcomeOf([&](auto done) { engine->postWeibo({ .text = "a+b", .pictureUrl = "http://x/?a&b" }, done); });
    // Unescaped, the + would be read as a space and the & would start another field.
    EXPECT_EQ(lastRequest("/sina/2/statuses/upload_url_text.json").body,
        "access_token=T&status=a%2Bb&url=http%3A%2F%2Fx%2F%3Fa%26b");

    const auto picture = graphics::Image::solid(Qt::red, { 8, 8 });
    outcomeOf([&](auto done) { engine->postWeibo({ "a+b", picture }, done); });
    const auto upload = lastRequest("/sina/2/statuses/upload.json");
    EXPECT_EQ(upload.value("status"), "a%2Bb");
    EXPECT_EQ(upload.files.value(0).bytes, picture.jpeg(1));
    EXPECT_TRUE(upload.body.endsWith("\r\n--AaB03x--"));
}

TEST_F(WeiboEngineTest, aNewTokenNeverKeepsTheOldAccountsName)
{
    const auto engine = VLWeiBoEngine::forService(Weibo::Sina);
    const WeiboAccount &account = WeiboAccounts::shared().at(Weibo::Sina);
    WeiboAccounts::shared().set(Weibo::Sina, { "old", "1", "旧名", "face" });
    shop.on("/sina/oauth2/access_token").body(R"({"access_token":"new","uid":2})");
    // The profile lookup fails on purpose: the new token is accepted all the same, and the call
    // reports true.
    shop.on("/sina/2/users/show.json").status(502);
    EXPECT_TRUE(outcomeOf<bool>([&](auto done) { engine->getAccessTokenWithCode("c", done); }));
    // Joined, "new" and "2" leave no room for the old name or picture: both must be empty by now.
    EXPECT_EQ(account.accessToken + account.userId + account.name + account.image, "new2");

    shop.on("/sina/2/users/show.json").body(R"({"screen_name":"新名","profile_image_url":"h/50/a/50/b"})");
    EXPECT_TRUE(outcomeOf<bool>([&](auto done) { engine->checkAccessToken(done); }));
    // Just the first /50/ of the picture address becomes /180/; the later one stays.
    EXPECT_EQ(account.name + account.image, "新名h/180/a/50/b");
}
