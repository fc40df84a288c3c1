// A list of 500 remote pictures is flung from top to bottom while they load from the sample shop. A frame's time is
// all that the main thread did since the last one. Memory counts the shop too. It grows until the decoded and the
// painted pictures have filled their caches, which takes about 500 rows, and no further.

#include "measure.h"
#include "stage.h"

#include "base/clock.h"
#include "core/images/image_view.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/covers.h"
#include "ui/tables/table_view.h"
#include "ui/views/window.h"

#include <QApplication>

#include <sys/resource.h>
#include <thread>

namespace {

constexpr int Rows = 500;
constexpr int RowHeight = 90;
constexpr int Step = 24; // Points a frame. Much faster, and rows would be gone before they ask for their picture.
constexpr std::chrono::microseconds FrameTime(16'667);

struct PictureCell : ui::TableCell {
    PictureCell() { content().add(picture).setAnimatedUpdate(true); }

    const Ref<VLImageView> picture = make<VLImageView>(QRectF(10, 5, 80, 80));
};

struct PictureList : Object, ui::TableDataSource {
    int numberOfRows(ui::TableView &, int) override { return urls.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override { return RowHeight; }
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override
    {
        const auto cell = table.reuse<PictureCell>("picture");
        shownCount += bool(cell->picture->image());
        cell->picture->setImageURL(urls.at(path.row));
        return cell;
    }

    QStringList urls;
    int shownCount = 0; // Rows that had their picture by the time their cell was reused.
};

QStringList pictureUrls(const sampleshop::SampleShop &shop)
{
    const auto &products = sampleshop::catalogue().products;
    QStringList urls;
    for (int row = 0; row < Rows; ++row) {
        const QString path = sampleshop::Covers::pathOf(products[row % products.size()], "b");
        urls.append(shop.address(path) + "?row=" + QString::number(row));
    }
    return urls;
}

long peakMegabytes()
{
    rusage usage {};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

void fling(const QStringList &urls)
{
    const auto list = make<PictureList>();
    list->urls = urls;
    auto &table = ui::window().add(make<ui::TableView>(ui::window().bounds()));
    table.setDataSource(list);
    table.reload();
    Clock::hold();
    Clock::advance(Clock::FrameSeconds);

    Samples samples;
    const int end = Rows * RowHeight - table.height();
    for (int offset = 0; offset < end; offset += Step) {
        const auto nextFrame = std::chrono::steady_clock::now() + FrameTime;
        samples.measure([&] {
            QApplication::processEvents();
            table.setContentOffset({ 0, double(offset) });
            Clock::advance(Clock::FrameSeconds);
        });
        std::this_thread::sleep_until(nextFrame);
    }
    samples.print("pictures",
        QString::asprintf(
            "peak_mb=%ld worst=%.2f shown=%d", peakMegabytes(), samples.percentile(100), list->shownCount));
}

}

int main(int argc, char **argv)
{
    Stage stage(argc, argv);
    fling(pictureUrls(stage.shop()));
}
