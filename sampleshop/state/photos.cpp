#include "sampleshop/state/photos.h"

#include "sampleshop/routes.h"
#include "sampleshop/state/guarded_world.h"

namespace sampleshop {

QString keepPhoto(World &world, const QByteArray &jpeg)
{
    const QString path = "/photo/" + idText(world.newId()) + ".jpg";
    world.photos[path] = jpeg;
    return path;
}

static Reply servePhoto(const Visit &visit)
{
    const QByteArray jpeg = visit.world.with([&](World &world) { return world.photos.value(visit.request.path); });
    return jpeg.isEmpty() ? Reply::failure(404) : Reply::file(jpeg, "image/jpeg");
}

static const Route photos("/photo/", servePhoto);

}
