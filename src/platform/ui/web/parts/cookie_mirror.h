#pragma once

#include "base/object.h"

#include <QNetworkCookie>
#include <QTimer>

class QWebEngineCookieStore;

namespace ui::web {

// Keeps the engine's cookies equal to net::Cookies, whichever side changes them.
class CookieMirror : public Object {
public:
    explicit CookieMirror(QWebEngineCookieStore &store);

    void update(); // From net::Cookies to the engine.

private:
    void send(QNetworkCookie cookie);
    void engineDidAdd(const QNetworkCookie &cookie);
    void engineDidRemove(const QNetworkCookie &cookie);
    void finishRemovals();

    QWebEngineCookieStore &store_;
    QList<QNetworkCookie> mirrored_; // The cookies of net::Cookies that the engine has, too.
    QList<QNetworkCookie> awaitedEchoes_; // The engine reports what we send it like any change, only later.
    QList<QNetworkCookie> removals_; // The engine replaces a cookie by removing it, then adding it.
    QTimer removalTimer_; // The engine lives in real time, whatever the Clock does.
};

}
