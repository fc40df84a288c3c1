/*
 * Brings the views of a table into line with its geometry. layout() loads what is due, places
 * cells, section ends and empty lines, and only then removes the views that were let go and not
 * taken up again. Code that calls the data source compares loads_ before and after, because the
 * source may load the table anew in the middle of a pass. rearrange() is the other way in: it
 * carries cells and selection over to a new geometry and animates the difference.
 */
#include "ui/tables/table_view.h"

#include <algorithm>
#include <cmath>

// The views that show a table. A layout looks only at what is in sight, however long the table is.
namespace ui {

namespace {

constexpr double RearrangeSeconds = 0.3;
constexpr double LowestEmptyRow = 20;

// Only heights are compared, and frames that merely touch don't overlap.
bool isInAny(const QList<QRectF> &sights, QRectF frame)
{
    return frame.height() > 0 && std::ranges::any_of(sights, [&](const QRectF &sight) {
        return frame.bottom() > sight.top() && frame.top() < sight.bottom();
    });
}

// Where a row comes from, or goes to.
void makeAbsent(View &cell, RowAnimation animation)
{
    cell.setAlpha(0);
    if (animation == RowAnimation::Top)
        cell.setY(cell.y() - cell.height());
}

}

void TableView::layout()
{
    loadIfNeeded();
    withoutAnimation([this] { placeRows(); });
    placeSectionEnds();
    withoutAnimation([this] { placeEmptyLines(); });
    // Comes last, so that a view let go and used again in the same pass never leaves the table.
    removeSpareViews();

    // Inside animate() the offset is final at once, but the picture passes all the rows on the way.
    const auto follow = [this] {
        requestLayout();
        if (shown().scroll == contentOffset())
            follower_.stop(); // Not left to the layout: a table out of sight gets none.
    };
    if (shown().scroll != contentOffset() && !follower_.isActive())
        follower_.start({ this, follow });
}

void TableView::didMove()
{
    if (isDragging())
        closeConfirmation();
    requestLayout();
}

void TableView::didResize(QSizeF oldSize)
{
    // Row heights don't depend on the width here, so the content keeps its height and a change of
    // height alone moves no cell.
    if (width() != oldSize.width()) {
        placeEnds();
        fitCells();
        setContentSize({ width(), contentSize().height() });
    }
    ScrollView::didResize(oldSize);
}

void TableView::placeEnds()
{
    if (headerView_)
        headerView_->setFrame(rectOf({ 0, headerView_->height() }));
    if (footerView_)
        footerView_->setFrame(rectOf({ geometry_.bottom(), footerView_->height() }));
}

QList<QRectF> TableView::sights() const
{
    // While the picture lags behind the offset there are two sights: where the content will rest,
    // and what is on the screen now. Both need their views.
    const Pose picture = shown();
    if (const QRectF pictured(picture.scroll, picture.frame.size()); pictured != visibleContent())
        return { visibleContent(), pictured };
    return { visibleContent() };
}

void TableView::placeRows()
{
    const auto sights = this->sights();
    // Collected first, because taking a cell out of the map would upset the loop over it.
    QList<IndexPath> gone;
    for (const auto &[path, cell] : cells_) {
        // A cell still on its way stays while its picture is in sight, even if its row already
        // lies elsewhere.
        if (!isInAny(sights, rectOfRow(path)) && !(isAnimating(*cell) && isInAny(sights, cell->shown().frame)))
            gone.append(path);
    }
    for (const IndexPath path : gone) {
        if (const auto shown = cells_.extract(path))
            freeCell(shown.mapped());
    }

    // The loop below walks through the geometry's own list of rows. showRow() calls the data
    // source, and a load there replaces that list, so the loop must stop before it touches another
    // row.
    const quint64 load = loads_;
    for (const QRectF &sight : sights) {
        for (const auto &row : geometry_.rowsBetween(sight.top(), sight.bottom())) {
            // Where two sights overlap, the second finds the cell already there. Rows without
            // height get none.
            if (row.height > 0 && !cells_.contains(row.path))
                showRow(row.path);
            if (loads_ != load)
                return; // These rows are gone, and another layout has been asked for.
        }
    }
}

void TableView::showRow(IndexPath path)
{
    const quint64 load = loads_;
    Ref<TableCell> cell = source_->cellForRow(*this, path);
    if (loads_ != load)
        return;
    // A source that returns null gets a plain cell, so that the row isn't asked for again in each
    // layout.
    if (!cell)
        cell = make<TableCell>();

    // A data source may keep cells of its own, and hand them out without reuse().
    if (cell->path_ && cellAt(*cell->path_) == cell.get())
        cells_.erase(*cell->path_);
    // The cell may still wait among the spare views from earlier in this layout; left there, it
    // would be removed at the end though it shows a row.
    freeCells_[cell->kind_].removeOne(cell);
    spareViews_.removeAll(Ref<View>(cell));

    cells_[path] = cell;
    cell->table_ = this;
    cell->path_ = path;
    fitCell(*cell);
    cell->setDeletable(source_->canDeleteRow(*this, path));
    if (selection_.contains(path))
        cell->setSelected(true);
    // Index 0 lies below the section ends and whatever else the table holds.
    if (cell->superview() != this)
        insert(cell, 0);
    // canDeleteRow() may have loaded the table anew, and then the path no longer stands for this
    // cell.
    if (loads_ == load)
        source_->willDisplay(*this, *cell, path);
}

void TableView::fitCell(TableCell &cell)
{
    if (!cell.path_)
        return;
    const IndexPath path = *cell.path_;
    cell.setFrame(rectOfRow(path));
    cell.placeParts();
    // In a group of three, row 0 opens it and row 2 closes it; a row alone does both.
    cell.setSeparators({ .color = separatorColor_,
        .inset = separatorInset_,
        .opensGroup = style_ == Grouped && path.row == 0,
        .closesGroup = style_ == Grouped && path.row == numberOfRows(path.section) - 1 });
}

void TableView::fitCells()
{
    for (const auto &cell : visibleCells())
        fitCell(*cell);
    requestLayout();
}

void TableView::freeCell(const Ref<TableCell> &cell)
{
    // Without a path the cell reports no taps, and fitCell() passes it over.
    cell->path_.reset();
    withoutAnimation([&] {
        if (cell->isHighlighted())
            cell->setHighlighted(false);
        if (cell->isSelected())
            cell->setSelected(false);
        cell->setDeletable(false);
    });
    // It remains a subview until removeSpareViews(), which spares a removal and an insertion if
    // reuse() hands it out before then.
    spareViews_.append(cell);
    if (!cell->kind_.isEmpty())
        freeCells_[cell->kind_].append(cell);
}

void TableView::removeSpareViews()
{
    // The list is emptied before the loop. A view that has meanwhile moved to another parent is
    // left there.
    for (const auto &view : std::exchange(spareViews_, {})) {
        if (view && view->superview() == this)
            view->removeFromSuperview();
    }
}

std::map<TableView::SectionEnd, QRectF> TableView::sectionEndsInSight() const
{
    const auto sights = this->sights();
    // Taken from the picture rather than the final offset, so that headers also stick while a
    // scroll is animated.
    const double stickingEdge = shown().scroll.y() + contentInset().top();
    std::map<SectionEnd, QRectF> frames;
    for (const QRectF &sight : sights) {
        for (const auto &section : geometry_.sectionsBetween(sight.top(), sight.bottom())) {
            QRectF header = rectOf(section.header);
            // A header sticks to the edge until the footer pushes it up. With a header of 20 at
            // 100 and the footer at 300, an edge at 150 puts it at 150, but an edge at 290 leaves
            // it at 280.
            if (style_ == Plain)
                header.moveTop(std::max(header.top(), std::min(stickingEdge, section.footer.top - header.height())));
            if (isInAny(sights, header))
                frames[{ section.index, End::Header }] = header;
            if (isInAny(sights, rectOf(section.footer)))
                frames[{ section.index, End::Footer }] = rectOf(section.footer);
        }
    }
    return frames;
}

void TableView::placeSectionEnds()
{
    const auto frames = sectionEndsInSight();
    std::erase_if(sectionEnds_, [&](const auto &shown) {
        if (!frames.contains(shown.first))
            spareViews_.append(shown.second);
        return !frames.contains(shown.first);
    });

    const quint64 load = loads_;
    for (const auto &[end, frame] : frames) {
        // An entry may hold null, which means that the source has no view for this end.
        if (const auto shown = sectionEnds_.find(end); shown != sectionEnds_.end()) {
            if (shown->second && shown->second->frame() != frame)
                shown->second->setFrame(frame);
            continue;
        }
        const auto view = end.second == End::Header ? source_->viewForHeader(*this, end.first)
                                                    : source_->viewForFooter(*this, end.first);
        if (loads_ != load)
            return;
        // Null is kept too, so the source isn't asked again while the end stays in sight.
        sectionEnds_[end] = view;
        if (!view)
            continue;
        // The source may return a view that was let go a moment ago; it must not be removed with
        // the spare ones.
        spareViews_.removeAll(view);
        withoutAnimation([&] { view->setFrame(frame); });
        if (view->superview() == this)
            continue;

        // Above the cells, and below what callers have added.
        const auto views = subviews();
        const auto isCell = [](const Ref<View> &other) { return bool(as<TableCell>(other)); };
        // Searching from the back finds the topmost cell, and the difference is its index plus
        // one. For cell, cell, other this gives 2; without any cell it gives 0.
        insert(view, int(views.rend() - std::find_if(views.rbegin(), views.rend(), isCell)));
    }
}

// A plain table looks like ruled paper: the lines go on below the last row.
void TableView::placeEmptyLines()
{
    int count = 0;
    if (style_ == Plain && !footerView_ && separatorColor_.alpha() > 0) {
        const auto *last = geometry_.lastRow();
        // The lines continue in steps of the last row, unless it is lower than 20: a last row of
        // 60 gives 60, one of 10 gives 44.
        const double step = last && last->height >= LowestEmptyRow ? last->height : TableCell::StandardHeight;
        const QRectF sight = visibleContent();
        // Steps wholly above the sight are skipped. With rows ending at 100, steps of 44 and a
        // sight from 300, four are skipped and the first line lies at 319.5.
        const double skipped = std::max(0.0, std::floor((sight.top() - geometry_.bottom()) / step));
        const double first = geometry_.bottom() + (skipped + 1) * step - TableCell::LineWidth;

        for (; first + count * step < sight.bottom(); ++count) {
            if (count == emptyLines_.size())
                addOrnament(emptyLines_.emplaceBack(make<View>()), Ornament::UnderSubviews);
            View &line = *emptyLines_[count];
            line.setFrame({ separatorInset_, first + count * step, width() - separatorInset_, TableCell::LineWidth });
            line.setBackground(separatorColor_);
        }
    }
    // Lines from the last layout are used again from the front; the surplus goes.
    while (emptyLines_.size() > count)
        emptyLines_.takeLast()->removeFromSuperview();
}

void TableView::rearrange(TableGeometry geometry, const PathMap &toNew, const PathMap &toOld, RowAnimation animation)
{
    if (!isShowing())
        animation = RowAnimation::None;
    // A copy, because moveAll() replaces geometry_ and newcomers still need their old places.
    const TableGeometry old = geometry_;
    // Reads the new geometry, so it may be used only before moveAll() moves that away. A path must
    // also exist there to survive.
    const auto survivorOf = [&](IndexPath path) {
        const auto moved = toNew(path);
        return moved && geometry.row(*moved) ? moved : std::nullopt;
    };

    for (const IndexPath path : std::exchange(selection_, {})) {
        if (const auto moved = survivorOf(path))
            selection_.insert(*moved);
    }
    for (const auto &[path, cell] : std::exchange(cells_, {})) {
        // Sets the cell's path in either case. For a removed row it becomes empty, which the end
        // of the fade in dismissCell() checks.
        if ((cell->path_ = survivorOf(path)))
            cells_[*cell->path_] = cell;
        else
            dismissCell(cell, animation);
    }

    const auto moveAll = [&] {
        adoptGeometry(std::move(geometry));
        fitCells();
    };
    if (animation == RowAnimation::None)
        return moveAll();

    const auto moveAndBringIn = [&] {
        moveAll();
        // Noted before layout() makes the cells for rows that come into sight, to tell the two
        // apart.
        const auto survivors = visibleCells();
        layout();
        for (const auto &cell : visibleCells()) {
            if (survivors.contains(cell) || !cell->path_)
                continue;
            // A newcomer may be an old row that was out of sight. If it lay at 880 and now lies at
            // 836, its cell is put at 880 without animation and then slides to 836. A row that is
            // really new starts out transparent.
            const auto oldPath = toOld(*cell->path_);
            const auto *oldRow = oldPath ? old.row(*oldPath) : nullptr;
            const double y = cell->y();
            withoutAnimation([&] { oldRow ? cell->setY(oldRow->top) : makeAbsent(*cell, animation); });
            cell->setY(y);
            cell->setAlpha(1);
        }
    };
    // The layout afterwards lets go of cells that were kept only because they were moving.
    animate(RearrangeSeconds, moveAndBringIn, { .done = { this, &View::requestLayout } });
}

// A cell that fades out isn't used again, so no row can inherit its alpha in mid-air.
void TableView::dismissCell(const Ref<TableCell> &cell, RowAnimation animation)
{
    if (animation == RowAnimation::None)
        return freeCell(cell);
    const auto remove = [cell = cell.get()] {
        // If the cell has been given a row again during the fade, it has a path and must stay.
        if (!cell->path_) {
            cell->removeFromSuperview();
            cell->setAlpha(1);
        }
    };
    if (confirming_.get() == cell.get())
        closeConfirmation();
    // At the bottom, so that the rows closing the gap pass over it.
    insert(cell, 0);
    animate(RearrangeSeconds, [&] { makeAbsent(*cell, animation); }, { .done = { cell.get(), remove } });
}

}
