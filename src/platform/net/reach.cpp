/*
 * Keeps the state of the connection as two values under one mutex: the desktop's word, and an
 * override that wins while it is set. The first reach() sets off the watching of the desktop;
 * until that reports, the answer is Wifi unless overridden.
 */
#include "net/reach.h"

#include "base/files.h"
#include "base/notices.h"

#include <QNetworkInformation>

#include <mutex>

namespace net {

static std::mutex mutex;
static Reach desktopReach = Reach::Wifi;
static std::optional<Reach> overriddenReach;

template <class Part>
static void change(Part &part, Part value)
{
    std::unique_lock lock(mutex);
    const Reach before = overriddenReach.value_or(desktopReach);
    part = value;
    // Under an override of None, a desktop that goes offline changes nothing for callers, so
    // nobody is notified.
    const bool isChanged = overriddenReach.value_or(desktopReach) != before;
    // A listener may call reach(), which would deadlock on a mutex still held.
    lock.unlock();
    if (isChanged)
        notify(reachDidChange);
}

static void watchDesktop()
{
    // Only a desktop's own word counts: Qt's other sources call a container offline although its servers answer.
    if (Files::hasOwnHome() || !QNetworkInformation::loadBackendByName(u"networkmanager"))
        return;
    const auto *desktop = QNetworkInformation::instance();
    const auto update = [desktop] {
        // Only a definite Disconnected counts; an unknown state passes for online.
        const bool isOffline = desktop->reachability() == QNetworkInformation::Reachability::Disconnected;
        change(desktopReach, isOffline ? Reach::None : Reach::Wifi);
    };
    QObject::connect(desktop, &QNetworkInformation::reachabilityChanged, desktop, update);
    update();
}

Reach reach()
{
    static std::once_flag watching;
    std::call_once(watching, onMainThread, watchDesktop);
    const std::scoped_lock lock(mutex);
    return overriddenReach.value_or(desktopReach);
}

void overrideReach(std::optional<Reach> reach)
{
    change(overriddenReach, reach);
}

}
