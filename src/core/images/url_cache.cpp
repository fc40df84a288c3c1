/*
 * Encodes pictures into files of the caches folder and decodes them again. Those with an address
 * get their path from ImageCache, and a change to one also makes the download center forget its
 * copy in memory. Those with a plain name lie under that name and concern no one else.
 */
#include "core/images/url_cache.h"

#include "base/files.h"
#include "core/images/web_image_download_center.h"

#include <QFile>

using graphics::Image;

constexpr double BestQuality = 1;

static QString pathOfUrl(const QString &url)
{
    const QString path = ImageCache::assembleImageFilePathWithUrl(url);
    // ImageCache gives an address ending in ".PNG" the ending ".jpg"; its four characters are
    // swapped here.
    return url.endsWith(".PNG") ? path.chopped(4) + ".png" : path;
}

static QString pathOfName(const QString &name)
{
    // An empty name would stand for the folder itself, and a "/" could lead out of it.
    return name.isEmpty() || name.contains('/') ? QString() : Files::caches() + '/' + name;
}

static void announceChange(const QString &url)
{
    // The lambda holds its own copy of the address, as it may run after the caller has returned.
    onMainThread([url] { VLWebImageDownloadCenter::sharedCenter().forgetImageInMemory(url); });
}

void URLCache::cacheUrlImage(const QString &url, const Image &image)
{
    if (url.isEmpty() || !image)
        return;
    const QString path = pathOfUrl(url);
    Files::write(path, path.endsWith(".png") ? image.png() : image.jpeg(BestQuality));
    // Comes after the write, so that whoever then misses the picture in memory finds the new file.
    announceChange(url);
}

Image URLCache::cachedUrlImage(const QString &url)
{
    return Image::decode(Files::read(pathOfUrl(url)));
}

void URLCache::deleteCacheUrlImage(const QString &url)
{
    QFile::remove(pathOfUrl(url));
    announceChange(url);
}

void URLCache::cacheLocalImage(const QString &name, const Image &image)
{
    if (image)
        Files::write(pathOfName(name), image.jpeg(BestQuality));
}

Image URLCache::cachedLocalImage(const QString &name)
{
    return Image::decode(Files::read(pathOfName(name)));
}

void URLCache::deleteCacheLocalImage(const QString &name)
{
    if (const QString path = pathOfName(name); !path.isNull())
        QFile::remove(path);
}
