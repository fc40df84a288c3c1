/*
 * Settles once, from the call, who is asking, under which root and with which picture size, and
 * then applies this to the prices and picture addresses that shapes ask for.
 */
#include "sampleshop/shapes/viewer.h"

#include "sampleshop/catalogue/covers.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

Viewer::Viewer(World &world, const Call &call)
    : world(world)
    , customer(world.caller(call))
    , root(call.root())
    , pictureSize(call.text("img_size"))
{
}

Quote Viewer::quote(const Item &item) const
{
    return world.quote(item, customer);
}

QString Viewer::picture(const Item &item, int view) const
{
    return root + Covers::pathOf(item, pictureSize, view);
}

QString Viewer::picture(const QString &name) const
{
    return root + Covers::pathOf(name);
}

}
