/*
 * Keeps a table's geometry, selection and section ends in step with its data source. Loading is
 * put off: a new source only sets needsLoad_, and the next layout, or a call that needs the rows,
 * does the work. measure() builds a geometry from the source's answers and adoptGeometry() makes
 * it the current one. reload() lets go of all cells, while reloadSection() and updateRows() hand
 * over to rearrange(), which keeps those that still have a row. The selection is a set of paths,
 * so it also covers rows that have no cell.
 */
#include "ui/tables/table_view.h"

#include <algorithm>

// What a table holds, and its selection. The views that show it are placed in table_layout.cpp.
namespace ui {

namespace {

constexpr double GroupGap = 35;
constexpr double SelectionFadeSeconds = 0.4;
const QColor GroupedBackground(239, 239, 244);

// Where a row comes to lie once rows have been removed (by their old paths) and inserted (by their new ones).
std::optional<IndexPath> pathAfter(
    IndexPath path, const std::set<IndexPath> &removed, const std::set<IndexPath> &inserted)
{
    if (removed.contains(path))
        return std::nullopt;
    // Removed rows above the path pull it up, then inserted ones push it down. With rows 1 and 3
    // removed and 0 and 2 inserted, row 4 first becomes 2; row 0 makes it 3, and row 2 makes it 4.
    path.row -= int(std::distance(removed.lower_bound({ path.section, 0 }), removed.lower_bound(path)));
    // The set is sorted and the path grows inside the loop, because inserted paths already count
    // the rows inserted before them.
    for (auto added = inserted.lower_bound({ path.section, 0 }); added != inserted.end() && *added <= path; ++added)
        ++path.row;
    return path;
}

}

TableView::TableView(QRectF frame, Style style)
    : ScrollView(frame)
    , style_(style)
{
    setBackground(style == Grouped ? GroupedBackground : QColor(Qt::white));
    setAlwaysBounces(Qt::Vertical);
}

void TableView::setDataSource(Weak<TableDataSource> source)
{
    source_ = std::move(source);
    needsLoad_ = true;
    requestLayout();
}

void TableView::loadIfNeeded()
{
    if (needsLoad_)
        reload();
}

void TableView::reload()
{
    // Keeps the table alive, should the data source drop it during one of the calls.
    const Ref<TableView> keep = this;
    TableGeometry geometry = measure();

    // Backwards, so that reuse() gives each row the cell that it had.
    const auto cells = std::exchange(cells_, {});
    for (auto cell = cells.rbegin(); cell != cells.rend(); ++cell)
        freeCell(cell->second);
    for (const auto &[end, view] : std::exchange(sectionEnds_, {}))
        spareViews_.append(view);
    selection_.clear();
    adoptGeometry(std::move(geometry));
}

TableGeometry TableView::measure()
{
    // Cleared before the source is asked, so that a call from there doesn't load again, and a
    // source set meanwhile still gets its load.
    needsLoad_ = false;
    // A negative number of sections counts as none.
    QList<int> rowCounts(std::max(source_->numberOfSections(*this), 0));
    for (int section = 0; section < rowCounts.size(); ++section)
        rowCounts[section] = source_->numberOfRows(*this, section);

    // In a grouped table an end without height becomes a gap: 35 above the first section if there
    // is no header view, and half of it elsewhere. A footer and the next header thus make 17.5 +
    // 17.5 = 35.
    const auto orGap = [this](double height, double gap) { return style_ == Grouped && height <= 0 ? gap : height; };
    TableGeometry geometry(headerView_ ? headerView_->height() : 0);
    for (int section = 0; section < rowCounts.size(); ++section) {
        const bool opensTable = section == 0 && !headerView_;
        geometry.beginSection(orGap(source_->heightForHeader(*this, section), opensTable ? GroupGap : GroupGap / 2));
        for (int row = 0; row < rowCounts[section]; ++row)
            geometry.addRow(source_->heightForRow(*this, { section, row }));
        geometry.endSection(orGap(source_->heightForFooter(*this, section), GroupGap / 2));
    }
    return geometry;
}

void TableView::adoptGeometry(TableGeometry geometry)
{
    // Tells a layout in progress that the rows it was going through are gone.
    ++loads_;
    geometry_ = std::move(geometry);
    fitContent();
}

void TableView::fitContent()
{
    placeEnds();
    requestLayout();
    setContentSize({ width(), geometry_.bottom() + (footerView_ ? footerView_->height() : 0) });
    returnToEnd();
}

void TableView::reloadSection(int section, RowAnimation animation)
{
    const Ref<TableView> keep = this;
    // A load that is still due covers all sections, so there is nothing to animate from.
    if (needsLoad_)
        return reload();
    TableGeometry geometry = measure();
    // Without their entries, the next layout asks the source for both views again.
    for (const End end : { End::Header, End::Footer }) {
        if (const auto shown = sectionEnds_.extract({ section, end }))
            spareViews_.append(shown.mapped());
    }
    // Paths in this section lead nowhere in either direction, so its cells leave and new ones come
    // in, and its rows lose their selection. The other sections keep their paths.
    const auto others = [=](IndexPath path) { return path.section == section ? std::nullopt : std::optional(path); };
    rearrange(std::move(geometry), others, others, animation);
}

void TableView::updateRows(const QList<IndexPath> &removed, const QList<IndexPath> &inserted, RowAnimation animation)
{
    const Ref<TableView> keep = this;
    // As sets, the lists may name a path twice and still count it once.
    const std::set<IndexPath> gone(removed.begin(), removed.end());
    const std::set<IndexPath> added(inserted.begin(), inserted.end());
    // If 2 of 5 rows go and 1 is added, the source must now report 4: 4 - 5 equals 1 - 2.
    const auto addsUp = [&](int section) {
        return source_->numberOfRows(*this, section) - numberOfRows(section)
            == std::ranges::count(added, section, &IndexPath::section)
            - std::ranges::count(gone, section, &IndexPath::section);
    };

    // If the lists don't explain the new counts, no cell can be trusted to show its row.
    bool isExplained = !needsLoad_ && source_->numberOfSections(*this) == numberOfSections();
    for (int section = 0; isExplained && section < numberOfSections(); ++section)
        isExplained = addsUp(section);
    // The way out for lists that don't match: everything loads anew, without animation, and the
    // selection is lost.
    if (!isExplained)
        return reload();

    const auto toNew = [&](IndexPath path) { return pathAfter(path, gone, added); };
    // The same rule with the roles exchanged leads back: what was added is taken out, and what was
    // removed is put in.
    const auto toOld = [&](IndexPath path) { return pathAfter(path, added, gone); };
    rearrange(measure(), toNew, toOld, animation);
}

Ref<TableCell> TableView::reuse(const QString &kind, const std::function<Ref<TableCell>()> &makeCell)
{
    if (auto &free = freeCells_[kind]; !free.isEmpty()) {
        // From the end of the list, where reload() put the topmost rows last.
        const auto cell = free.takeLast();
        cell->prepareForReuse();
        return cell;
    }
    const auto cell = makeCell();
    if (cell)
        cell->kind_ = kind;
    return cell;
}

QRectF TableView::rectOfRow(IndexPath path) const
{
    const auto *row = geometry_.row(path);
    return row ? rectOf(*row) : QRectF();
}

QRectF TableView::rectOfSection(int index) const
{
    const auto *section = geometry_.section(index);
    return section ? rectOf({ section->header.top, section->footer.bottom() - section->header.top }) : QRectF();
}

std::optional<IndexPath> TableView::pathAt(QPointF point) const
{
    // The first row that ends below the point is either under it or lies further down. With a
    // header from 0 to 20 and a row from 20 to 64, a point at 10 finds that row, but its top shows
    // that the point is in the header.
    const auto rows = geometry_.rowsBetween(point.y(), geometry_.bottom());
    if (rows.empty() || rows.front().top > point.y())
        return std::nullopt;
    return rows.front().path;
}

void TableView::scrollRowToTop(IndexPath path, Animated animated)
{
    loadIfNeeded();
    if (const auto *row = geometry_.row(path)) {
        // In a plain table the header sticks to the top edge and would cover the row. A row at 500
        // under a header of 20 therefore asks for the offset 480, less any inset.
        const double covered = style_ == Plain ? geometry_.section(path.section)->header.height : 0;
        setContentOffset(nearestRest({ 0, row->top - covered - contentInset().top() }), animated);
    }
}

void TableView::scrollRowToMiddle(IndexPath path, Animated animated)
{
    loadIfNeeded();
    if (const auto *row = geometry_.row(path)) {
        // The middle of what the insets leave free, so that bars over the content don't push the
        // row off centre.
        const double middle = bounds().marginsRemoved(contentInset()).center().y();
        setContentOffset(nearestRest({ 0, row->top + row->height / 2 - middle }), animated);
    }
}

TableCell *TableView::cellAt(IndexPath path) const
{
    const auto found = cells_.find(path);
    return found == cells_.end() ? nullptr : found->second.get();
}

std::optional<IndexPath> TableView::pathOf(const View &view) const
{
    for (const auto &[path, cell] : cells_) {
        if (view.isInside(*cell))
            return path;
    }
    return std::nullopt;
}

QList<Ref<TableCell>> TableView::visibleCells() const
{
    QList<Ref<TableCell>> cells;
    for (const auto &[path, cell] : cells_)
        cells.append(cell);
    return cells;
}

void TableView::selectRow(IndexPath path, Animated animated)
{
    loadIfNeeded();
    if (!geometry_.row(path))
        return;
    // Goes over a copy, because deselectRow() takes paths out of the selection. The data source
    // hears nothing from here; didTapRow() reports to it.
    for (const IndexPath other : selectsMany_ ? QList<IndexPath>() : selectedPaths()) {
        if (other != path)
            deselectRow(other, animated);
    }
    if (selection_.insert(path).second)
        showSelected(path, true, animated);
}

void TableView::deselectRow(IndexPath path, Animated animated)
{
    if (selection_.erase(path))
        showSelected(path, false, animated);
}

void TableView::showSelected(IndexPath path, bool selected, Animated animated)
{
    // A row out of sight has no cell; showRow() gives it the look when it comes into sight.
    const Ref<TableCell> cell = cellAt(path);
    if (cell && animated == Animated::Yes)
        animate(SelectionFadeSeconds, [&] { cell->setSelected(selected); });
    else if (cell)
        cell->setSelected(selected);
}

bool TableView::mayHighlight(IndexPath path)
{
    // While the table is being edited no cell takes a press, and so no tap arrives either.
    return allowsSelection_ && !isEditing_ && source_->shouldHighlight(*this, path);
}

void TableView::didTapRow(IndexPath path)
{
    if (selectsMany_ && selection_.contains(path)) {
        deselectRow(path, Animated::No);
        source_->didDeselectRow(*this, path);
        return;
    }
    // Noted first, since selectRow() removes them when only one row may be selected.
    const auto before = selectedPaths();
    selectRow(path);
    // Tapping the row that is already selected reports no deselection, but it does report the
    // selection again.
    for (const IndexPath other : before) {
        if (!selectsMany_ && other != path)
            source_->didDeselectRow(*this, other);
    }
    // The source may have changed the table in the calls above, so the row must still exist.
    if (geometry_.row(path))
        source_->didSelectRow(*this, path);
}

void TableView::setHeaderView(const Ref<View> &view)
{
    replaceEnd(headerView_, view);
}

void TableView::setFooterView(const Ref<View> &view)
{
    replaceEnd(footerView_, view);
}

void TableView::replaceEnd(Ref<View> &end, const Ref<View> &view)
{
    const Ref<TableView> keep = this;
    // Setting the same view again leaves it where it is.
    if (const auto old = std::exchange(end, view); old && old != end && old->superview() == this)
        old->removeFromSuperview();
    if (end && end->superview() != this)
        add(end);

    // The sections begin below the header view. If it grows from 0 to 60, all bands move down by
    // 60 and the data source isn't asked again.
    geometry_.moveTo(headerView_ ? headerView_->height() : 0);
    fitContent();
    fitCells();
}

void TableView::setSeparatorColor(QColor color)
{
    // An invalid colour becomes transparent, which hides the lines of the cells and those below
    // the last row.
    separatorColor_ = color.isValid() ? color : Qt::transparent;
    fitCells();
}

void TableView::setSeparatorInset(double left)
{
    separatorInset_ = left;
    // This also asks for a layout, in which the lines below the last row take the new inset.
    fitCells();
}

}
