#pragma once

#include "graphics/image.h"

// Lets a name such as "nav_back" stand for its picture in "resources/art.tsv". Reads nothing until one is asked for.
void installArtwork();

// A picture of that table whose recipe leaves its words open, such as "Promo_N". None if there is no such picture.
graphics::Image artworkWithTitle(const QString &name, const QString &title);
