/*
 * Shows pull-to-refresh controls, lists and failure covers in states that otherwise need a finger
 * or a failed load. The states are set in code before a sample joins the page. pulled wraps any
 * PullControl in a short list held at a pulled position, while TitleCell and Titles serve both the
 * VLTableViewV2 and DeletableTitles, a table that is its own data source.
 */
#include "gallery.h"

#include "kit/palette.h"
#include "kit/refreshing/refresh_trigger_view.h"
#include "kit/refreshing/refresh_view.h"
#include "kit/tables/cell_swiped_container.h"
#include "kit/tables/table_view_v2.h"

namespace {

const QStringList Titles { "纯棉圆领短袖", "陶瓷马克杯" };

struct TitleCell : ui::TableCell {
    void setCellData(const QString &text) { title.setText(text); }
    ui::Label &title = content().add(make<ui::Label>(QRectF(15, 0, 290, StandardHeight), "", 14, Palette::ink));
};

struct DeletableTitles : ui::TableView, ui::TableDataSource {
    DeletableTitles()
        : TableView({ 0, 0, 320, 88 })
    {
        setDataSource(this);
    }

    int numberOfRows(TableView &, int) override { return Titles.size(); }
    // Allows deletion for both tables on the page, the one in editing mode and the one to swipe.
    // Titles is constant, so the data keeps its rows.
    bool canDeleteRow(TableView &, ui::IndexPath) override { return true; }
    Ref<ui::TableCell> cellForRow(TableView &, ui::IndexPath path) override
    {
        const auto cell = reuse<TitleCell>("title");
        // A reused cell may still carry another row's title, so the text is set each time.
        cell->setCellData(Titles[path.row]);
        return cell;
    }
};

// Gives the control a list to sit in, 320 by 70, with a change action that does nothing. Whoever
// calls it sets up the control first, as the date strips do with their text.
Ref<ui::View> pulled(const Ref<PullControl> &control, bool isLoading)
{
    const auto list = make<ui::ScrollView>(QRectF(0, 0, 320, 70));
    list->add(control).on(ui::Changed, { control.get(), [] {} });
    if (isLoading)
        control->beginRefreshing();
    // Set last, so that the list ends at the same place whether or not refreshing has begun. A
    // negative offset moves the content down, here by 60 points, and uncovers the space above it.
    list->setContentOffset({ 0, -60 });
    return list;
}

const GalleryPage pulling("tables/pulling", [](ui::ViewController &screen) {
    addSample(screen, "Pulled", pulled(make<RefreshView>(), false));
    addSample(screen, "Loading", pulled(make<RefreshView>(), true));
    for (const bool isLoading : { false, true }) {
        const auto strip = make<VLRefreshTriggerView>();
        strip->setDateText("03-04 17:05");
        addSample(screen, isLoading ? "With a date, loading" : "With a date", pulled(strip, isLoading));
    }
});

const GalleryPage lists("tables/lists", [](ui::ViewController &screen) {
    const auto list = make<VLTableViewV2>(QRectF(0, 0, 320, 128));
    list->appendDataArray<TitleCell>(Titles);
    list->setLoadMoreStyle(LoadMoreStyle::ByTap);
    // Comes after the rows and the load-more style, so that the table is built with both.
    list->refreshTable();
    addSample(screen, "More to load", list);

    const auto editing = make<DeletableTitles>();
    editing->setEditing(true);
    addSample(screen, "Editing", editing);
    // A second table of the same kind, left out of editing mode, so that its rows wait for a
    // swipe.
    addSample(screen, "Swipe to delete", make<DeletableTitles>());

    const auto row = make<VLCellSwipedContainer>(QRectF(0, 0, 320, 44));
    row->setContentView(make<ui::View>());
    row->contentView()->setBackground(Palette::white);
    row->setBottomView(make<ui::Button>(QRectF(0, 0, 130, 44), "移入收藏"));
    row->bottomView()->setBackground(Palette::orange);
    // Opens the row once both of its views are in place. Without animation it is open at once, in
    // a saved picture too.
    row->setContainerEditing(true, ui::Animated::No);
    addSample(screen, "Swiped open", row);
});

const GalleryPage failures("tables/failures", [](ui::ViewController &screen) {
    // The same cover twice, first at rest and then after startWaiting; the waiting text is set in
    // both.
    for (const bool waits : { false, true }) {
        const auto cover = make<VLTRefreshCoverView>(QRectF(0, 0, 320, 70), Action<>());
        cover->waitingLabel().setText("载入中,请稍候...");
        if (waits)
            cover->startWaiting();
        addSample(screen, waits ? "Trying again" : "Over a table", cover);
    }
    addSample(screen, "Over a screen", make<VLRefreshView>(QRectF(0, 0, 320, 220), Action<>()));
});

}
