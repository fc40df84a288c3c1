/*
 * Makes the paths of the shop's pictures and draws the picture when such a path is requested. The
 * name in a path carries all that is needed, such as item, view and size, so pathOf and its kin
 * must agree with how draw() takes names apart. servePicture strips the ending, draw() picks the
 * kind of picture, artwork::render paints it, and the ending then decides between JPEG and PNG. A
 * null image stands for an unknown name at each step and ends as a 404.
 */
#include "sampleshop/catalogue/covers.h"

#include "artwork/artwork.h"
#include "sampleshop/catalogue/barcode.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/checks/journal.h"
#include "sampleshop/routes.h"

#include <QBuffer>
#include <QRegularExpression>

namespace sampleshop {

// Pixels per point of a recipe: a poster of 300 by 150 becomes 600 by 300 pixels.
constexpr int ScreenScale = 2;
constexpr int JpegQuality = 90;

// Clients turn an "l" into a "w" by themselves.
static const QMap<QString, int> pixelsBySize { { "s", 80 }, { "m", 160 }, { "l", 240 }, { "b", 320 }, { "h", 400 },
    { "w", 480 }, { "e", 640 } };

// In the order of the view numbers, so view 1 is at index 0. %1 takes the product's drawing; the
// names with $ stay in for artwork to fill.
static const char *const views[Covers::ViewCount] = {
    "box $p>$q ; use %1 6,6,88,88",
    "box $p>$q ; oval white/60 5,5,90,90 ; use %1 14,14,72,72",
    "box $p>$q ; use %1 -22,-10,160,160",
    "box white ; use %1 6,6,88,88",
};

QString Covers::pathOf(const Item &item, const QString &size, int view)
{
    // An unknown size turns into "m" here, so the path names a size that drawProduct knows: item
    // 1042 with size "x" gives "/img/1042_1_m.jpg".
    return QString("/img/%1_%2_%3.jpg")
        .arg(idText(item.id()), QString::number(view), pixelsBySize.contains(size) ? size : "m");
}

QString Covers::widePathOf(const Item &item)
{
    return "/img/" + idText(item.id()) + "_wide.jpg";
}

QString Covers::pathOf(const QString &name)
{
    // Banners fill their frame; signs have a clear ground.
    return "/img/" + name + (name.startsWith("banner-") ? ".jpg" : ".png");
}

QString Covers::posterPathOf(const Product &product)
{
    return QString("/img/poster_%1.jpg").arg(idText(product.id));
}

// The first word of a name is the brand, the second says what it is.
static QImage drawPoster(const Product &product)
{
    constexpr qsizetype TitleWidth = 140;
    const QString title = product.name.section(' ', 1, 1);
    // Titles of up to 8 characters get size 17, longer ones shrink to fit the width: 10 characters
    // get 140 / 10 = 14. The inner maximum keeps an empty title from dividing by zero.
    const qsizetype titleSize = std::min<qsizetype>(17, TitleWidth / std::max<qsizetype>(title.size(), 1));
    // One call of arg() fills all three markers at once, so a percent sign in a brand's name isn't
    // taken for a marker.
    const artwork::Recipe recipe {
        QString(R"(box $p~$q ; oval white/50 150,-15,180,180 ; use %1 166,12,126,126 ; text "%2" $b 12 from=20,40 ; )"
                R"(text "$t" ink %3b from=20,66 ; box $b 20,94,76,24 r=12 ; text "去看看" white 12 at=58,106)")
            .arg(product.drawing, product.brand->name, QString::number(titleSize)),
        { 300, 150 },
    };
    return artwork::render(recipe, (recipe.size * ScreenScale).toSize(), { product.family, title });
}

static QImage drawProduct(const QString &name)
{
    static const QRegularExpression pattern(R"(^(\d+)_(\d)_(\w)\z)");
    // When the name doesn't match, the captured parts are empty and view becomes 0, which the
    // check below turns into a null image. The pattern lets the digits 0 and 5 to 9 through, so
    // the range is checked too.
    const QRegularExpressionMatch parts = pattern.match(name);
    const auto item = catalogue().findItem(parts.captured(1).toLongLong());
    const int view = parts.captured(2).toInt();
    const int pixels = pixelsBySize.value(parts.captured(3));
    if (!item || view < 1 || view > Covers::ViewCount || pixels == 0)
        return {};
    const Product &product = *item->product;
    // A variant is painted in its own colours, a product as a whole in those of the product.
    return artwork::render({ QString(views[view - 1]).arg(product.drawing) }, { pixels, pixels },
        { item->variant ? item->variant->family : product.family, product.shortTitle() });
}

static QImage drawWideProduct(Id id)
{
    const auto item = catalogue().findItem(id);
    if (!item)
        return {};
    const Product &product = *item->product;
    const QString layers = "box $p>$q ; oval white/50 65,-10,170,170 ; use " + product.drawing + " 82,7,136,136";
    return artwork::render({ layers, { 300, 150 } }, { 600, 300 }, { product.family, product.shortTitle() });
}

static QImage draw(const QString &name)
{
    if (name.endsWith("_wide"))
        return drawWideProduct(name.section('_', 0, 0).toLongLong());
    // All after the first underscore must be a number: "poster_1042" gives 1042, while "1042_1_b"
    // leaves "1_b", which reads as 0. Names with neither prefix go on to the art table.
    if (const auto item = catalogue().findItem(name.section('_', 1).toLongLong())) {
        if (name.startsWith("poster_"))
            return drawPoster(*item->product);
        if (name.startsWith("barcode_") && item->product->isPublication())
            return drawBarcode(item->product->isbn());
    }
    // The art table comes first; only a name it doesn't have is read as item, view and size.
    const auto recipe = artwork::find(name);
    return recipe ? artwork::render(*recipe, (recipe->size * ScreenScale).toSize()) : drawProduct(name);
}

QByteArray Covers::jpegOf(const QImage &image)
{
    // JPEG has no transparency, so the image is painted on a white ground first. The painter is a
    // temporary and is done with the picture before it is saved.
    QImage opaque(image.size(), QImage::Format_RGB32);
    opaque.fill(Qt::white);
    QPainter(&opaque).drawImage(opaque.rect(), image);
    QBuffer bytes;
    opaque.save(&bytes, "JPEG", JpegQuality);
    return bytes.data();
}

static Reply servePicture(const Visit &visit)
{
    // The path starts with a slash, so section 0 is empty, 1 is "img" and the name starts at 2.
    const QString file = visit.request.path.section('/', 2);
    const bool isJpeg = file.endsWith(".jpg");
    // Both endings have four characters, which are cut off before drawing.
    const QImage image = isJpeg || file.endsWith(".png") ? draw(file.chopped(4)) : QImage();
    if (image.isNull()) {
        visit.journal.complain(visit.request, "no such picture");
        return Reply::failure(404);
    }
    if (isJpeg)
        return Reply::file(Covers::jpegOf(image), "image/jpeg");
    QBuffer bytes;
    image.save(&bytes, "PNG");
    return Reply::file(bytes.data(), "image/png");
}

static const Route pictures("/img/", servePicture, { optional("*") }); // A file server ignores the query.

}
