/*
 * Keeps the rows section by section, lets callers edit them, and answers the inner table's
 * questions about counts, heights, cells and headers from the same lists. Edits change sections_
 * alone, so the inner table learns of them at a refresh. Until then an entry's shownAt links it to
 * the row number the inner table knows, and the animated refresh works out its changes from that.
 * Lookups go through sectionAt() and rowAt(), which tolerate places that do not exist.
 */
#include "kit/tables/table_view_v2.h"

#include "kit/palette.h"

// What the table holds, and how it answers the inner table.

const VLTableViewV2::Section &VLTableViewV2::sectionAt(int section) const
{
    // Static because a reference is returned. It is needed even for an empty table, as
    // numberOfSections() reports at least one section.
    static const Section missing;
    return hasSection(section) ? sections_[section] : missing;
}

// Expects a section of zero or more. The reference holds only until sections_ changes size.
VLTableViewV2::Section &VLTableViewV2::makeSection(int section)
{
    if (!hasSection(section))
        sections_.resize(section + 1);
    return sections_[section];
}

// Points into the list, so the result must not be kept across a change of rows.
const TableRow *VLTableViewV2::rowAt(ui::IndexPath path) const
{
    const auto &rows = sectionAt(path.section).rows;
    return path.row >= 0 && path.row < rows.size() ? &rows[path.row].row : nullptr;
}

void VLTableViewV2::appendRows(const QList<TableRow> &rows, int section)
{
    // For a missing section the size is 0, and insertRows() then makes the section, even when rows
    // is empty.
    insertRows(rows, { section, int(sectionAt(section).rows.size()) });
}

void VLTableViewV2::insertData(const TableRow &row, ui::IndexPath path)
{
    insertRows({ row }, path);
}

void VLTableViewV2::insertDataArray(const QList<TableRow> &rows, ui::IndexPath below)
{
    // The new rows go after the given one: below row 2 they start at row 3, and below row -1 at
    // the top.
    insertRows(rows, { below.section, below.row + 1 });
}

void VLTableViewV2::insertRows(const QList<TableRow> &rows, ui::IndexPath first)
{
    auto &entries = makeSection(first.section).rows;
    // A place outside the section moves to its nearest end: row 9 in a section of three becomes 3.
    auto place = std::clamp<qsizetype>(first.row, 0, entries.size());
    for (const TableRow &row : rows)
        entries.insert(place++, Entry { row, std::nullopt });
}

void VLTableViewV2::deleteDataArrayByIndexPaths(const QList<ui::IndexPath> &paths)
{
    // The set drops duplicates and runs from the last path to the first. With rows 1 and 3,
    // removing 1 first would turn 3 into 2 and take out the wrong row.
    for (const ui::IndexPath path : std::set<ui::IndexPath, std::greater<>>(paths.begin(), paths.end())) {
        if (rowAt(path))
            sections_[path.section].rows.removeAt(path.row);
    }
}

void VLTableViewV2::setSectionHeights(int section, double headerHeight, double footerHeight)
{
    makeSection(section).header.bareHeight = qRound(headerHeight);
    makeSection(section).footer.bareHeight = qRound(footerHeight);
}

void VLTableViewV2::setSectionViews(int section, const Ref<View> &headerView, const Ref<View> &footerView)
{
    // Leaving out the footer view also removes one set earlier, and the bare height counts again.
    makeSection(section).header.view = headerView;
    makeSection(section).footer.view = footerView;
}

void VLTableViewV2::clearParamsOfSection(int section)
{
    if (hasSection(section))
        sections_[section].header = sections_[section].footer = {};
}

void VLTableViewV2::clearDatasOfSection(int section)
{
    if (hasSection(section))
        sections_[section].rows.clear();
}

void VLTableViewV2::clearDatas()
{
    for (Section &section : sections_)
        section.rows.clear();
}

void VLTableViewV2::clearTableDatasAndParams()
{
    sections_.clear();
}

bool VLTableViewV2::checkIfDatasClear() const
{
    return std::ranges::all_of(sections_, [](const Section &section) { return section.rows.isEmpty(); });
}

void VLTableViewV2::deselectAllInSection(int section, ui::Animated animated)
{
    for (const ui::IndexPath path : tableView_->selectedPaths()) {
        if (path.section == section)
            tableView_->deselectRow(path, animated);
    }
}

void VLTableViewV2::markRowsShown()
{
    for (Section &section : sections_) {
        for (int row = 0; row < section.rows.size(); ++row)
            section.rows[row].shownAt = row;
    }
}

void VLTableViewV2::refreshTableWithAnimation(ui::RowAnimation animation)
{
    // Keeps the view alive until the end, whatever the calls below release.
    const Ref<VLTableViewV2> keep = this;
    QList<ui::IndexPath> removed;
    QList<ui::IndexPath> inserted;
    for (int section = 0; section < sections_.size(); ++section) {
        const auto &rows = sectionAt(section).rows;
        // If A, B, C were shown, B was deleted and D appended, the entries hold 0, 2 and none. So
        // kept is {0, 2}, old row 1 is removed and new row 2 is inserted. Removed paths use the
        // old numbers, inserted ones the new.
        std::set<int> kept;
        for (int row = 0; row < rows.size(); ++row) {
            if (rows[row].shownAt)
                kept.insert(*rows[row].shownAt);
            else
                inserted.append({ section, row });
        }
        for (int row = 0; row < tableView_->numberOfRows(section); ++row) {
            if (!kept.contains(row))
                removed.append({ section, row });
        }
    }
    // Must follow the comparison: once marked, no entry would count as new.
    markRowsShown();
    tableView_->updateRows(removed, inserted, animation);
    doneLoading();
}

double VLTableViewV2::heightForRow(ui::TableView &, ui::IndexPath path)
{
    const TableRow *row = rowAt(path);
    if (!row)
        return ui::TableCell::StandardHeight;
    if (row->fixedHeight)
        return *row->fixedHeight;
    // Without a fixed height, a cell is built and filled just to be measured, on each call, so
    // costly cells do better with a fixed one.
    const auto cell = row->makeCell();
    row->fill(*cell, row->data);
    return cell->content().height();
}

Ref<ui::TableCell> VLTableViewV2::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    // Between clearDatas() and refreshTable(), the inner table still scrolls through the old rows.
    const TableRow *row = rowAt(path);
    if (!row)
        return table.reuse<ui::TableCell>("a blank cell", [](auto &cell) { cell.setBackground(Palette::clear); });
    const auto cell = table.reuse(row->kind, row->makeCell);
    // Filled on each call, since a reused cell may still show another row.
    row->fill(*cell, row->data);
    return cell;
}

void VLTableViewV2::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    if (!rowAt(path))
        return;
    const TableRow row = *rowAt(path); // A copy: its action may change the rows.
    row.tapped(row.data);
    // The path is the one that was tapped. If the action changed the rows, it may now lead to
    // another row or to none.
    delegate_->VLTableViewV2DidSelectIndexPath(path, *this);
}

void VLTableViewV2::didDeselectRow(ui::TableView &, ui::IndexPath path)
{
    delegate_->VLTableViewV2DidDeselectIndexPath(path, *this);
}
