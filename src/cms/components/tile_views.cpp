/*
 * Turns data items into tiles from one template and places them as a wrapping grid, a sideways row
 * or pages. Settings and items are read first, then tiles are built, and their own sizes decide
 * where they go. The grid and the row build everything in the constructor; the pages are built
 * when the pager asks, so that view keeps its own component and items.
 */
#include "cms/components/tile_views.h"

#include "cms/component_creator.h"
#include "cms/templates/forms.h"

using ComponentCreator::cmsElementCreatedWithCompoDic;

namespace {

constexpr int IconsOnPage = 4;

using Tiles = QList<Ref<ui::View>>;

struct Offsets {
    double x; // The margin on both sides.
    double y;
    double xblank;
    double yblank;
    double tailblank;
};

Offsets offsetsOf(const CMSComponent &component)
{
    const QList<double> numbers = TempleteEngine::numbersOfBraceString(component.text("offsets"));
    // value() gives 0 for a number that is missing, so a short list is valid.
    return { numbers.value(0), numbers.value(1), numbers.value(2), numbers.value(3), numbers.value(4) };
}

// The range is a start and a count: 2 and 5 over 10 items give items 2 to 6. Without a count the
// rest is taken, a count too large is cut to the rest, and a start outside the list gives nothing.
QList<Value> itemsInRange(const CMSComponent &component)
{
    const QList<Value> items = component.dataOf("data_source").elements();
    const QStringList range = TempleteEngine::nodesOfBraceString(component.text("data_range"));
    const qint64 start = integerOf(range.value(0));
    if (start < 0 || start >= items.size())
        return {};
    const qint64 rest = items.size() - start;
    return items.sliced(start, range.value(1).isEmpty() ? rest : std::clamp<qint64>(integerOf(range[1]), 0, rest));
}

Tiles tilesFor(const CMSComponent &component, const QList<Value> &items, CMSContext context)
{
    Tiles tiles;
    for (const Value &item : items) {
        if (const auto tile = cmsElementCreatedWithCompoDic({ component.compoDic["tile_templete"], item }, context))
            tiles.append(tile);
        // Items that gave no tile count too, so the index follows the data. The context is a copy,
        // and the caller's stays as it was.
        ++context.tileIndex;
    }
    return tiles;
}

// Gives the right edge of the last.
double addRow(ui::View &parent, const Tiles &tiles, const Offsets &offsets)
{
    double x = offsets.x;
    for (const Ref<ui::View> &tile : tiles) {
        parent.add(tile).setFrame({ QPointF(x, offsets.y), tile->size() });
        x += tile->width() + offsets.xblank;
    }
    // Takes back the gap added after the last tile: from 10, widths 50 and 60 with gaps of 5 reach
    // 130, and 125 is returned.
    return x - offsets.xblank;
}

}

CMSTilesView::CMSTilesView(QRectF frame, const CMSComponent &component, const Weak<CMSTarget> &target)
    : View(frame)
{
    setClips(true);
    const Offsets offsets = offsetsOf(component);
    double bottom = drawHeader(component, target);
    QPointF next(offsets.x, offsets.y + bottom);
    bool isFirst = true;
    for (const Ref<View> &tile : tilesFor(component, itemsInRange(component), { target })) {
        // The first tile never wraps, or one that is too wide would leave an empty row. At width
        // 320 with margins and gaps of 10, tiles of 145 lie at 10 and 165; the third would end at
        // 465, beyond 310, so it starts a row under the lowest edge so far.
        if (!std::exchange(isFirst, false) && next.x() + tile->width() > width() - offsets.x)
            next = { offsets.x, bottom + offsets.yblank };
        add(tile).setFrame({ next, tile->size() });
        next.rx() += tile->width() + offsets.xblank;
        bottom = std::max(bottom, tile->frame().bottom());
    }
    if (!subviews().isEmpty())
        setHeight(std::max(height(), bottom + offsets.tailblank));
}

double CMSTilesView::drawHeader(const CMSComponent &component, const Weak<CMSTarget> &target)
{
    const auto header = cmsElementCreatedWithCompoDic(
        { component.compoDic["header_templete"], component.dataOf("header_data_source") }, { target });
    if (!header)
        return 0;
    add(header).setFrame({ QPointF((width() - header->width()) / 2, 0), header->size() });
    return header->height();
}

CMSHorizTilesView::CMSHorizTilesView(QRectF frame, const CMSComponent &component, const Weak<CMSTarget> &target)
    : ScrollView(frame)
{
    setAlwaysBounces(Qt::Horizontal);
    setIndicators(false);
    const Offsets offsets = offsetsOf(component);
    const double right = addRow(*this, tilesFor(component, itemsInRange(component), { target }), offsets);
    setContentSize({ std::max(width(), right + offsets.x), height() });
}

CMSIconsView::CMSIconsView(QRectF frame, const CMSComponent &component, Weak<CMSTarget> target)
    : View(frame)
    , component_(component)
    , items_(component.dataOf("data_source").elements())
    , target_(std::move(target))
{
    VLPageScrollView &pager = add(make<VLPageScrollView>(bounds()));
    pager.setResizing(ui::FlexibleSize);
    pager.setLoadingStyle(VLPageScrollView::LoadingStyle::All);
    pager.scrollView().setClips(true);
    pager.setDataSource(this);
}

int CMSIconsView::numberOfPagesInPageScrollView(VLPageScrollView &)
{
    // Rounds up: 5 items give 8 / 4 = 2 pages, none give 3 / 4 = 0.
    return int(items_.size() + IconsOnPage - 1) / IconsOnPage;
}

Ref<ui::View> CMSIconsView::viewForPageAtIndex(VLPageScrollView &, int pageIndex)
{
    const int first = pageIndex * IconsOnPage;
    const auto page = make<View>(bounds());
    addRow(*page, tilesFor(component_, items_.mid(first, IconsOnPage), { target_, first }), offsetsOf(component_));
    return page;
}
