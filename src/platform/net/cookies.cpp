/*
 * Keeps the cookies in one jar behind a mutex and mirrors the lasting ones in a text file. Qt's
 * network managers reach it through a Handle, the rest of the program through Cookies, and edits
 * from both pass through Jar::change, which saves them and posts one notice to the main thread.
 */
#include "net/cookies.h"

#include "base/files.h"
#include "base/notices.h"
#include "net/cookie_jar.h"

#include <QDateTime>
#include <QNetworkCookieJar>

#include <atomic>
#include <mutex>

namespace net {
namespace {

// Qt knows the rules for domains, paths and expiry.
struct Rules : QNetworkCookieJar {
    using QNetworkCookieJar::allCookies;
    using QNetworkCookieJar::setAllCookies;
};

class Jar {
public:
    static Jar &shared()
    {
        static auto *const jar = new Jar;
        return *jar;
    }

    QList<QNetworkCookie> all()
    {
        const std::scoped_lock lock(mutex_);
        QList<QNetworkCookie> cookies = rules_.allCookies();
        // The rules may still hold cookies that have expired since they were set.
        cookies.removeIf([now = QDateTime::currentDateTimeUtc()](const QNetworkCookie &cookie) {
            return !cookie.isSessionCookie() && cookie.expirationDate() < now;
        });
        return cookies;
    }

    QList<QNetworkCookie> forUrl(const QUrl &url)
    {
        const std::scoped_lock lock(mutex_);
        return rules_.cookiesForUrl(url);
    }

    void change(const std::function<void(Rules &)> &edit)
    {
        const std::scoped_lock lock(mutex_);
        const QList<QNetworkCookie> before = rules_.allCookies();
        // Runs under the lock, which isn't recursive, so an edit must not call the jar.
        edit(rules_);
        // Setting a cookie again moves it to the end, so the contents are compared without their
        // order.
        if (std::ranges::is_permutation(before, rules_.allCookies()))
            return;
        save();
        // Until announce has run, further changes are covered by the notice that is already on its
        // way.
        if (!isAnnounced_.exchange(true))
            onMainThread([this] { announce(); });
    }

private:
    Jar()
    {
        for (const QByteArray &line : saved_.split('\n')) {
            for (const QNetworkCookie &cookie : QNetworkCookie::parseCookies(line))
                rules_.insertCookie(cookie);
        }
    }

    void save()
    {
        QByteArray lines;
        for (const QNetworkCookie &cookie : rules_.allCookies()) {
            if (!cookie.isSessionCookie())
                lines += cookie.toRawForm() + '\n';
        }
        // Session cookies aren't in the text, so a change to them alone writes nothing.
        if (std::exchange(saved_, lines) != lines)
            Files::writeLater(path_, lines);
    }

    void announce()
    {
        // Cleared before the notice, so that a change made by a listener is announced too.
        isAnnounced_ = false;
        notify(Cookies::didChange);
    }

    std::mutex mutex_;
    Rules rules_;
    const QString path_ = Files::documents() + "/cookies.txt";
    // Must stay behind path_, from which it reads, as members are initialized in this order.
    QByteArray saved_ = Files::read(path_);
    std::atomic<bool> isAnnounced_ = false;
};

// Holds no cookies of its own, so a manager can delete its handle while the jar lives on.
struct Handle : QNetworkCookieJar {
    QList<QNetworkCookie> cookiesForUrl(const QUrl &url) const override { return Jar::shared().forUrl(url); }

    bool setCookiesFromUrl(const QList<QNetworkCookie> &cookies, const QUrl &url) override
    {
        bool isAnySet = false;
        Jar::shared().change([&](Rules &rules) { isAnySet = rules.setCookiesFromUrl(cookies, url); });
        return isAnySet;
    }
};

}

QNetworkCookieJar *newCookieJarHandle()
{
    return new Handle;
}

QList<QNetworkCookie> Cookies::all()
{
    return Jar::shared().all();
}

void Cookies::set(const QNetworkCookie &cookie)
{
    Jar::shared().change([&](Rules &rules) { rules.insertCookie(cookie); });
}

void Cookies::remove(const QNetworkCookie &cookie)
{
    Jar::shared().change([&](Rules &rules) { rules.deleteCookie(cookie); });
}

void Cookies::clear()
{
    Jar::shared().change([](Rules &rules) { rules.setAllCookies({}); });
}

}
