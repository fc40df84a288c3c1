/*
 * Simulates what a device would get from its surroundings. Settings and offers go into one shared
 * state for other device code to read, while links, pushes and shakes are sent out as notices. The
 * state has no lock, so it belongs to the main thread.
 */
#include "device/stand_ins.h"

#include "base/notices.h"
#include "device/desktop.h"

#include <QGuiApplication>

namespace device {

bool hasDesktop()
{
    return qGuiApp && QGuiApplication::platformName() != "offscreen";
}

StandInState &standInState()
{
    Q_ASSERT(isMainThread());
    // Never deleted, so it can still be used while the program's static objects are being
    // destroyed.
    static auto *const state = new StandInState;
    return *state;
}

QStringList StandIns::record()
{
    return standInState().record;
}

void StandIns::install(const QString &scheme)
{
    standInState().installedSchemes.insert(scheme.toLower());
}

void StandIns::sendLink(const QString &link, const QString &sender)
{
    notify(linkDidArrive, Value::dictionary({ { "link", link }, { "sender", sender } }));
}

void StandIns::sendPush(const Value &payload)
{
    notify(pushDidArrive, payload);
}

void StandIns::offerPhoto(const graphics::Image &image)
{
    standInState().offeredPhoto = image;
}

void StandIns::offerPhotoFile(const QString &path)
{
    standInState().offeredFile = path;
}

void StandIns::allowPhotos(bool allowed)
{
    standInState().arePhotosAllowed = allowed;
}

bool StandIns::allowsPhotos()
{
    return standInState().arePhotosAllowed;
}

void StandIns::connectCamera(bool connected)
{
    standInState().hasCamera = connected;
}

void StandIns::allowCalls(bool allowed)
{
    standInState().canDial = allowed;
}

bool StandIns::allowsCalls()
{
    return standInState().canDial;
}

void StandIns::say(const QString &words)
{
    // The lock keeps the listener alive through the call, even if the call replaces it. Without a
    // listener the words are dropped.
    if (const auto listener = standInState().listener.lock())
        (*listener)(words);
}

void StandIns::shake()
{
    notify(didShake);
}

}
