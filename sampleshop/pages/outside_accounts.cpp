#include "sampleshop/checks/journal.h"
#include "sampleshop/json.h"
#include "sampleshop/pages/page.h"
#include "sampleshop/routes.h"
#include "sampleshop/settings.h"
#include "sampleshop/state/guarded_world.h"

#include <QCryptographicHash>

// The two microblogs, the wallet's login, and the chat app's login and share. Whatever name is typed on their pages is
// an account. Codes and tokens are that name with a seal, so a client's tokens outlive the sample shop.

namespace sampleshop {
namespace {

struct Microblog {
    QString key; // In paths and settings.
    QString name;
    QString colour;

    QString setting(const char *name) const { return outsideSetting(key, name); }
};

const Microblog Sina { "sina", "新浪微博", "#f5674a" };
const Microblog Tencent { "tencent", "腾讯微博", "#45b3dd" };

QString md5Of(const QString &text)
{
    return QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Md5).toHex();
}

QString accountIdOf(const QString &name)
{
    return QString::number(md5Of(name).left(8).toLongLong(nullptr, 16));
}

QString sealed(const Microblog &blog, const char *purpose, const QString &name)
{
    return name.toUtf8().toHex() + '.' + md5Of(purpose + name + blog.setting("app_secret"));
}

// Null unless this service has given that out.
QString nameIn(const Microblog &blog, const char *purpose, const QString &text)
{
    const QString name = QString::fromUtf8(QByteArray::fromHex(text.section('.', 0, 0).toUtf8()));
    return !name.isEmpty() && text == sealed(blog, purpose, name) ? name : QString();
}

QString callerOf(const Microblog &blog, const Request &request)
{
    return nameIn(blog, "token", request.value("access_token"));
}

// Its form goes to "allow" in the same folder, which redirects.
Html consentForm(const QString &service, const QString &colour, const QString &back, const QString &refusal)
{
    return Html::from("outside/consent",
        { { "service", service }, { "colour", colour }, { "back", back }, { "refuse", back + refusal } });
}

Reply redirectBack(const Request &request, const QString &query)
{
    Reply reply = Reply::failure(302);
    reply.headers["Location"] = request.value("back") + query;
    return reply;
}

Reply authorizePage(const Microblog &blog, const Visit &visit)
{
    const Request &request = visit.request;
    if (request.value("client_id") != blog.setting("app_id") || request.value("response_type") != "code")
        visit.journal.complain(request, "is not from the registered app");
    return pageReply(
        { blog.name, consentForm(blog.name, blog.colour, request.value("redirect_uri"), "?error=access_denied") });
}

Reply grantCode(const Microblog &blog, const Visit &visit)
{
    return redirectBack(visit.request, "?code=" + sealed(blog, "code", visit.request.value("name")));
}

// The name for which the code was granted; null if it is refused.
QString exchangeCode(const Microblog &blog, const Visit &visit)
{
    const Request &request = visit.request;
    if (request.value("client_id") == blog.setting("app_id") && request.value("grant_type") == "authorization_code"
        && request.value("client_secret") == blog.setting("app_secret"))
        return nameIn(blog, "code", request.value("code"));
    visit.journal.complain(request, "is not from the registered app");
    return {};
}

void keepPost(const Visit &visit, const MicroblogPost &post)
{
    visit.world.with([&](World &world) { world.microblogPosts.append(post); });
}

Reply sinaError(int code, const char *words)
{
    Reply reply = Reply::json({ { "error_code", code }, { "error", words } });
    reply.status = 400;
    return reply;
}

Reply sinaToken(const Visit &visit)
{
    const QString name = exchangeCode(Sina, visit);
    if (name.isNull())
        return sinaError(21325, "invalid_grant");
    return Reply::json({ { "access_token", sealed(Sina, "token", name) }, { "uid", accountIdOf(name) } });
}

Reply sinaUser(const Visit &visit)
{
    const QString name = callerOf(Sina, visit.request);
    if (name.isNull() || visit.request.value("uid") != accountIdOf(name))
        return sinaError(21332, "invalid_access_token");
    return Reply::json({ { "screen_name", name }, { "profile_image_url", visit.request.root() + "/faces/50/sina" } });
}

Reply sinaPost(const Visit &visit)
{
    const Request &request = visit.request;
    MicroblogPost post { Sina.key, callerOf(Sina, request), request.value("status"), {}, request.value("url") };
    if (post.author.isNull())
        return sinaError(21332, "invalid_access_token");
    if (!request.files.isEmpty()) { // Beside a picture the text is still escaped.
        post.text = QString::fromUtf8(QByteArray::fromPercentEncoding(post.text.toUtf8()));
        post.picture = request.files.first().bytes;
    }
    keepPost(visit, post);
    return Reply::json({ { "text", post.text } });
}

Reply tencentToken(const Visit &visit)
{
    const QString name = exchangeCode(Tencent, visit);
    const QString form = name.isNull() ? "errorCode=10017&errorMsg=invalid%20code"
                                       : "access_token=" + sealed(Tencent, "token", name)
            + "&openid=" + accountIdOf(name) + "&nick=" + name.toUtf8().toPercentEncoding();
    return Reply::file(form.toUtf8(), "text/plain");
}

Reply answerAsTencent(const Request &request, const std::function<Json(const QString &name)> &answer)
{
    const QString name = callerOf(Tencent, request);
    if (name.isNull() || request.value("openid") != accountIdOf(name)
        || request.value("oauth_consumer_key") != Tencent.setting("app_id"))
        return Reply::json({ { "errcode", 36 }, { "msg", "check sign error" } });
    return Reply::json({ { "errcode", 0 }, { "data", answer(name) } });
}

Reply tencentUser(const Visit &visit)
{
    return answerAsTencent(visit.request, [&](const QString &name) {
        return Json { { "nick", name }, { "head", visit.request.root() + "/faces/tencent" } };
    });
}

Reply tencentPost(const Visit &visit)
{
    return answerAsTencent(visit.request, [&](const QString &name) {
        keepPost(visit, { Tencent.key, name, visit.request.value("content"), {}, visit.request.value("pic_url") });
        return Json::object();
    });
}

// Everybody looks the same, in any size.
Reply microblogFace(const Visit &)
{
    Reply reply = Reply::failure(302);
    reply.headers["Location"] = "/img/microblog-face.png";
    return reply;
}

Reply walletLoginPage(const Visit &visit)
{
    const Request &request = visit.request;
    const QString back = request.value("return_url");
    const QString query = QString("partner=%1&return_url=%2&service=%3")
                              .arg(outsideSetting("alipay", "partner"), back, request.value("service"));
    if (request.value("sign") != md5Of(query + outsideSetting("alipay", "key")))
        visit.journal.complain(request, "is wrongly signed");
    return pageReply({ "支付宝", consentForm("支付宝", "var(--blue)", back, "?is_success=F") });
}

Reply grantWalletLogin(const Visit &visit)
{
    return redirectBack(visit.request, "?is_success=T&user_id=2088" + accountIdOf(visit.request.value("name")));
}

Reply weChatLoginPage(const Visit &visit)
{
    const QString back = "velora://wechat/auth?state=" + visit.request.value("state").toUtf8().toPercentEncoding();
    const QString refusal = "&errCode=-4";
    return pageReply({ "微信登录", consentForm("微信", "var(--green)", back, refusal), back + refusal });
}

Reply grantWeChatLogin(const Visit &visit)
{
    return redirectBack(visit.request, "&errCode=0&code=" + visit.request.value("name").toUtf8().toPercentEncoding());
}

Reply weChatSharePage(const Visit &visit)
{
    const Request &request = visit.request;
    const auto answer = [](int code) { return "velora://wechat/share?errCode=" + QString::number(code); };
    const Html body = Html::from("outside/chat_share",
        { { "title", request.value("title") }, { "url", request.value("url") }, { "send", answer(0) },
            { "cancel", answer(-2) } });
    return pageReply({ request.value("scene") == "1" ? "分享到朋友圈" : "发送给朋友", body, answer(-2) });
}

Route outsideRoute(const QString &path, Route::Answer answer, const QString &names = {})
{
    Parameters parameters;
    for (const QString &name : names.split(' ', Qt::SkipEmptyParts))
        parameters.append(optional(name, name == "pic" ? Kind::File : Kind::Text, Place::Either));
    return { path, answer, parameters, Site::Outside };
}

// These sites refuse a missing parameter in their own words, so only the names are declared.
const QString Authorizing = "client_id response_type redirect_uri";
const QString Consenting = "back name";
const QString Exchanging = "grant_type client_id client_secret code redirect_uri";
const QString TencentCaller = "oauth_consumer_key oauth_version scope format clientip access_token openid";

const Route outsideAccountRoutes[] = {
    outsideRoute(
        "/sina/oauth2/authorize", [](const Visit &visit) { return authorizePage(Sina, visit); },
        Authorizing + " display"),
    outsideRoute(
        "/sina/oauth2/allow", [](const Visit &visit) { return grantCode(Sina, visit); }, Consenting),
    outsideRoute("/sina/oauth2/access_token", sinaToken, Exchanging),
    outsideRoute("/sina/2/users/show.json", sinaUser, "access_token uid"),
    outsideRoute("/sina/2/statuses/update.json", sinaPost, "access_token status"),
    outsideRoute("/sina/2/statuses/upload.json", sinaPost, "access_token status pic"),
    outsideRoute("/sina/2/statuses/upload_url_text.json", sinaPost, "access_token status url"),
    outsideRoute(
        "/tencent/cgi-bin/oauth2/authorize", [](const Visit &visit) { return authorizePage(Tencent, visit); },
        Authorizing),
    outsideRoute(
        "/tencent/cgi-bin/oauth2/allow", [](const Visit &visit) { return grantCode(Tencent, visit); }, Consenting),
    outsideRoute("/tencent/cgi-bin/oauth2/access_token", tencentToken, Exchanging),
    outsideRoute("/tencent/api/user/info", tencentUser, TencentCaller),
    outsideRoute("/tencent/api/t/add", tencentPost, TencentCaller + " content"),
    outsideRoute("/tencent/api/t/add_pic_url", tencentPost, TencentCaller + " content pic_url"),
    outsideRoute("/faces/", microblogFace),
    outsideRoute("/alipay/gateway.do", walletLoginPage, "partner return_url service sign sign_type"),
    outsideRoute("/alipay/allow", grantWalletLogin, Consenting),
    outsideRoute("/weixin/login.html", weChatLoginPage, "appid scope state"),
    outsideRoute("/weixin/allow", grantWeChatLogin, Consenting),
    outsideRoute("/weixin/share.html", weChatSharePage, "appid scene title description url"),
};

}
}
