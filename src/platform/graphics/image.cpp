/*
 * Makes, changes and paints pictures that consist either of pixels or of a function that draws
 * them. Copies of an image share one content, while the caps for stretching belong to each copy.
 * Named pictures come from a replaceable source or else from the resources, and are remembered
 * behind a mutex; encoded bytes pass through read(), which checks them before unpacking. Changes
 * give a new image and leave the old one as it was. Painting goes through draw(), which chooses
 * between redrawing, stretching between caps, scaling a drawing and scaling pixels.
 */
#include "graphics/image.h"

#include "base/files.h"
#include "graphics/blur.h"

#include <QBuffer>
#include <QDir>
#include <QHash>
#include <QImageReader>
#include <QPainter>
#include <QtEndian>

#include <array>
#include <atomic>
#include <mutex>

namespace graphics {

struct Image::Content {
    // Stands for what is painted: two solids of the same colour and size share a key, while each
    // call of drawn() takes a new one.
    size_t key;
    QSizeF size;
    // Pixels for each point: a picture 200 pixels wide at scale 2 has a size of 100.
    double scale;
    QImage pixels = {};
    Drawing drawing = {};
    Growth growth = Growth::Scaled;
};

namespace {

constexpr double DrawingScale = 2;

// The first part of each key, so that two kinds of picture never share one.
enum Kind { Pixels, Solid, Drawn };

// The mutex guards both the source and the pictures known so far.
struct NamedPictures {
    std::mutex mutex;
    std::function<Image(const QString &)> source;
    QHash<QString, Image> known;
};

NamedPictures &namedPictures()
{
    static auto *const pictures = new NamedPictures;
    return *pictures;
}

// Null if there is none. The folder is listed once, since every row of a list may ask for a name that isn't there.
QString resourcePath(const QString &name)
{
    static const QString folder = Files::resource("images");
    static const QStringList names = folder.isNull() ? QStringList() : QDir(folder).entryList(QDir::Files);
    return names.contains(name) ? folder + '/' + name : QString();
}

Image imageFromResources(const QString &name)
{
    const bool hasEnding = name.endsWith(".png") || name.endsWith(".jpg");
    const QString stem = hasEnding ? name.chopped(4) : name;
    const QString ending = hasEnding ? name.right(4) : ".png";
    if (const QString path = resourcePath(stem + "@2x" + ending); !path.isNull())
        return Image(QImage(path), 2);
    const QString path = resourcePath(stem + ending);
    return path.isNull() ? Image() : Image(QImage(path));
}

// Qt would fill the missing part of such a file with grey, and report success.
bool isCutOffJpeg(const QByteArray &bytes)
{
    constexpr uchar StartOfScan = 0xda;
    if (!bytes.startsWith("\xff\xd8"))
        return false;
    const auto byte = [&](qsizetype index) { return uchar(bytes[index]); };
    qsizetype segment = 2; // Skip the headers: a thumbnail in them has an end mark of its own.
    // A header is 0xff, a mark, and a length of two bytes that counts itself: length bytes 0 and
    // 16 move on by 2 + 16 = 18. A doubled 0xff is filling and is passed over singly.
    while (segment + 4 <= bytes.size() && byte(segment) == 0xff && byte(segment + 1) != StartOfScan)
        segment += byte(segment + 1) == 0xff ? 1 : 2 + byte(segment + 2) * 256 + byte(segment + 3);
    return bytes.indexOf("\xff\xd9", segment) < 0;
}

QSize pixelSize(QSizeF points, double scale)
{
    return (points * scale).toSize().expandedTo({ 1, 1 });
}

double scaleOf(const QPainter &painter)
{
    // The determinant is the growth in area, so its root is the growth of a side, also when the
    // painter is rotated.
    return std::sqrt(std::abs(painter.deviceTransform().determinant()));
}

// A picture that begins inside a pixel would be blurred all over.
QRectF movedOntoPixels(QRectF frame, const QPainter &painter)
{
    const QTransform toPixels = painter.deviceTransform();
    // Only for painters that shift and scale. At scale 2, a left edge at 10.3 lies at pixel 20.6
    // and moves to 21, which is 10.5 points.
    if (toPixels.type() <= QTransform::TxScale)
        frame.moveTopLeft(toPixels.inverted().map(QPointF(toPixels.map(frame.topLeft()).toPoint())));
    return frame;
}

// The edges of first cap, middle and second cap along one axis, in the picture and in the frame.
struct Slices {
    std::array<double, 4> from;
    std::array<double, 4> to;
};

// All in points, but the slices meet between pixels: inside one they would be blurred, and show a seam.
Slices slice(double cap, double length, double sourceScale, double start, double room, double pixelsAPoint)
{
    // Without a usable cap the middle takes the whole length, and both caps are empty.
    if (cap <= 0 || cap >= length)
        return { { 0, 0, length, length }, { start, start, start + room, start + room } };
    const auto inWholePixels = [&](double points) { return std::floor(points * sourceScale) / sourceScale; };
    const double first = inWholePixels(cap);
    // The middle is a single point: with a cap of 10, a length of 30 leaves 19 for the second cap.
    const double second = inWholePixels(std::max(0.0, length - cap - 1));
    // Where the caps don't fit, they shrink alike and the middle vanishes: caps of 10 and 10 in a
    // room of 10 get 5 each.
    const double squeeze = room < first + second ? room / (first + second) : 1;
    Slices slices { { 0, first, length - second, length },
        { start, start + first * squeeze, start + room - second * squeeze, start + room } };
    for (double &edge : slices.to)
        edge = std::round(edge * pixelsAPoint) / pixelsAPoint;
    return slices;
}

QByteArray encode(const QImage &pixels, const char *format, int quality = -1)
{
    QBuffer buffer;
    if (!pixels.isNull())
        pixels.save(&buffer, format, quality);
    return buffer.data();
}

}

Image::Image(const QString &name)
{
    if (name.isEmpty())
        return;
    NamedPictures &pictures = namedPictures();
    std::unique_lock lock(pictures.mutex);
    if ((*this = pictures.known.value(name)))
        return;
    const auto source = pictures.source;
    // The source and the files are asked without the lock. Loading would hold up other threads,
    // and a source that asks for another named picture would lock itself out.
    lock.unlock();

    Image found = source ? source(name) : Image();
    // A failure isn't remembered, so the name is tried again next time.
    if (!found && !(found = imageFromResources(name)))
        return;
    lock.lock();
    // The picture stored first wins, so that both threads end up with the same content and key.
    Image &first = pictures.known[name]; // Another thread may have been quicker.
    *this = first = first ? first : found;
}

Image::Image(const QImage &pixels, double scale)
{
    if (pixels.isNull() || scale <= 0)
        return;
    // The two formats that are painted without a conversion.
    const auto format = pixels.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32;
    content_ = std::make_shared<Content>(qHashMulti(Pixels, pixels.cacheKey(), scale), QSizeF(pixels.size()) / scale,
        scale, pixels.convertToFormat(format));
}

// The step `prepare` runs when the size is known but nothing is unpacked yet. It may set a smaller
// size, or return false to give up.
static QImage read(const QByteArray &bytes, const std::function<bool(QImageReader &)> &prepare)
{
    constexpr int MostMegabytes = 512;
    // Static, so that it runs once: the limit holds for the whole program, not for one reader.
    [[maybe_unused]] static const bool isLimitSet = (QImageReader::setAllocationLimit(MostMegabytes), true);
    if (bytes.isEmpty() || isCutOffJpeg(bytes))
        return {};
    QBuffer buffer;
    buffer.setData(bytes);
    QImageReader reader(&buffer);
    // Turns a photo upright as its orientation mark says.
    reader.setAutoTransform(true);
    // An icon may hold a far larger picture than it says. A damaged JPEG has no size, and for its format Qt gives
    // whatever the memory holds.
    const bool isSound = reader.format() != "ico" && !reader.size().isEmpty();
    return isSound && prepare(reader) ? reader.read() : QImage();
}

// A GIF says how large its first picture is, but unpacks to the whole ground that this one lies on.
static QSize unpackedSize(const QImageReader &reader, const QByteArray &bytes)
{
    // The numbers have their low byte first: bytes 64 and 1 mean 64 + 256 = 320.
    const auto number = [&](int place) { return qFromLittleEndian<quint16>(bytes.constData() + place); };
    return bytes.startsWith("GIF8") ? QSize(number(6), number(8)) : reader.size();
}

Image Image::decode(const QByteArray &bytes)
{
    // It may come from anywhere, and a small file may unpack to one that fills the memory.
    return Image(read(bytes, [&](const QImageReader &reader) {
        constexpr qint64 MostBytes = 128 << 20;
        // At least 4, since the pixels are converted to 32 bits afterwards. So 8000 by 4000 pixels
        // pass with 128,000,000 bytes, and 8000 by 5000 don't.
        const int bytesPerPixel = std::max(4, QImage::toPixelFormat(reader.imageFormat()).bitsPerPixel() / 8);
        const QSize size = unpackedSize(reader, bytes);
        return qint64(size.width()) * size.height() * bytesPerPixel <= MostBytes;
    }));
}

Image Image::decodePhoto(const QByteArray &bytes, int side, Qt::AspectRatioMode fit)
{
    // The box is square, so it fits before and after turning upright.
    return Image(read(bytes, [=](QImageReader &reader) {
        // With a side of 1000 and the ratio kept inside the box, 4000 by 3000 becomes 1000 by 750.
        // A picture that is already smaller is never enlarged.
        const QSize whole = reader.size(), fitted = whole.scaled(side, side, fit);
        if (whole.isValid() && fitted.width() < whole.width())
            reader.setScaledSize(fitted.expandedTo({ 1, 1 })); // A JPEG is also read faster.
        return true;
    }));
}

Image Image::solid(QColor color, QSizeF size)
{
    if (size.isEmpty())
        return {};
    const auto fill = [color](QPainter &painter, QSizeF size) { painter.fillRect(QRectF({}, size), color); };
    Image image;
    image.content_ = std::make_shared<Content>(qHashMulti(Solid, color.rgba(), size.width(), size.height()), size,
        DrawingScale, QImage(), fill, Growth::Redrawn);
    return image;
}

Image Image::drawn(QSizeF size, Drawing drawing, Growth growth)
{
    // Atomic, since pictures may be made on several threads. The same drawing passed twice gets
    // two keys, so whoever relies on the key must keep the image.
    static std::atomic<size_t> count;
    if (size.isEmpty() || !drawing)
        return {};
    Image image;
    image.content_ = std::make_shared<Content>(
        qHashMulti(Drawn, ++count), size, DrawingScale, QImage(), std::move(drawing), growth);
    return image;
}

void Image::setSource(std::function<Image(const QString &)> source)
{
    NamedPictures &pictures = namedPictures();
    const std::scoped_lock lock(pictures.mutex);
    pictures.source = std::move(source);
    // What the old source gave must not outlive it here. Images already handed out keep their
    // content.
    pictures.known.clear();
}

size_t Image::key() const
{
    // The caps count too, since they change what is painted. An image without content has key 0.
    return content_ ? qHashMulti(0, content_->key, caps_.x(), caps_.y()) : 0;
}

QSizeF Image::size() const
{
    return content_ ? content_->size : QSizeF(0, 0);
}

double Image::scale() const
{
    return content_ ? content_->scale : 1;
}

QImage Image::pixels() const
{
    if (!content_)
        return {};
    // A drawing is rendered anew at each call, so keep the result if it is needed more than once.
    return content_->drawing ? render(size(), scale()) : content_->pixels;
}

// At the image's own size the caps change nothing and are dropped. This also ends a circle:
// drawBetweenCaps() calls this method for a drawing, and with caps it would be called again.
QImage Image::render(QSizeF size, double scale) const
{
    QImage result(pixelSize(size, scale), QImage::Format_ARGB32_Premultiplied);
    if (result.isNull())
        return {};
    result.fill(Qt::transparent);
    QPainter painter(&result);
    // Uses the rounded size, not `scale`, so that the picture fills the last pixel: 10.3 points at
    // scale 2 make 21 pixels, a factor of 2.04.
    painter.scale(result.width() / size.width(), result.height() / size.height());
    (size == this->size() ? stretching(0, 0) : *this).draw(painter, { QPointF(), size });
    return result;
}

static void drawPixels(QPainter &painter, QRectF frame, QImage pixels)
{
    // The painter looks at four pixels only, which is too few for a picture that shrinks to less than half.
    const QSize shown = pixelSize(frame.size(), scaleOf(painter)).boundedTo(pixels.size());
    if (shown.width() * 2 < pixels.width() || shown.height() * 2 < pixels.height())
        pixels = pixels.scaled(shown, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);

    const QTransform toDevice = painter.transform();
    // The strips need a clip of their own, which would replace the caller's, and upright
    // rectangles, so anything else is painted in one go.
    if (toDevice.type() > QTransform::TxScale || toDevice.m11() <= 0 || toDevice.m22() <= 0 || painter.hasClipping())
        return painter.drawImage(frame, pixels);

    // In strips: more lines at once Qt would hand to its thread pool, and a frame must not wait for that.
    constexpr int StripHeight = 64;
    const QRectF target = toDevice.mapRect(frame);
    const QRect box(target.topLeft().toPoint(), target.size().toSize().expandedTo({ 1, 1 }));
    const QRect visible = box & painter.viewport();
    // From here on in device pixels. draw() has saved the painter and restores the transform, hint
    // and clip changed here.
    painter.resetTransform();
    painter.setRenderHint(QPainter::Antialiasing, false);
    for (int top = visible.top(); top <= visible.bottom(); top += StripHeight) {
        // Each strip paints the same box through another clip, so the scaling is the same
        // throughout and the strips meet without a seam.
        painter.setClipRect(visible.left(), top, visible.width(), StripHeight);
        painter.drawImage(box, pixels);
    }
}

void Image::draw(QPainter &painter, QRectF frame) const
{
    if (!content_ || frame.isEmpty())
        return;
    frame = movedOntoPixels(frame, painter);
    painter.save();
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    // Comes before the caps: a picture that is redrawn at the frame's size has no use for them.
    if (content_->growth == Growth::Redrawn) {
        painter.translate(frame.topLeft());
        content_->drawing(painter, frame.size());
    } else if (!caps_.isNull()) {
        drawBetweenCaps(painter, frame);
    } else if (content_->drawing) {
        painter.translate(frame.topLeft());
        painter.scale(frame.width() / size().width(), frame.height() / size().height());
        content_->drawing(painter, size());
    } else {
        drawPixels(painter, frame, content_->pixels);
    }
    painter.restore();
}

void Image::drawBetweenCaps(QPainter &painter, QRectF frame) const
{
    const double pixelsAPoint = scaleOf(painter);
    // A drawing is rendered at the painter's own scale, so that its caps stay sharp.
    const QImage source = content_->drawing ? render(size(), pixelsAPoint) : content_->pixels;
    const QTransform toSource
        = QTransform::fromScale(source.width() / size().width(), source.height() / size().height());
    const Slices across = slice(caps_.x(), size().width(), toSource.m11(), frame.x(), frame.width(), pixelsAPoint);
    const Slices down = slice(caps_.y(), size().height(), toSource.m22(), frame.y(), frame.height(), pixelsAPoint);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const auto cell = [&](const auto &xs, const auto &ys) {
                return QRectF(QPointF(xs[column], ys[row]), QPointF(xs[column + 1], ys[row + 1]));
            };
            const QRectF from = toSource.mapRect(cell(across.from, down.from));
            const QRectF to = cell(across.to, down.to);
            if (!from.isEmpty() && !to.isEmpty())
                painter.drawImage(to, source, from);
        }
    }
}

// Shares the content and changes just the caps; 0 and 0 take them away.
Image Image::stretching(int left, int top) const
{
    Image image = *this;
    image.caps_ = { left, top };
    return image;
}

Image Image::cropped(QRect part) const
{
    const QImage whole = pixels();
    // The part is in pixels, not points. What lies outside the picture is cut off, and if nothing
    // is left the result is empty.
    part &= whole.rect();
    return part.isEmpty() ? Image() : Image(whole.copy(part), scale());
}

Image Image::resized(QSizeF size) const
{
    if (!content_ || size.isEmpty())
        return {};
    // Remains a drawing, so it is still sharp at larger scales. The copy it holds brings its caps
    // along.
    if (content_->drawing)
        return drawn(size, [image = *this](QPainter &painter, QSizeF size) {
            image.draw(painter, { QPointF(), size });
        });
    // The caps are worked into the new pixels, so the result has none.
    if (!caps_.isNull())
        return Image(render(size, scale()), scale());
    return Image(pixels().scaled(pixelSize(size, scale()), Qt::IgnoreAspectRatio, Qt::SmoothTransformation), scale());
}

Image Image::mirrored() const
{
    if (!content_ || !content_->drawing)
        return Image(pixels().mirrored(true, false), scale());
    const auto drawing = [original = content_->drawing](QPainter &painter, QSizeF size) {
        // Together the two steps take x to width - x, so the flipped picture lands in the same
        // place.
        painter.translate(size.width(), 0);
        painter.scale(-1, 1);
        original(painter, size);
    };
    return drawn(size(), drawing, content_->growth);
}

Image Image::tinted(QColor color) const
{
    const auto drawing = [original = *this, color](QPainter &painter, QSizeF size) {
        QImage pixels = original.render(size, scaleOf(painter));
        QPainter veil(&pixels);
        // Colours just what the picture covers and keeps its transparency, so a shape keeps its
        // outline.
        veil.setCompositionMode(QPainter::CompositionMode_SourceAtop);
        veil.fillRect(pixels.rect(), color);
        veil.end();
        painter.drawImage(QRectF({}, size), pixels);
    };
    return drawn(size(), drawing, Growth::Redrawn);
}

Image Image::blurred(double radius, QColor tint, double saturation) const
{
    // The radius is in points: 10 at scale 2 blurs by 20 pixels.
    return content_ ? Image(frosted(pixels(), radius * scale(), tint, saturation), scale()) : Image();
}

QByteArray Image::png() const
{
    return encode(pixels(), "PNG");
}

QByteArray Image::jpeg(double quality) const
{
    QImage opaque = pixels();
    if (opaque.hasAlphaChannel()) {
        QPainter painter(&opaque);
        // JPEG knows no transparency, so white is painted behind what is there.
        painter.setCompositionMode(QPainter::CompositionMode_DestinationOver);
        painter.fillRect(opaque.rect(), Qt::white);
    }
    return encode(opaque, "JPEG", qRound(std::clamp(quality, 0.0, 1.0) * 100));
}

}
