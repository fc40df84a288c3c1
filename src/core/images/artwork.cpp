/*
 * Makes images by name from drawing recipes, and registers itself as the source for names. An
 * unknown name gives an empty image.
 */
#include "core/images/artwork.h"

#include "artwork/artwork.h"

using graphics::Image;

void installArtwork()
{
    Image::setSource([](const QString &name) { return artworkWithTitle(name, {}); });
}

Image artworkWithTitle(const QString &name, const QString &title)
{
    const auto recipe = artwork::find(name);
    if (!recipe)
        return {};
    // Holds copies of the recipe and the title, because it can run after this function has
    // returned.
    const auto drawing = [recipe = *recipe, title](QPainter &painter, QSizeF size) {
        artwork::paint(painter, recipe, size, { .title = title });
    };
    return Image::drawn(recipe->size, drawing, recipe->stretches ? Image::Growth::Redrawn : Image::Growth::Scaled);
}
