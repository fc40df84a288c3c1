/*
 * Keeps uploaded pictures in the world's memory and serves them under "/photo/". The path given
 * out by `keepPhoto` is also the key by which `servePhoto` finds the bytes.
 */
#include "sampleshop/state/photos.h"

#include "sampleshop/routes.h"
#include "sampleshop/state/guarded_world.h"

namespace sampleshop {

QString photoType(const QByteArray &bytes)
{
    if (bytes.startsWith("\xFF\xD8\xFF"))
        return "image/jpeg";
    return bytes.startsWith("\x89PNG") ? "image/png" : QString();
}

QString keepPhoto(World &world, const QByteArray &bytes)
{
    // The ending is ".jpg" even for a PNG; the type sent comes from the bytes.
    const QString path = "/photo/" + idText(world.newId()) + ".jpg";
    world.photos[path] = bytes;
    return path;
}

static Reply servePhoto(const Visit &visit)
{
    const QByteArray bytes = visit.world.with([&](World &world) { return world.photos.value(visit.request.path); });
    const QString type = photoType(bytes);
    // An unknown path yields empty bytes and so a 404.
    return bytes.isEmpty() ? Reply::failure(404) : Reply::file(bytes, type.isNull() ? "image/jpeg" : type);
}

static const Route photos("/photo/", servePhoto);

}
