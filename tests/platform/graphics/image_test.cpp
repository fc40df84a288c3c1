/*
 * Checks graphics::Image from decoding to drawing: which files are accepted, how pictures stretch,
 * and what cropping, tinting, mirroring and blurring do to pixels. Most pictures come from
 * noise(), where each pixel differs from its neighbours, or from drawCard, whose red edge can be
 * measured after drawing. canvas paints an image into a frame at a given scale, and redAtTheLeft
 * counts the edge in pixels. Sizes are in points and pixels() in pixels, so the scale links the
 * two.
 */
#include "graphics/image.h"

#include <QBuffer>
#include <QPainter>
#include <QRandomGenerator>
#include <gtest/gtest.h>

using graphics::Image;

namespace {

constexpr QRgb Red = 0xffff0000;
constexpr QRgb Blue = 0xff0000ff;

QImage canvas(const Image &image, QRectF frame, double scale)
{
    // The canvas reaches from the origin to the frame's far corner, so a frame that starts
    // elsewhere leaves a transparent margin.
    QImage pixels((QSizeF(frame.right(), frame.bottom()) * scale).toSize(), QImage::Format_ARGB32_Premultiplied);
    pixels.fill(Qt::transparent);
    QPainter painter(&pixels);
    painter.scale(scale, scale);
    image.draw(painter, frame);
    return pixels;
}

// Blue, with a red edge of 2 points.
void drawCard(QPainter &painter, QSizeF size)
{
    painter.fillRect(QRectF({}, size), QColor(Red));
    painter.fillRect(QRectF({}, size).adjusted(2, 2, -2, -2), QColor(Blue));
}

constexpr int NearlyFull = 250; // Smooth scaling is off by a level here and there.

int redAtTheLeft(const QImage &pixels)
{
    int count = 0;
    while (qRed(pixels.pixel(count, pixels.height() / 2)) > NearlyFull)
        ++count;
    return count;
}

Image noise()
{
    QImage pixels(64, 48, QImage::Format_RGB32);
    // The fixed seed gives the same picture at each call, so separate calls can be compared.
    QRandomGenerator random(1);
    for (int i = 0; i < 64 * 48; ++i)
        pixels.setPixel(i % 64, i / 64, random.generate() | 0xff000000);
    return Image(pixels);
}

}

TEST(Image, noPictureAnswersEverythingWithNothing)
{
    const Image none("no such picture");
    EXPECT_EQ(none.size(), QSizeF(0, 0));
    EXPECT_TRUE(none.png().isEmpty() && none.jpeg(1).isEmpty());
    // An operation on nothing gives nothing again, and so does a crop that lies wholly outside a
    // real picture.
    for (const Image &image : { none, none.stretching(1, 1), none.cropped({ 0, 0, 1, 1 }), none.resized({ 2, 2 }),
             none.mirrored(), none.tinted(Qt::red), none.blurred(3, Qt::white, 1), noise().cropped({ 99, 0, 5, 5 }) })
        EXPECT_FALSE(image);
}

TEST(Image, wholeFilesAreDecodedAndCutOffOnesAreNot)
{
    const Image original = noise();
    EXPECT_EQ(Image::decode(original.png()).pixels(), original.pixels());
    for (const QByteArray &file : { original.png(), original.jpeg(0.8) }) {
        EXPECT_EQ(Image::decode(file).size(), QSizeF(64, 48));
        // The cuts stop 20 bytes before the end, so a file that lacks just its last few bytes is
        // not judged here.
        for (qsizetype length = 0; length < file.size() - 20; length += 97)
            EXPECT_FALSE(Image::decode(file.first(length))) << length;
    }
    EXPECT_FALSE(Image::decode("<html>404</html>"));
}

// One pixel on a ground of that size, by the side's two bytes.
static QByteArray gif(const QByteArray &side)
{
    return "GIF89a" + side + side + QByteArray::fromHex("800000 000000 ff0000 2c0000000001000100 00 02 02 4c01 00 3b");
}

// This program's fresh memory isn't clean, as the client's isn't.
TEST(Image, aDamagedFileDoesNoHarm)
{
    EXPECT_FALSE(Image::decode("\xff\xd8\xff\xd9"));
    const Image original = noise();
    for (const QByteArray &file : { original.jpeg(0.8), original.png(), gif(QByteArray::fromHex("4000")) }) {
        // The whole file must decode first; otherwise the damaged copies might be turned down
        // early and the decoder hardly run.
        ASSERT_TRUE(Image::decode(file));
        for (int place = 0; place < std::min<qsizetype>(600, file.size()); ++place) {
            QByteArray damaged = file;
            // Flips all bits of one byte at a time. Either result is accepted, as the calls just
            // have to return.
            damaged[place] = char(~damaged[place]);
            Image::decode(damaged);
            Image::decodePhoto(damaged, 32);
        }
    }
}

TEST(Image, aSmallFileThatUnpacksToAHugeOneIsNone)
{
    EXPECT_FALSE(Image::decode(gif(QByteArray::fromHex("f82a")))); // 11000 pixels.
    const QByteArray picture = Image::solid(Qt::red).png();
    // The size is written as a single byte, so the picture inside must stay under 256 bytes. It
    // begins at 22, hex 16, right behind the header.
    const QByteArray icon = QByteArray::fromHex("000001000100 00000000 0100 2000") + char(picture.size())
        + QByteArray::fromHex("000000 16000000") + picture;
    EXPECT_FALSE(Image::decode(icon)); // It says 256 pixels, whatever the picture in it has.
}

TEST(Image, photosStandUpright)
{
    const QByteArray onItsSide = QByteArray::fromHex("ffe10022457869660000"
                                                     "4d4d002a00000008 0001 0112000300000001 00060000 00000000");
    // The block goes in behind the two bytes that open a JPEG. The 64 by 48 picture then reads as
    // 48 by 64, and a limit of 32 on the longer side makes that 24 by 32.
    const QByteArray photo = noise().jpeg(0.8).insert(2, onItsSide);
    EXPECT_EQ(Image::decode(photo).size(), QSizeF(48, 64));
    EXPECT_EQ(Image::decodePhoto(photo, 32).size(), QSizeF(24, 32));
}

TEST(Image, aHugeOneIsReadOnlyAsAPhotoAndSmaller)
{
    // One bit per pixel keeps these 54 million pixels small in memory. The limit of 900 applies to
    // the longer side, so 9000 by 6000 becomes 900 by 600, while a smaller picture is not
    // enlarged.
    QImage pixels(9000, 6000, QImage::Format_Mono);
    pixels.fill(1);
    QByteArray file;
    QBuffer buffer(&file);
    pixels.save(&buffer, "PNG");
    EXPECT_FALSE(Image::decode(file));
    EXPECT_EQ(Image::decodePhoto(file, 900).size(), QSizeF(900, 600));
    EXPECT_EQ(Image::decodePhoto(noise().png(), 900).size(), QSizeF(64, 48));
}

TEST(Image, transparentBecomesWhiteInAJpeg)
{
    // A JPEG has no transparency, so the picture needs a ground before it is written.
    EXPECT_EQ(Image::decode(Image::solid(Qt::transparent, { 8, 8 }).jpeg(1)).pixels().pixel(3, 3), 0xffffffff);
}

TEST(Image, edgesGrowOnlyWithoutCaps)
{
    const Image drawing = Image::drawn({ 10, 10 }, drawCard);
    const struct {
        Image image;
        double scale;
        int edge;
    } cases[] = {
        { drawing, 3, 24 },
        { drawing.resized({ 20, 20 }), 3, 24 },
        { drawing.stretching(4, 4), 3, 6 },
        { drawing.stretching(4, 0), 1.5, 3 },
        { Image(drawing.pixels(), 2).stretching(4, 4), 2, 4 },
        { Image::drawn({ 10, 10 }, drawCard, Image::Growth::Redrawn), 4, 8 },
    };
    for (const auto &[image, scale, edge] : cases) {
        const QImage pixels = canvas(image, { 0, 0, 40, 30 }, scale);
        EXPECT_EQ(redAtTheLeft(pixels), edge) << scale;
        EXPECT_EQ(redAtTheLeft(pixels.mirrored(true, false)), edge) << scale;
        // Between the edges each pixel must be blue, since caps and middle are drawn as separate
        // parts and could leave a gap where they meet.
        for (int x = edge; x < pixels.width() - edge; ++x)
            ASSERT_GT(qBlue(pixels.pixel(x, pixels.height() / 2)), NearlyFull) << "a seam at " << x;
    }
}

TEST(Image, aPictureBetweenPixelsStaysSharp)
{
    const Image image = noise();
    // The frame's 64.3 by 48.4 rounds to a canvas of 64 by 48, so both canvases have one size, and
    // the picture must land on whole pixels to match.
    EXPECT_EQ(canvas(image, { 0.3, 0.4, 64, 48 }, 1), canvas(image, { 0, 0, 64, 48 }, 1));
}

TEST(Image, keysTellPicturesApart)
{
    const Image photo = noise();
    EXPECT_EQ(Image(photo).key(), photo.key());
    EXPECT_EQ(Image::solid(Qt::red).key(), Image::solid(Qt::red).key());
    // The list holds pairs that differ in one respect, such as swapped caps, scale, colour or
    // size. A key that ignored it would count two equals.
    const QList<Image> all { {}, photo, photo.stretching(1, 2), photo.stretching(2, 1), photo.mirrored(),
        Image(photo.pixels(), 2), Image::solid(Qt::red), Image::solid(Qt::blue), Image::solid(Qt::red, { 2, 1 }) };
    for (const Image &image : all)
        EXPECT_EQ(all.count(image), 1);
}

TEST(Image, theSourceIsAskedOnceForAName)
{
    // Static because the source is still set when the test ends, and its counter must outlive the
    // test.
    static int questions = 0;
    Image::setSource([](const QString &name) {
        ++questions;
        return name == "card" ? Image::drawn({ 10, 10 }, drawCard) : Image();
    });
    EXPECT_EQ(Image("card").size(), QSizeF(10, 10));
    EXPECT_EQ(Image("card").key(), Image("card").key());
    EXPECT_EQ(questions, 1);
    EXPECT_FALSE(Image("other"));
}

TEST(Image, derivedPicturesKeepTheScale)
{
    const Image photo(noise().pixels(), 2);
    // Crops are given in pixels: from 60 just 4 of the 64 columns are left, so 4 by 10 pixels at
    // scale 2 are 2 by 5 points. A new size is in points, so 8 by 6 gives 16 by 12 pixels.
    EXPECT_EQ(photo.cropped({ 60, 0, 10, 10 }).size(), QSizeF(2, 5));
    EXPECT_EQ(photo.resized({ 8, 6 }).pixels().size(), QSize(16, 12));
    EXPECT_EQ(photo.mirrored().pixels().pixel(0, 0), photo.pixels().pixel(63, 0));
}

TEST(Image, aTintLeavesTransparentPartsAlone)
{
    const auto drawLeftHalf = [](QPainter &painter, QSizeF) { painter.fillRect(0, 0, 2, 2, Qt::blue); };
    // 4 by 2 points are 8 by 4 pixels. Mirroring moves the painted half to columns 4 to 7, so
    // column 1 is clear and column 6 tinted.
    const QImage pixels = Image::drawn({ 4, 2 }, drawLeftHalf).tinted(Qt::red).mirrored().pixels();
    EXPECT_EQ(pixels.pixel(1, 1), 0u);
    EXPECT_EQ(pixels.pixel(6, 1), Red);
}

TEST(Image, blurMixesNeighboursAndKeepsFlatColours)
{
    const Image card = Image::drawn({ 100, 100 }, drawCard);
    const QImage blurred = card.blurred(4, {}, 1).pixels();
    EXPECT_EQ(blurred.size(), QSize(200, 200));
    EXPECT_EQ(blurred.pixel(100, 100), Blue);
    // The edge covers pixels 0 to 3. Red must have spread inwards to pixel 10 and blue outwards to
    // pixel 2, while the centre is too far away to change.
    EXPECT_GT(qRed(blurred.pixel(10, 100)), 20);
    EXPECT_GT(qBlue(blurred.pixel(2, 100)), 20);

    // A last argument of 0 takes the colour out. Half-opaque white alone brings black to 128, so
    // any light beneath it gives more.
    const QRgb frosted = card.blurred(500, QColor(255, 255, 255, 128), 0).pixels().pixel(100, 100);
    EXPECT_TRUE(qIsGray(frosted) && qGray(frosted) > 128);
}
