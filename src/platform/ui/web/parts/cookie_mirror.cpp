/*
 * Carries cookie changes both ways between net::Cookies and the web engine. update() compares the
 * program's cookies with `mirrored_` and sends the differences; the engine's signals bring back
 * what pages and replies have changed. Since the engine also reports what was sent to it,
 * `awaitedEchoes_` keeps those reports from counting as news, and removals are held back briefly
 * in case a replacement follows.
 */
#include "ui/web/parts/cookie_mirror.h"

#include "base/notices.h"
#include "net/cookies.h"

#include <QUrl>
#include <QWebEngineCookieStore>

namespace ui::web {

constexpr int ReplacementMilliseconds = 50;

// The result refers to `cookie` and must not outlive it. Same identifier means same name, domain
// and path; the value may differ.
static auto isVersionOf(const QNetworkCookie &cookie)
{
    return [&cookie](const QNetworkCookie &other) { return other.hasSameIdentifier(cookie); };
}

CookieMirror::CookieMirror(QWebEngineCookieStore &store)
    : store_(store)
{
    removalTimer_.setSingleShot(true);
    removalTimer_.callOnTimeout([this] { finishRemovals(); });
    // With the timer as their context, the connections end with this object.
    QObject::connect(&store, &QWebEngineCookieStore::cookieAdded, &removalTimer_,
        [this](const QNetworkCookie &cookie) { engineDidAdd(cookie); });
    QObject::connect(&store, &QWebEngineCookieStore::cookieRemoved, &removalTimer_,
        [this](const QNetworkCookie &cookie) { engineDidRemove(cookie); });
    observe(net::Cookies::didChange, { this, &CookieMirror::update });
    update();
}

void CookieMirror::update()
{
    const QList<QNetworkCookie> cookies = net::Cookies::all();
    for (QNetworkCookie old : std::as_const(mirrored_)) {
        if (std::ranges::none_of(cookies, isVersionOf(old))) {
            // deleteCookie() would also take the cookies of that name in wider domains and paths.
            old.setExpirationDate(QDateTime::fromSecsSinceEpoch(1));
            send(old);
        }
    }
    for (const QNetworkCookie &cookie : cookies) {
        // Compares whole cookies, so a new value or expiry date is sent too.
        if (!mirrored_.contains(cookie)) {
            removals_.removeIf(isVersionOf(cookie));
            awaitedEchoes_.append(cookie);
            send(cookie);
        }
    }
    mirrored_ = cookies;
}

void CookieMirror::send(QNetworkCookie cookie)
{
    // ".example.com" is sent with its domain, for the host example.com; plain "example.com" loses
    // its domain and stays with that one host.
    const bool coversSubdomains = cookie.domain().startsWith('.');
    QUrl origin;
    origin.setScheme(cookie.isSecure() ? "https" : "http");
    origin.setHost(cookie.domain().mid(coversSubdomains ? 1 : 0));
    if (!coversSubdomains)
        cookie.setDomain({}); // A cookie that names its domain always covers them.
    store_.setCookie(cookie, origin);
}

void CookieMirror::engineDidAdd(const QNetworkCookie &cookie)
{
    removals_.removeIf(isVersionOf(cookie));
    const auto echo = std::ranges::find_if(awaitedEchoes_,
        [&](const QNetworkCookie &sent) { return sent.hasSameIdentifier(cookie) && sent.value() == cookie.value(); });
    if (echo != awaitedEchoes_.end()) {
        // If A, B and C are awaited and B comes, A and B are both struck off.
        awaitedEchoes_.erase(awaitedEchoes_.begin(), echo + 1); // Echoes keep their order: the rest was refused.
        return;
    }
    // Noted before net::Cookies hears of it, so that an update() brought on by the change finds
    // nothing to send back.
    mirrored_.removeIf(isVersionOf(cookie));
    mirrored_.append(cookie);
    net::Cookies::set(cookie);
}

void CookieMirror::engineDidRemove(const QNetworkCookie &cookie)
{
    // The engine is only making room for a cookie that update() has sent.
    if (std::ranges::any_of(awaitedEchoes_, isVersionOf(cookie)))
        return;
    removals_.append(cookie);
    // Starts over with each removal, so a series is handled together once it has paused for 50
    // milliseconds.
    removalTimer_.start(ReplacementMilliseconds);
}

void CookieMirror::finishRemovals()
{
    update(); // Spares what a reply has set anew in the meantime.
    for (const QNetworkCookie &cookie : std::exchange(removals_, {})) {
        mirrored_.removeIf(isVersionOf(cookie));
        net::Cookies::remove(cookie);
    }
}

}
