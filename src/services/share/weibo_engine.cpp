/*
 * Authorises the customer at one of two microblogs, looks up the account and publishes posts. The
 * base class runs the common flow: it exchanges a code for a token, stores the account in
 * WeiboAccounts, then asks for name and picture and stores those. The two subclasses supply the
 * paths and fields and read the replies, since the services differ in both. No engine keeps a
 * token of its own; account() looks into the shared store at each use, so a new token must be
 * stored before the next request is built.
 */
#include "services/share/weibo_engine.h"

#include "base/configuration.h"
#include "base/text.h"
#include "core/support/links.h"
#include "net/own_address.h"

namespace {

// Unlike the shop, these services expect every reserved character to be escaped.
QString weiboForm(const Params &params)
{
    // Values are escaped but keys go out as they stand, so keys must be plain. A status "a&b"
    // becomes "status=a%26b".
    QStringList pairs;
    for (const auto &[key, value] : params)
        pairs.append(key + '=' + escapeValue(value));
    return pairs.join('&');
}

// Absent unless the service has answered with a dictionary.
Value weiboReplyIn(const net::Response &response)
{
    const Value reply = response.failure == net::Failure::None ? Value::fromJson(response.body) : Value();
    return reply.isDictionary() ? reply : Value();
}

// Tells a refusal from a lost answer. Without a usable reply, the post has failed for certain only
// if the request never left the device; otherwise it may be published already, and posting again
// could double it. With a reply, both the response's own status and the service's verdict must be
// good.
PostOutcome outcomeOf(const net::Response &response, bool (*isAccepted)(const Value &))
{
    const Value reply = weiboReplyIn(response);
    if (!reply)
        return net::isUnsent(response.failure) ? PostOutcome::Failed : PostOutcome::Unknown;
    return response.isOk() && isAccepted(reply) ? PostOutcome::Posted : PostOutcome::Failed;
}

class VLSinaWeiBoEngine : public VLWeiBoEngine {
public:
    VLSinaWeiBoEngine()
        : VLWeiBoEngine(Weibo::Sina, "sina", "/oauth2/access_token")
    {
    }

    QString authorizeAddress() const override { return authorizeAddressAt("/oauth2/authorize") + "&display=mobile"; }

    void postWeibo(const WeiboPost &post, Action<PostOutcome> done) override
    {
        // One judge serves all three ways of posting below. Sina reports a refusal by an
        // "error_code", so a reply without one means success.
        const Answer judge(this, [done](const net::Response &response) {
            done(outcomeOf(response, [](const Value &reply) { return reply["error_code"].isAbsent(); }));
        });
        const Params params { { "access_token", account().accessToken }, { "status", post.text } };
        // A picture takes precedence: if the post has an address as well, that is not sent.
        if (post.picture) {
            // Encoding a JPEG takes time, so it happens in the background. The request is built
            // only afterwards and carries the token stored by then, not the one in `params`.
            inBackground([picture = post.picture] { return picture.jpeg(1); },
                { this, [=, this](const QByteArray &jpeg) { send(uploadRequest(post.text, jpeg), judge); } });
        } else if (!post.pictureUrl.isEmpty()) {
            send(
                postRequest("/2/statuses/upload_url_text.json", params + Params { { "url", post.pictureUrl } }), judge);
        } else {
            send(postRequest("/2/statuses/update.json", params), judge);
        }
    }

private:
    // The service wants the text escaped in here, too.
    net::Request uploadRequest(const QString &text, const QByteArray &jpeg) const
    {
        // Opens a part but leaves its header line unfinished, so that "pic" can add a file name.
        // What follows must supply the blank line before the value, and a line break after it,
        // because a boundary has to start on a line of its own.
        const auto field
            = [](const QByteArray &name) { return "--AaB03x\r\nContent-Disposition: form-data; name=\"" + name + '"'; };
        const QByteArray body = field("access_token") + "\r\n\r\n" + account().accessToken.toUtf8() + "\r\n"
            + field("status") + "\r\n\r\n" + escapeValue(text).toUtf8() + "\r\n" + field("pic")
            + "; filename=\"image.jpg\"\r\nContent-Type: image/jpeg\r\n\r\n" + jpeg + "\r\n--AaB03x--";
        // The boundary named here must match the one in the body, where two dashes precede it.
        // Uploads go to a host of their own, not to "api".
        return { setting("upload") + "/2/statuses/upload.json", "POST",
            { { "Content-Type", "multipart/form-data; boundary=AaB03x" } }, body };
    }

    std::optional<WeiboAccount> accountGrantedBy(const QByteArray &body) const override
    {
        // Anything but a dictionary, such as the empty body passed on after a failed transfer,
        // grants nothing and leaves the stored account alone. A dictionary without token or uid
        // still gives an account, which the caller finds incomplete and replaces by a blank one.
        const Value reply = Value::fromJson(body);
        if (!reply.isDictionary())
            return {};
        return WeiboAccount { .accessToken = reply["access_token"].text(), .userId = reply["uid"].text() };
    }

    net::Request userInfoRequest() const override
    {
        return getRequest(
            "/2/users/show.json", { { "access_token", account().accessToken }, { "uid", account().userId } });
    }

    WeiboAccount accountDescribedBy(const Value &reply) const override
    {
        // A reply without a screen name counts as a rejection: the blank account returned here
        // makes checkAccessToken erase the stored token.
        if (!reply["screen_name"])
            return {};
        QString image = reply["profile_image_url"].text();
        // Asks for a larger picture by changing the size in its path: "/50/" becomes "/180/". The
        // 4 is the length of "/50/"; an address without it stays as it is.
        if (const qsizetype size = image.indexOf("/50/"); size >= 0)
            image.replace(size, 4, "/180/");
        // The result replaces the whole stored entry, so token and user id must be carried over.
        return { account().accessToken, account().userId, reply["screen_name"].text(), image };
    }
};

class VLTCWeiBoEngine : public VLWeiBoEngine {
public:
    VLTCWeiBoEngine()
        : VLWeiBoEngine(Weibo::Tencent, "tencent", "/cgi-bin/oauth2/access_token")
    {
    }

    QString authorizeAddress() const override { return authorizeAddressAt("/cgi-bin/oauth2/authorize"); }

    void postWeibo(const WeiboPost &post, Action<PostOutcome> done) override
    {
        if (post.picture) // This service takes addresses only.
            return onMainThread([done] { done(PostOutcome::Failed); });
        const Answer judge(this, [done](const net::Response &response) {
            // Here the code 0 means success, whereas Sina leaves its error code out.
            done(outcomeOf(response, [](const Value &reply) { return reply["errcode"].integer() == 0; }));
        });
        const Params params = commonFields() + Params { { "content", post.text } };
        if (post.pictureUrl.isEmpty())
            send(postRequest("/api/t/add", params), judge);
        else
            send(postRequest("/api/t/add_pic_url", params + Params { { "pic_url", post.pictureUrl } }), judge);
    }

private:
    // Sent with posts and with the user query alike. The token and the openid are read afresh at
    // each call.
    Params commonFields() const
    {
        return { { "oauth_consumer_key", setting("app_id") }, { "oauth_version", "2.a" }, { "scope", "all" },
            { "format", "json" }, { "clientip", net::ownAddress() }, { "access_token", account().accessToken },
            { "openid", account().userId } };
    }

    // This one reply is a form.
    std::optional<WeiboAccount> accountGrantedBy(const QByteArray &body) const override
    {
        // The value is cut out of the form before it is unescaped, so an escaped '&' in a nickname
        // can't split it: "nick=A%26B" gives "A&B". Trimming keeps a final line break out of the
        // last value.
        const auto value = [form = QString::fromUtf8(body).trimmed()](
                               const char *key) { return unescape(VLFunction::valueForKeyOfRequestBody(key, form)); };
        return WeiboAccount { .accessToken = value("access_token"), .userId = value("openid"), .name = value("nick") };
    }

    net::Request userInfoRequest() const override { return getRequest("/api/user/info", commonFields()); }

    WeiboAccount accountDescribedBy(const Value &reply) const override
    {
        // As with Sina, a blank account makes the caller forget the token.
        if (reply["errcode"].integer() != 0)
            return {};
        // The size is appended to the picture's address as a last path element. An empty address
        // stays empty instead of turning into "/120".
        const QString head = reply.at("data.head").text();
        return { account().accessToken, account().userId, reply.at("data.nick").text(),
            head.isEmpty() ? head : head + "/120" };
    }
};

}

Ref<VLWeiBoEngine> VLWeiBoEngine::forService(Weibo service)
{
    if (service == Weibo::Sina)
        return make<VLSinaWeiBoEngine>();
    return make<VLTCWeiBoEngine>();
}

QString VLWeiBoEngine::redirectAddress()
{
    return Configuration::value("outside.redirect").text();
}

// The path is kept as a bare pointer, so it must outlive the engine, as the literals passed by the
// subclasses do.
VLWeiBoEngine::VLWeiBoEngine(Weibo service, const char *section, const char *exchangePath)
    : service_(service)
    , section_(section)
    , exchangePath_(exchangePath)
{
}

void VLWeiBoEngine::getAccessTokenWithCode(const QString &code, Action<bool> done)
{
    const Params params { { "grant_type", "authorization_code" }, { "client_id", setting("app_id") },
        { "client_secret", setting("app_secret") }, { "code", code }, { "redirect_uri", redirectAddress() } };
    const auto didAnswer = [this, done](const net::Response &response) {
        const auto granted = accountGrantedBy(response.failure == net::Failure::None ? response.body : QByteArray());
        // Both are needed, because the user query that follows sends the token and the user id.
        const bool isWhole = granted && !granted->accessToken.isEmpty() && !granted->userId.isEmpty();
        // Storing comes before checkAccessToken, whose request reads the token from the store. An
        // incomplete grant overwrites the entry with a blank one.
        if (granted)
            WeiboAccounts::shared().set(service_, isWhole ? *granted : WeiboAccount());
        isWhole ? checkAccessToken(done) : done(false);
    };
    send(postRequest(exchangePath_, params), { this, didAnswer });
}

void VLWeiBoEngine::checkAccessToken(Action<bool> done)
{
    // The token is copied when the question is sent, so that the answer can be matched with the
    // account it was asked for.
    const auto didAnswer = [this, done, token = account().accessToken](const net::Response &response) {
        // The customer may have switched accounts meanwhile.
        if (const Value reply = weiboReplyIn(response); reply && account().accessToken == token)
            WeiboAccounts::shared().set(service_, accountDescribedBy(reply));
        // Read again after the update: it is false if the reply has just blanked the account, but
        // still true if no reply came and a token is stored.
        done(!account().accessToken.isEmpty());
    };
    send(userInfoRequest(), { this, didAnswer });
}

QString VLWeiBoEngine::setting(const char *key) const
{
    // For the section "sina" and the key "api", this reads "api" in "outside.sina".
    return Configuration::value("outside." + section_)[key].text();
}

QString VLWeiBoEngine::authorizeAddressAt(const char *path) const
{
    // All four values go into one arg() call, so a "%2" inside one of them isn't taken for a
    // placeholder.
    return QString("%1%2?client_id=%3&response_type=code&redirect_uri=%4")
        .arg(setting("api"), path, setting("app_id"), redirectAddress());
}

net::Request VLWeiBoEngine::getRequest(const char *path, const Params &params) const
{
    return { .url = setting("api") + path + '?' + weiboForm(params), .isRead = true };
}

net::Request VLWeiBoEngine::postRequest(const char *path, const Params &params) const
{
    return { .url = setting("api") + path, .method = "POST", .body = weiboForm(params).toUtf8() };
}

void VLWeiBoEngine::send(const net::Request &request, Answer answer)
{
    // There is room for one transfer, and a second send overwrites the first one's handle. That is
    // why the token check starts only from the answer to the exchange.
    transfer_ = net::send(request, std::move(answer));
}
