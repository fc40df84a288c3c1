/*
 * Sends requests through the service to a scripted shop server and checks both what the callback
 * hears and what the server received. Replies queued with shop.on for one action are used up in
 * the order of queuing, so the order of those lines is part of each test. A test then waits for
 * one answer through get, or collects answers in a Heard when there may be several or none.
 * Reachability, server prefixes and the logged-in customer are shared state, and many cases turn
 * on changing it while a request is under way.
 */
#include "core/request/old_service.h"

#include "base/configuration.h"
#include "base/debug.h"
#include "base/files.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "core/request/ml_service.h"
#include "core/request/outcome.h"
#include "core/session/user_info.h"
#include "net/reach.h"
#include "sampleshop/state/account/customer.h"
#include "support/service_test.h"

#include <QDir>

namespace {

struct Answer : VLModel {
    TEXT_FIELDS(word)
};

// Makes the three sending methods public, so that tests can call them without a service class of
// their own.
struct AnyService : VLOldService {
    using VLOldService::asynGet;
    using VLOldService::asynPost;
    using VLOldService::asynRead;
};

constexpr auto Hello = R"({"word":"hello"})";
// How long events run before a test concludes that a callback has stayed silent. Silence cannot be
// waited for, so a shorter time weakens these checks.
constexpr double QuietSeconds = 0.2;

class Request : public ServiceTest {
protected:
    // Suits only requests whose callback is sure to come. Where silence is expected, tests use a
    // Heard together with comesToRest or runFor.
    Answer get(const ServiceCall &call = { "ask" })
    {
        return await<Answer>([&](auto done) { service.asynGet(call, done); });
    }

    // Watches the service and not a callback, since a request may end without calling anybody.
    bool comesToRest()
    {
        return eventually([this] { return !service.isBusy(); });
    }

    AnyService service;
};

}

TEST_F(Request, everyKindOfReplyGivesOneRecord)
{
    // Rows that leave out the text expect the general one, even on success: a reply without
    // errorMsg, or with null there, has no wording of its own. A code may come as number or text,
    // and null or "0" means success.
    const struct {
        QByteArray body;
        int code;
        QString word;
        QString shown = "加载失败，请稍后重试";
    } cases[] = {
        { Hello, 0, "hello" },
        { R"({"errorCode":"0","word":1,"errorMsg":"好"})", 0, "1", "好" },
        { R"({"errorCode":null,"word":"a"})", 0, "a" },
        { R"([{"errorCode":7}])", 0, "" },
        { R"({"errorCode":"7","errorMsg":" 系统繁忙\n","word":"a"})", 7, "", "系统繁忙" },
        { R"({"errorCode":7})", 7, "" },
        { R"({"errorCode":-1,"errorMsg":"库存不足"})", -1, "", "库存不足" },
        { R"({"errorCode":99,"errorMsg":null})", 99, "" },
        { "<html>", 8964, "", "未知数据格式" },
        { "12", 8964, "", "未知数据格式" },
        { "", 8964, "", "未知数据格式" },
    };
    for (const auto &[body, code, word, shown] : cases) {
        SCOPED_TRACE(body.toStdString());
        shop.on("ask").body(body);
        const Answer answer = get();
        EXPECT_EQ(answer.errorCode, code);
        EXPECT_EQ(answer.hasError, code != 0);
        // A refusal leaves the fields empty although the body has them: the row with errorCode "7"
        // carries word "a" and still expects "".
        EXPECT_EQ(answer.word, word);
        EXPECT_EQ(answer.getErrorMsg(), shown);
        // The raw body is kept only for replies that cannot be used. "12" is among them: it parses
        // as a number but is neither a dictionary nor a list.
        EXPECT_EQ(answer.rawDataString, code == ErrorCode::Unreadable ? body : "");
        // The parsed original is there for refusals too, so callers can read further keys of a
        // reply with errorCode 7.
        EXPECT_EQ(bool(answer.dictOriginalData), body.startsWith('{'));
        EXPECT_EQ(bool(answer.arrayOriginalData), body.startsWith('['));
        EXPECT_EQ(answer.originalURL, shop.address(lastRequest("ask").address));
    }
}

TEST_F(Request, valuesArriveAsTyped)
{
    // Holds characters that mean something in a query. Unescaped, the & would end the value, the #
    // would cut the address and the + could arrive as a blank.
    const QString typed = "C++ & 100% a=b #1 什么?";
    // Stays in force because both the GET and the POST below use it.
    shop.on("ask").body(Hello).always();
    get({ "ask", { { "key", typed } } });
    EXPECT_EQ(lastRequest("ask").value("key"), typed);
    EXPECT_EQ(lastRequest("ask").headers["user-agent"], "Velora-iOS");

    await<Answer>([&](auto done) {
        service.asynPost({ .action = "ask", .body = formBody({ { "b", typed } }) }, done);
    });
    EXPECT_EQ(lastRequest("ask").value("b"), typed);
}

// Two requests overlap on one service, each with its own assembling function. If the service kept
// only the latest function, both answers would read "two".
TEST_F(Request, eachRequestIsAssembledItsOwnWayOffTheMainThread)
{
    // Reports the thread through the word itself, so the comparisons below also fail if assembling
    // happens on the main thread.
    const auto assembling = [](const QString &word) {
        return [word](const Value &) {
            Answer answer;
            answer.word = isMainThread() ? "on the main thread" : word;
            return answer;
        };
    };
    // Holding the first reply makes the answers arrive in the opposite order of sending, which is
    // certain and not a matter of timing.
    auto slow = shop.on("first").body(Hello).hold();
    shop.on("second").body(Hello);
    Heard<Answer> heard;
    service.asynGet<Answer>({ "first" }, heard, assembling("one"));
    service.asynGet<Answer>({ "second" }, heard, assembling("two"));

    EXPECT_EQ(heard.next().word, "two");
    slow.release();
    EXPECT_EQ(heard.next().word, "one");
}

TEST_F(Request, networkFailuresAreToldAndPass)
{
    const auto expectFailure = [&](int code, const QString &shown) {
        const Answer answer = get();
        EXPECT_TRUE(answer.hasError);
        EXPECT_EQ(answer.errorCode, code);
        EXPECT_EQ(answer.getErrorMsg(), shown);
        // No address is given when the network failed, unlike for replies that arrived. This tells
        // such a failure from a server that itself answers with errorCode -1.
        EXPECT_TRUE(answer.originalURL.isNull());
    };
    const QString weak = "抱歉，您的网络不给力哦，再试试吧~";

    shop.on("ask").status(503);
    expectFailure(-1, weak);
    shop.on("ask").body(Hello).cut(5);
    expectFailure(-1, weak);
    net::overrideReach(net::Reach::None);
    expectFailure(-2, "请检查您的设备是否已经联网");
    // Reach has to be back before the shop stops. Otherwise the call would end with -2 for the
    // missing network and not with -1 for the missing server.
    net::overrideReach(net::Reach::Mobile);
    shop.stop();
    expectFailure(-1, weak);

    ASSERT_TRUE(shop.start());
    // The same service must work again after four failures, so none of them may leave a lasting
    // state behind.
    shop.on("ask").body(Hello);
    EXPECT_EQ(get().word, "hello");
}

TEST_F(Request, onlyAChangeThatMayHaveArrivedIsInDoubt)
{
    // A request is in doubt when the server may have acted on it and the client cannot tell. A
    // refusal is a clear answer, and a request that found no network or no server changed nothing.
    // The row "nobody there" stops the shop and has to stay last, since no row starts it again.
    const struct {
        const char *name;
        std::function<void()> prepare;
        bool isInDoubt;
        int code = ErrorCode::NetworkFailed;
        std::function<void()> meanwhile = [] {};
    } cases[] = {
        { "the answer is lost", [&] { shop.on("ask").body(Hello).hangUp(); }, true },
        { "half an answer", [&] { shop.on("ask").body(Hello).cut(5); }, true },
        { "a broken server", [&] { shop.on("ask").status(503); }, true },
        { "no JSON", [&] { shop.on("ask").body("<html>"); }, true, ErrorCode::Unreadable },
        { "a refusal", [&] { shop.on("ask").error(7); }, false, 7 },
        { "the network goes", [&] { shop.on("ask").body(Hello).delay(100).hangUp(); }, true, ErrorCode::NetworkFailed,
            [] { net::overrideReach(net::Reach::None); } },
        { "the network comes", [] { net::overrideReach(net::Reach::None); }, false, ErrorCode::NoNetwork,
            [] { net::overrideReach(net::Reach::Wifi); } },
        { "nobody there", [&] { shop.stop(); }, false },
    };
    for (const auto &[name, prepare, isInDoubt, code, meanwhile] : cases) {
        SCOPED_TRACE(name);
        // Undoes what the previous row left, as one of them ends with no network.
        net::overrideReach(net::Reach::Wifi);
        prepare();
        Heard<Answer> heard;
        service.asynGet<Answer>({ "ask" }, heard);
        // Runs after sending but before the answer is awaited. With "the network goes" the reply
        // is delayed, so the loss of reach hits a request under way and the code stays
        // NetworkFailed. With "the network comes" the request was already turned down, and the
        // later Wifi does not change that.
        meanwhile();
        const Answer answer = heard.next();
        EXPECT_EQ(isOutcomeUnknown(answer), isInDoubt);
        EXPECT_EQ(answer.errorCode, code);
    }
}

TEST_F(Request, silentServerEndsInATimeOut)
{
    Configuration::overlay(Value::dictionary({ { "request_timeout", 0.2 } }));
    // The reply is held and not released, so only the time-out of 0.2 seconds can end the request.
    shop.on("ask").body(Hello).hold();
    EXPECT_EQ(get().error, net::Failure::TimedOut);
}

TEST_F(Request, refusedRequestIsRepeatedAsItWas)
{
    // Both refusals make the service sign and send again, so the post goes out three times: two
    // refusals and the final Hello.
    shop.on("post").error(ErrorCode::BadSignature);
    shop.on("post").error(ErrorCode::BadTime);
    shop.on("post").body(Hello);
    shop.on("ask").body(Hello);

    Heard<Answer> heard;
    const net::FormPart photo { "photo", "pixels", "a.jpg", "image/jpeg" };
    // Another request is sent right after this one. The repeated post must still carry its own
    // method, parameters, tail and photo, and nothing of the later call.
    service.asynPost<Answer>(
        { .action = "post", .params = { { "id", 7 } }, .tail = { { "page", 2 } }, .form = { photo } }, heard);
    get();

    EXPECT_EQ(heard.next().word, "hello");
    const sampleshop::Request repeated = lastRequest("post");
    EXPECT_EQ(sent("post").size(), 3);
    EXPECT_EQ(repeated.method, "POST");
    EXPECT_EQ(repeated.value("id"), "7");
    // The tail stays behind the signed fields after signing again as well.
    EXPECT_TRUE(repeated.address.endsWith("&page=2"));
    EXPECT_EQ(repeated.files.value(0).bytes, "pixels");
    // The caller hears the final answer only; the refusals in between stay inside the service.
    EXPECT_EQ(heard.count(), 1);
}

TEST_F(Request, permanentIdOfAnotherServerIsReplaced)
{
    UserDefaults::set("PermanentID", "from elsewhere");
    EXPECT_FALSE(get({ "get_config" }).hasError);
    // The server complained once about the foreign id, yet the caller saw no error, and the last
    // request already carries the id stored since.
    EXPECT_EQ(shop.takeComplaints().size(), 1);
    EXPECT_EQ(lastRequest("get_config").value("permanent_id"), Client::permanentId());
}

TEST_F(Request, tenRefusalsInARowEndInSilenceUntilAnotherReplyComes)
{
    Heard<Answer> heard;
    // Thirteen refusals are spent as 11 + 1 + 1. The first call is sent once and repeated ten
    // times, the second is sent once and not repeated. The last refusal is left for the end of the
    // test.
    shop.on("ask").error(ErrorCode::BadSignature).times(13);
    service.asynGet<Answer>({ "ask" }, heard);
    // No callback comes after the tenth repeat, so the test waits until the service is idle.
    ASSERT_TRUE(comesToRest());
    EXPECT_EQ(sent("ask").size(), 11);

    service.asynGet<Answer>({ "ask" }, heard);
    ASSERT_TRUE(comesToRest());
    EXPECT_EQ(sent("ask").size(), 12);
    EXPECT_EQ(heard.count(), 0);

    get({ "get_config" });
    shop.on("ask").body(Hello);
    // Meets the thirteenth refusal first and gets Hello only by repeating. That works because the
    // good reply to get_config has set the count of refusals back.
    EXPECT_EQ(get().word, "hello");
}

TEST_F(Request, aChangeIsNotSignedAgainForAnotherCustomerOrServer)
{
    // A repeat is allowed if the same customer logs in again or logs out, but not if somebody else
    // has logged in or the server has changed: the change would then be made in the wrong name or
    // place.
    const struct {
        int refusal;
        std::function<void()> meanwhile;
        bool isRepeated;
    } cases[] = {
        { ErrorCode::BadSignature, [&] { logIn("lin"); }, true },
        { ErrorCode::BadSignature, [] { VLUserInfo::sharedUserInfo().clearUserInfo(); }, true },
        { ErrorCode::BadSignature, [&] { logIn("new"); }, false },
        { ErrorCode::BadTime, [&] { logIn("new"); }, false },
        { ErrorCode::BadSignature, [&] { Utilities::setupPrefixsWith(shop.outsideAddress("/index.php")); }, false },
    };
    for (int index = 0; const auto &[refusal, meanwhile, isRepeated] : cases) {
        SCOPED_TRACE(index++);
        logIn("lin");
        // A row without a repeat leaves its Hello unused. Without clearing, the next row would get
        // that reply in place of its refusal.
        shop.clearFaults();
        shop.on("buy").error(refusal);
        const auto second = shop.on("buy").body(Hello);
        Heard<Answer> heard;
        service.asynGet<Answer>({ "buy" }, heard);
        // The refusal is still on its way here, so the service has to compare the session at
        // sending with the one it finds when the refusal arrives.
        meanwhile();
        // A request that is not repeated ends with an error and not in silence, so the caller can
        // react.
        EXPECT_EQ(heard.next().hasError, !isRepeated);
        EXPECT_EQ(second.hits(), int(isRepeated));
    }
}

TEST_F(Request, cancelWinsAlsoWhileTheReplyIsAssembled)
{
    // The flags are shared and captured by value, so a worker that finishes after the test has
    // returned still finds them alive.
    const auto isAssembled = std::make_shared<std::atomic<bool>>(false);
    const auto isCancelled = std::make_shared<std::atomic<bool>>(false);
    Heard<Answer> heard;
    service.asynGet<Answer>({ "get_config" }, heard, [=](const Value &) {
        *isAssembled = true;
        // Blocks the worker until the value changes, so that cancelling falls exactly between the
        // start and the end of assembling.
        isCancelled->wait(false);
        return Answer();
    });
    EXPECT_TRUE(eventually([&] { return isAssembled->load(); }));
    // Called only once assembling has begun: the reply has arrived by then, and dropping the
    // network request alone would not keep the callback silent.
    service.cancelService();
    *isCancelled = true;
    isCancelled->notify_all();

    runFor(QuietSeconds);
    EXPECT_EQ(heard.count(), 0);
}

TEST_F(Request, serviceThatGoesEndsOnlyWhatIsAwaited)
{
    Heard<Answer> heard;
    {
        AnyService passing;
        passing.asynGet<Answer>({ "get_config" }, heard);
        // The refusal forces a second signing and sending, which happens when the service may
        // already be gone. The channel reaches the log all the same, because a request with an
        // empty callback is not tied to the life of its service.
        shop.on("app_arouse").error(ErrorCode::BadSignature);
        passing.asynGet<Answer>({ "app_arouse", { { "arouse_union_id", "7" } } }, {});
    }
    EXPECT_TRUE(eventually([&] { return shop.logs().channels == QStringList { "7" }; }));
    EXPECT_EQ(heard.count(), 0);
}

TEST_F(Request, callbackMayDestroyItsService)
{
    auto owned = std::make_unique<AnyService>();
    // Not bound to a receiver, so the service may vanish inside its own callback. The second
    // request is then still open, and its reply must not touch the destroyed service.
    const auto destroy = Action<const Answer &>::unowned([&](const Answer &) { owned.reset(); });
    owned->asynGet({ "get_config" }, destroy);
    owned->asynGet({ "get_time" }, destroy);
    EXPECT_TRUE(eventually([&] { return !owned; }));
}

TEST_F(Request, cachedReplyStandsInForTheSameRequestOfTheSameCustomer)
{
    // The path in the parameter would lead out of the cache folder if it were used in a file name
    // as it stands. The count of files at the end shows that the entry landed inside.
    const ServiceCall call { .action = "ask", .params = { { "path", "/../../../../x" } }, .needCache = true };
    logIn("lin");
    shop.on("ask").body(Hello);
    shop.on("ask").error(7);
    get(call);
    // A refusal is a real answer: it is handed over although a good reply is cached, and it does
    // not overwrite that reply.
    EXPECT_EQ(get(call).errorCode, 7);
    shop.stop();

    const Answer stored = get(call);
    EXPECT_EQ(stored.word, "hello");
    EXPECT_FALSE(stored.hasError);
    // The missing address is how a caller can tell a cached reply from a fresh one, as hasError is
    // false for both.
    EXPECT_TRUE(stored.originalURL.isNull());
    // Different parameters do not match the entry, and the same call without needCache does not
    // look for it.
    EXPECT_TRUE(get({ .action = "ask", .needCache = true }).hasError);
    EXPECT_TRUE(get({ call.action, call.params }).hasError);

    logIn("new");
    EXPECT_TRUE(get(call).hasError);
    VLUserInfo::sharedUserInfo().clearUserInfo();
    EXPECT_TRUE(get(call).hasError);

    Files::flush();
    // Of all these calls only the first one had a reply worth keeping, hence one file. Flushing
    // first makes sure that pending writes are done.
    EXPECT_EQ(QDir(Files::caches() + "/Velora/dataCache").entryList(QDir::Files).size(), 1);
}

TEST_F(Request, anotherServerGetsNoTokenAndInheritsNoCachedReply)
{
    const ServiceCall call { .action = "ask", .needCache = true };
    // One reply is cached for the guest and one for the customer who logs in between the two
    // calls.
    shop.on("ask").body(Hello).times(2);
    get(call);
    logIn("lin");
    get(call);
    Files::flush();

    // From here on no server answer is usable, so any word that arrives must come from the cache.
    shop.on("ask").status(502).always();
    Utilities::setupPrefixsWith(shop.outsideAddress("/index.php"));
    EXPECT_TRUE(get(call).hasError);
    EXPECT_FALSE(lastRequest("ask").has("token_id"));

    Utilities::setupPrefixsWith(shop.address("/index.php"));
    // The token and the cached reply belong to the first server and are back as soon as it is
    // chosen again.
    EXPECT_EQ(get(call).word, "hello");
    EXPECT_TRUE(lastRequest("ask").has("token_id"));
}

// A refusal means that nothing was done, so the call is signed and sent again. A lost reply may
// mean that it was done, so there is no third sending and the cart holds one piece, not two. The
// method is GET, so it cannot serve to decide whether repeating is harmless.
TEST_F(Request, whatChangesSomethingArrivesOnceThoughItsReplyIsLost)
{
    const ServiceCall call { "add_cart", { { "product_id", "1043" } } };
    logIn("new");
    shop.on("add_cart").error(ErrorCode::BadSignature);
    shop.on("add_cart").hangUp().always();
    EXPECT_TRUE(get(call).isNetworkFailure());
    EXPECT_EQ(sent("add_cart").size(), 2);
    EXPECT_EQ(lastRequest("add_cart").method, "GET");
    EXPECT_EQ(shop.cart("new").value(0).count, 1);

    shop.on("list_cart").hangUp();
    Heard<Answer> read;
    // Reading changes nothing, so asynRead may repeat after the lost reply and the caller sees no
    // error.
    service.asynRead<Answer>({ "list_cart" }, read);
    EXPECT_FALSE(read.next().hasError);
}

TEST_F(Request, replyThatOutlastsALogoutIsNotCachedForTheGuest)
{
    const ServiceCall call { .action = "ask", .needCache = true };
    logIn("lin");
    shop.on("ask").body(Hello);
    Heard<Answer> heard;
    service.asynGet<Answer>(call, heard);
    // The customer is gone before the reply arrives. Storing it under the customer of that moment
    // would show the guest someone else's data.
    VLUserInfo::sharedUserInfo().clearUserInfo();
    heard.next();

    shop.stop();
    EXPECT_TRUE(get(call).hasError);
}

TEST_F(Request, debugLinesHoldNoSecret)
{
    logIn("lin");
    shop.on("ask").body(Hello);
    setVerbose(true);
    testing::internal::CaptureStderr();
    get({ "ask", { { "password", "velora1" } } });
    const QString lines = QString::fromStdString(testing::internal::GetCapturedStderr());

    // Proves that lines were captured at all; on empty output the two checks below would pass
    // without meaning anything.
    EXPECT_TRUE(lines.contains("action=ask"));
    EXPECT_FALSE(lines.contains("velora1"));
    EXPECT_FALSE(lines.contains(VLUserInfo::sharedUserInfo().tokenId));
}

TEST_F(Request, blockFrontHandsOverDictionariesAndIsSilentOnFailure)
{
    const auto ask = [] { return await<Value>([](auto done) { VLMLService::addRequestWithAction("ask", {}, done); }); };
    shop.on("ask").error(ErrorCode::BadSignature);
    shop.on("ask").body(Hello);
    shop.on("ask").error(7);
    shop.on("ask").body("[1]");
    // Three calls use up four replies, since the first one is refused for its signature and
    // repeated. A refusal with code 7 is handed over as a dictionary, while a list arrives as an
    // empty value.
    EXPECT_EQ(ask()["word"].text(), "hello");
    EXPECT_EQ(ask()["errorCode"].integer(), 7);
    EXPECT_FALSE(ask());

    shop.on("ask").status(500);
    // The responder gets the only strong reference. Once the weak one expires, the responder is
    // destroyed, which shows that the failed request ended without calling it.
    auto captured = std::make_shared<int>();
    const std::weak_ptr<int> watched = captured;
    VLMLService::addRequestWithAction(
        "ask", {}, VLMLService::Responder::unowned([captured = std::move(captured)](const Value &) { ADD_FAILURE(); }));
    EXPECT_TRUE(eventually([&] { return watched.expired(); }));
}

TEST_F(Request, blockFrontSendsAnAddressOnceWhileSomebodyWaitsForIt)
{
    const QString address = VLOldService::assembledUrl({ "get_config" });
    Heard<Value> first, second;
    // The receiver dies at the end of this statement. Nobody waits for this request any more, so
    // it must not keep the next one for the same address from being answered.
    VLMLService::addRequest(address, { make<Object>().get(), [] {} });
    VLMLService::addRequest(address, first);
    VLMLService::addRequest(address, second);

    EXPECT_TRUE(first.next().isDictionary());
    runFor(QuietSeconds);
    // The address was already under way for a living receiver, so the second one is dropped and
    // not served along with the first.
    EXPECT_EQ(second.count(), 0);
}
