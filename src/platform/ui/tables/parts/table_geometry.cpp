/*
 * Stacks the headers, rows and footers of a table into bands, each beginning where the one before
 * ended. It is filled in order: beginSection(), addRow() for its rows, endSection(), then the next
 * section. Rows of all sections share one list, so both lists stay sorted from top to bottom,
 * which the lookups by position depend on.
 */
#include "ui/tables/parts/table_geometry.h"

#include <algorithm>
#include <cmath>

namespace ui {

TableGeometry::TableGeometry(double top)
    : top_(top)
    , bottom_(top)
{
}

TableGeometry::Band TableGeometry::append(double height)
{
    // A negative, infinite or NaN height counts as 0, since a band that went upwards would break
    // the bisection.
    const Band band { bottom_, std::isfinite(height) ? std::max(height, 0.0) : 0 };
    bottom_ = band.bottom();
    return band;
}

void TableGeometry::beginSection(double headerHeight)
{
    // After sections of 3 and 2 rows, the third gets firstRow 5.
    sections_.push_back({ sectionCount(), append(headerHeight), {}, int(rows_.size()) });
}

void TableGeometry::addRow(double height)
{
    Section &section = sections_.back();
    rows_.push_back({ append(height), { section.index, section.rowCount++ } });
}

void TableGeometry::endSection(double footerHeight)
{
    sections_.back().footer = append(footerHeight);
}

void TableGeometry::moveTo(double top)
{
    // Only the difference is added, so no height has to be asked for again.
    const double shift = top - std::exchange(top_, top);
    bottom_ += shift;
    for (Row &row : rows_)
        row.top += shift;
    for (Section &section : sections_) {
        section.header.top += shift;
        section.footer.top += shift;
    }
}

int TableGeometry::rowCount(int index) const
{
    return section(index) ? section(index)->rowCount : 0;
}

const TableGeometry::Section *TableGeometry::section(int index) const
{
    return index >= 0 && index < sectionCount() ? &sections_[index] : nullptr;
}

const TableGeometry::Row *TableGeometry::row(IndexPath path) const
{
    if (path.row < 0 || path.row >= rowCount(path.section))
        return nullptr;
    return &rows_[sections_[path.section].firstRow + path.row];
}

std::span<const TableGeometry::Row> TableGeometry::rowsBetween(double top, double bottom) const
{
    // A row that merely touches an edge is left out: with rows of 44 from 0, asking for 44 to 100
    // gives those at 44 and 88.
    const auto first = std::ranges::partition_point(rows_, [&](const Row &row) { return row.bottom() <= top; });
    return { first, std::partition_point(first, rows_.end(), [&](const Row &row) { return row.top < bottom; }) };
}

std::span<const TableGeometry::Section> TableGeometry::sectionsBetween(double top, double bottom) const
{
    const auto endsAbove = [&](const Section &section) { return section.footer.bottom() <= top; };
    const auto beginsAbove = [&](const Section &section) { return section.header.top < bottom; };
    const auto first = std::ranges::partition_point(sections_, endsAbove);
    return { first, std::partition_point(first, sections_.end(), beginsAbove) };
}

}
