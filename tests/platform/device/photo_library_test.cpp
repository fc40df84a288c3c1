/*
 * Puts files into the pictures folder and checks how device::PhotoLibrary groups them into albums
 * and how large it reads them. albumsOf waits for the answer to loadAlbums and writes each album
 * as its name and photo count.
 */
#include "device/photo_library.h"

#include "base/files.h"
#include "device/profile.h"
#include "support/waiting.h"

#include <gtest/gtest.h>

namespace {

QString addToLibrary(const QString &name, const QByteArray &bytes)
{
    const QString path = device::picturesFolder() + '/' + name;
    Files::write(path, bytes);
    return path;
}

QStringList albumsOf(device::PhotoLibrary::Filter filter)
{
    const auto library = make<device::PhotoLibrary>(filter);
    QStringList lines;
    const auto note = [&](const device::PhotoLibrary::Albums &albums) {
        for (const device::Album &album : *albums)
            lines += album.name + ' ' + QString::number(album.photos.size());
    };
    library->loadAlbums({ library.get(), note });
    // An empty list means that no answer has come yet, which works because even an empty library
    // reports one album.
    EXPECT_TRUE(eventually([&] { return !lines.isEmpty(); }));
    return lines;
}

}

TEST(PhotoLibrary, foldersWithPicturesAreAlbums)
{
    using enum device::PhotoLibrary::Filter;
    EXPECT_EQ(albumsOf(All), QStringList("相机胶卷 0"));

    const QByteArray position = QByteArray::fromHex("457869660000 4d4d002a00000008 0001 8825 0004 00000001 00000000");
    // Both files count as pictures by their extension, in either case, but b.jpg has just the
    // first 16 of the 28 bytes and so no location. Pictures in a subfolder count for their own
    // album, and a folder without pictures gives none.
    addToLibrary("a.JPG", position);
    addToLibrary("b.jpg", position.left(16));
    addToLibrary("sea/c.png", "x");
    addToLibrary("letters/d.txt", "x");
    EXPECT_EQ(albumsOf(All), QStringList({ "相机胶卷 2", "sea 1" }));
    EXPECT_EQ(albumsOf(WithLocation), QStringList("相机胶卷 1"));
}

TEST(PhotoLibrary, picturesAreReadNoLargerThanTheyShow)
{
    using device::PhotoLibrary;
    const QString wide = addToLibrary("wide.jpg", graphics::Image::solid(Qt::red, { 2000, 1000 }).jpeg(0.5));
    // The thumbnail is a square although the picture is twice as wide as high.
    EXPECT_EQ(PhotoLibrary::thumbnail(wide, 75).size(), QSizeF(75, 75));
    EXPECT_EQ(PhotoLibrary::fullScreenImage(wide).size().width(), device::profile().screen.height());

    const QString broken = addToLibrary("broken.jpg", "x");
    EXPECT_FALSE(PhotoLibrary::thumbnail(broken, 75) || PhotoLibrary::fullScreenImage(broken));
}
