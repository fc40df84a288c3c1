#pragma once

#include "graphics/image.h"

// Keeps pictures that the program already has, under an address or a name, in the folder of the downloaded ones.
// It encodes and waits for the disk, so it is for workers. What is missing or broken reads as none.
namespace URLCache {

void cacheUrlImage(const QString &url, const graphics::Image &image); // PNG if the address says so, else JPEG.
graphics::Image cachedUrlImage(const QString &url);
void deleteCacheUrlImage(const QString &url);

// As JPEG. A name with a "/" is ignored.
void cacheLocalImage(const QString &name, const graphics::Image &image);
graphics::Image cachedLocalImage(const QString &name);
void deleteCacheLocalImage(const QString &name); // Spare.

}
