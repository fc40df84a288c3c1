/*
 * Lists the magazine issues and serves each as a zip archive of page pictures with a description.
 * The list hands out the address that archivePathOf makes, and serveMagazine finds the issue by
 * comparing the requested path with the same function's result. For the archive each page is drawn
 * and described in one pass. Drawing and description both take the products' places from
 * exhibitsOf, which keeps the hot-spots over the pictures.
 */
#include "artwork/artwork.h"
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/archive.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/covers.h"
#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/routes.h"

#include <QXmlStreamWriter>

// The magazines of data/magazines.json. An issue's pages are laid out and drawn when its archive is asked for.

namespace sampleshop {
namespace {

// The unit of all positions on a page, in the drawing as in the hot-spots. The picture itself is
// drawn at twice this size, 960 by 640.
constexpr QSize MagazinePage { 480, 320 };

// Refers to the catalogue's product without owning it, so an exhibit must not outlive the
// catalogue.
struct Exhibit {
    const Product &product;
    QRect frame;
};

const Json &magazineIssues()
{
    // Read on the first call and then kept, so a change to the file shows after a restart.
    static const Json issues = dataJson("magazines.json");
    return issues;
}

// Words and products change sides from page to page.
bool hasWordsOnLeft(int pageNumber)
{
    return pageNumber % 2 == 1;
}

QList<Exhibit> exhibitsOf(const Json &page, int pageNumber)
{
    // The row is chosen by the number of products: one large, two staggered, or one above two. The
    // frames are those for the left side, and all of them are square, which the drawing relies on.
    static const QList<QRect> arrangements[] = {
        { { 25, 50, 220, 220 } },
        { { 5, 44, 165, 165 }, { 135, 155, 125, 125 } },
        { { 62, 36, 145, 145 }, { 18, 184, 104, 104 }, { 148, 184, 104, 104 } },
    };
    // The cut to three keeps the row index within the table. Without products the loop does not
    // run, so the index -1 is never used.
    const QList<Id> products = idsAt(page, "products").mid(0, std::size(arrangements));
    QList<Exhibit> exhibits;
    for (int index = 0; index < products.size(); ++index) {
        // On odd pages the products move 210 to the right: the second of two then goes from x 135
        // to 345 and ends at 470, inside the width of 480.
        exhibits.append({ *catalogue().item(products[index]).product,
            arrangements[products.size() - 1][index].translated(hasWordsOnLeft(pageNumber) ? 210 : 0, 0) });
    }
    return exhibits;
}

QString textLayer(const QString &words, const char *style, int x, int y)
{
    // All four values are filled in by a single arg() call. In a chain of calls, a "%2" within the
    // words would be taken for a place to fill.
    return QString("text \"%1\" %2 from=%3,%4").arg(words, style, QString::number(x), QString::number(y));
}

QImage drawMagazinePage(const Json &issue, const Json &page, int number)
{
    const bool isLeft = hasWordsOnLeft(number);
    // The start of the words inside their white panel, which begins at 0 on the left or at 275 on
    // the right. A change to one has to be matched in the other.
    const int x = isLeft ? 28 : 298;
    QStringList layers { "box $p>$q", QString("oval white/55 %1,20,280,280").arg(isLeft ? 205 : -5),
        QString("box white/88 %1,0,205,320").arg(isLeft ? 0 : 275),
        textLayer("Velora · " + textAt(issue, "name"), "$a 11b", x, 66),
        textLayer(textAt(page, "title"), number == 1 ? "$b 36b" : "$b 24b", x, 102),
        QString("box $a %1,130,28,3").arg(x),
        textLayer(QString("%1 / %2").arg(number).arg(listAt(issue, "pages").size()), "mid 10", x, 294) };
    // The text marks its line breaks with "|". Lines follow every 22 points: 158, 180, 202. A
    // sixth stands at 268, and a seventh at 290 would run into the page number at 294.
    for (int y = 158; const QString &line : textAt(page, "text").split('|')) {
        layers += textLayer(line, "dark 12", x, y);
        y += 22;
    }
    for (const auto &[product, frame] : exhibitsOf(page, number)) {
        // The width serves as height, too, since the frames are square.
        layers += QString("use %1:%2 %3,%4,%5,%5 \"%6\"")
                      .arg(product.drawing, product.family, QString::number(frame.x()), QString::number(frame.y()),
                          QString::number(frame.width()), product.isPublication() ? product.shortTitle() : "Velora");
    }
    return artwork::render({ layers.join(" ; "), MagazinePage }, MagazinePage * 2, { textAt(page, "family") });
}

// Clients skip a row's first four children. A hot-spot is 43 points wide, and is placed by its corner.
void writeMagazineRow(QXmlStreamWriter &xml, const Json &page, int number, const QString &picture)
{
    // The four elements before the items must keep their number and place, as clients count them.
    // A fifth would make them take it for an item, and one less would cost the first hot-spot.
    xml.writeStartElement("row");
    xml.writeTextElement("page", QString::number(number));
    xml.writeTextElement("title", textAt(page, "title"));
    xml.writeTextElement("text", textAt(page, "text"));
    xml.writeTextElement("image", picture);
    for (const auto &[product, frame] : exhibitsOf(page, number)) {
        xml.writeStartElement("item");
        xml.writeTextElement("pid", idText(product.id));
        // Moves from the centre to the corner, as 21 is half of 43 rounded down. A single product
        // on an even page has its centre at 134,159 and so its hot-spot at 113,138.
        xml.writeTextElement("px", QString::number(frame.center().x() - 21));
        xml.writeTextElement("py", QString::number(frame.center().y() - 21));
        xml.writeEndElement();
    }
    xml.writeEndElement();
}

QByteArray magazineArchive(const Json &issue)
{
    QList<ArchivedFile> files;
    QByteArray description;
    QXmlStreamWriter xml(&description);
    xml.setAutoFormatting(true);
    xml.writeStartDocument();
    xml.writeStartElement("magazine");
    for (int number = 1; const Json &page : listAt(issue, "pages")) {
        // Page 3 becomes "bigimages/big_03.jpg". The archive entry and the row use this same
        // string, so the client finds the picture.
        const QString picture = QString("bigimages/big_%1.jpg").arg(number, 2, 10, QChar('0'));
        files.append({ picture.toUtf8(), Covers::jpegOf(drawMagazinePage(issue, page, number)) });
        // The number is raised in this last use, after the name and the drawing have taken it.
        writeMagazineRow(xml, page, number++, picture);
    }
    // Also closes the open "magazine" element. The description is complete only now, so it has to
    // be packed after this.
    xml.writeEndDocument();
    files.append({ "config.ini", description });
    return zipOf(files);
}

QString archivePathOf(const Json &issue)
{
    // The date alone identifies an issue. If two shared one, serveMagazine would serve the first
    // for both.
    return "/magazines/" + textAt(issue, "date") + ".zip";
}

Reply serveMagazine(const Visit &visit)
{
    // The path must match as a whole. The archive is built anew for each download, and nothing of
    // it is kept.
    for (const Json &issue : magazineIssues()) {
        if (visit.request.path == archivePathOf(issue))
            return Reply::file(magazineArchive(issue), "application/zip");
    }
    return Reply::failure(404);
}

Reply listMagazines(World &, const Call &call)
{
    const auto shape = [&](const Json &issue) {
        return Json { { "maz_name", textAt(issue, "name") },
            { "cover_url", call.root() + Covers::pathOf(textAt(issue, "cover")) },
            { "zip_url", call.root() + archivePathOf(issue) }, { "publish_date", textAt(issue, "date") } };
    };
    return Reply::ok({ { "result", listOf(magazineIssues(), shape) } });
}

// The prefix has to agree with the one in archivePathOf, or the addresses in the list would not
// reach serveMagazine.
const Route magazineArchives("/magazines/", serveMagazine);

const Area magazines {
    { "list_maz", Method::Get, {}, Login::Optional, listMagazines },
};

}
}
