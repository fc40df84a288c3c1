/*
 * Turns pages into one PNG. saveSheet picks the pages by prefix, pictureOf shows each in the
 * window, takes a snapshot and clears up, and sheetOf draws the snapshots in a grid. The pages
 * share the window and the slide layer, so they run one after another and must leave nothing
 * behind.
 */
#include "gallery.h"

#include "base/files.h"
#include "kit/palette.h"
#include "kit/panels/slide_layer.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/parts/stage.h"
#include "ui/views/window.h"

#include <QEventLoop>
#include <QPainter>

// Blocks the caller but keeps events going, so timers, fades and loading move on meanwhile.
static void letRun(double seconds)
{
    QEventLoop loop;
    after(seconds, Action<>::unowned([&loop] { loop.quit(); }));
    loop.exec();
}

static ui::Image pictureOf(const GalleryPage &page)
{
    constexpr double SettlingSeconds = 0.7; // Fades end and pictures arrive, but a toast is still there.
    ui::window().setRoot(make<ui::NavigationController>(page.makeScreen()));
    letRun(SettlingSeconds);
    const ui::Image picture = ui::stage().snapshot();

    // The layer outlives the page, so an open panel could get into the next picture. Closing may
    // take time, hence the wait until slipPage gives nothing.
    VLSlideLayer::sharedLayer().closeSlideLayer();
    while (VLSlideLayer::sharedLayer().slipPage())
        letRun(0.1);
    ui::window().setRoot(nullptr);
    // Views added straight to the window do not go with the root and are removed separately.
    ui::window().removeSubviews();
    return picture;
}

static ui::Image sheetOf(const QList<ui::Image> &pictures)
{
    constexpr qsizetype MostColumns = 5;
    constexpr double Gap = 16;
    // Needs at least one picture, which saveSheet checks first. The size of the first is used for
    // all.
    const QSizeF screen = pictures.first().size();
    const auto placeOf = [=](qsizetype column, qsizetype row) {
        return QPointF(Gap + column * (screen.width() + Gap), Gap + row * (screen.height() + Gap));
    };
    // The place just past the last column and row gives the size, outer gap included. Seven
    // pictures make 5 columns and (7 - 1) / 5 + 1 = 2 rows; for screens 320 wide that is 16 + 5 *
    // 336 = 1696 points across.
    const QPointF end = placeOf(std::min(pictures.size(), MostColumns), (pictures.size() - 1) / MostColumns + 1);
    return ui::Image::drawn({ end.x(), end.y() }, [=](QPainter &painter, QSizeF size) {
        painter.fillRect(QRectF({}, size), Palette::slate);
        for (qsizetype index = 0; index < pictures.size(); ++index)
            pictures[index].draw(painter, { placeOf(index % MostColumns, index / MostColumns), screen });
    });
}

int saveSheet(const QString &file, const QString &prefix)
{
    QList<ui::Image> pictures;
    for (const GalleryPage *page : GalleryPage::all(prefix))
        pictures.append(pictureOf(*page));

    if (pictures.isEmpty())
        std::fprintf(stderr, "No page's name begins with '%s'.\n", qUtf8Printable(prefix));
    else if (!Files::write(file, sheetOf(pictures).png()))
        std::fprintf(stderr, "'%s' could not be written.\n", qUtf8Printable(file));
    else
        return EXIT_SUCCESS;
    return EXIT_FAILURE;
}
