/*
 * Shows the entries of a channel either as posters or as products in pairs. Both kinds share a
 * store with entries and a page count for each key: refreshTableView() appends to it, and show()
 * picks the key whose entries the rows are read from. Taps end in open(), which passes the entry's
 * link to the action given at construction.
 */
#include "features/sales/channel/mix_table_view.h"

#include "core/images/web_image_engine.h"
#include "core/request/record.h"
#include "features/sales/channel/mix_tabs.h"
#include "features/sales/channel/products_list_cell.h"
#include "kit/palette.h"

namespace {

struct PosterCell : ui::TableCell {
    PosterCell()
    {
        setBackground(Palette::clear);
        setSelectionColor(Palette::clear);
        content().add(picture);
    }

    // The margin of 10 and the height of 150 add up to the 160 of heightForRow().
    const Ref<ui::ImageView> picture = make<ui::ImageView>(QRectF(10, 10, 300, 150));
};

}

MIXTableView::MIXTableView(const QString &firstKey, Action<const QString &> actionForLink)
    : actionForLink_(std::move(actionForLink))
    , tabIndex_(firstKey)
{
    setBackground(Palette::white);
    setSeparatorColor(Palette::clear);
    setDataSource(this);
}

void MIXTableView::refreshTableView(const QList<Value> &page, const QString &key)
{
    // An empty page is not counted and does not change the key on show.
    if (page.isEmpty())
        return;
    // A new key gets its empty list, with a count of 0, right here.
    List &list = lists_[key];
    list.entries += page;
    ++list.pages;
    show(key);
}

void MIXTableView::show(const QString &key)
{
    tabIndex_ = key;
    reload();
}

MIXTableViewPicList::MIXTableViewPicList(Action<const QString &> actionForLink, Action<bool> showsTabs)
    : MIXTableView("0", std::move(actionForLink))
    , showsTabs_(std::move(showsTabs))
{
    setDelegate(this);
}

Ref<ui::TableCell> MIXTableViewPicList::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const auto cell = reuse<PosterCell>("productCell");
    setImageWithUrl(*cell->picture, elementAt(shownEntries(), path.row)["link_img"].text(), { .spins = true });
    return cell;
}

void MIXTableViewPicList::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    open(elementAt(shownEntries(), path.row));
}

void MIXTableViewPicList::didScroll(ui::ScrollView &)
{
    constexpr double BelowTheTabs = 180;
    const double offset = contentOffset().y();
    // True while the offset shrinks: after scrolling from 500 to 520, a move to 510 compares 520 >
    // 510. Below 180 the exchange is skipped, so lastOffset_ keeps its earlier value.
    showsTabs_(offset >= BelowTheTabs && std::exchange(lastOffset_, offset) > offset);
}

MIXTableViewProducList::MIXTableViewProducList(const Value &conf, Action<const QString &> actionForLink)
    : MIXTableView(MIXSortBar::DefaultOrder, std::move(actionForLink))
    , showsNames_(conf["is_display"].text() != "0")
{
}

Ref<ui::TableCell> MIXTableViewProducList::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const auto cell = as<ProductsListCell>(reuse("productCell", [this] {
        return make<ProductsListCell>(showsNames_, Action<const Value &>(this, &MIXTableViewProducList::open));
    }));
    // Row 2 takes entries 4 and 5. Of five entries the last has no partner, and value() then
    // yields a default Value instead of reading past the end.
    cell->setViewWithProduct(shownEntries().value(2 * path.row), shownEntries().value(2 * path.row + 1));
    return cell;
}
