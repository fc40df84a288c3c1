#pragma once

#include "base/value.h"
#include "core/request/service_call.h"
#include "graphics/image.h"
#include "services/share/weibo_accounts.h"

// A post. Each service takes one of the two forms of its picture; both may be missing.
struct WeiboPost {
    QString text;
    graphics::Image picture = {};
    QString pictureUrl = {};
};

enum class PostOutcome {
    Posted,
    Failed, // The service has refused it, or nothing has left the device.
    Unknown, // Its answer hasn't come through.
};

// Talks to one microblog, a request at a time, and keeps its entry of WeiboAccounts up to date.
// Hosts, ids and secrets are the configuration's "outside".
class VLWeiBoEngine : public Object {
public:
    static Ref<VLWeiBoEngine> forService(Weibo service);
    static QString redirectAddress(); // Where an authorisation ends.

    virtual QString authorizeAddress() const = 0;

    // Exchanges the code for a token, and asks whose that is. `done` hears whether it has brought an account.
    void getAccessTokenWithCode(const QString &code, Action<bool> done);
    // Refreshes the stored name and picture, or forgets a token that is rejected. Without a reply it counts as valid.
    void checkAccessToken(Action<bool> done);
    virtual void postWeibo(const WeiboPost &post, Action<PostOutcome> done) = 0;

protected:
    using Answer = Action<const net::Response &>;

    VLWeiBoEngine(Weibo service, const char *section, const char *exchangePath);

    const WeiboAccount &account() const { return WeiboAccounts::shared().at(service_); }
    QString setting(const char *key) const;
    QString authorizeAddressAt(const char *path) const;
    net::Request getRequest(const char *path, const Params &params) const;
    net::Request postRequest(const char *path, const Params &params) const;
    void send(const net::Request &request, Answer answer);

private:
    virtual std::optional<WeiboAccount> accountGrantedBy(const QByteArray &reply) const = 0; // None: nothing changes.
    virtual net::Request userInfoRequest() const = 0;
    virtual WeiboAccount accountDescribedBy(const Value &reply) const = 0; // A blank one after a rejection.

    const Weibo service_;
    const QString section_;
    const char *const exchangePath_;
    net::Pending transfer_;
};
