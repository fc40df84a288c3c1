/*
 * Picks and saves photos, answering through actions because the files are read and written on
 * workers.
 */
#pragma once

#include "base/action.h"
#include "graphics/image.h"

namespace device {

enum class PhotoSource { Camera, Library };

bool hasPhotos(PhotoSource source);
void pickPhoto(PhotoSource source, Action<const graphics::Image &> picked); // No image: cancelled.
void savePhoto(const graphics::Image &image, Action<bool> saved); // False without permission.

}
