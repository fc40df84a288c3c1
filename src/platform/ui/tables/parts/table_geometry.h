#pragma once

#include "ui/tables/table_cell.h"

#include <span>
#include <vector>

namespace ui {

// Where the rows and sections of a table lie, from top to bottom. Finds them by bisection. For the layer itself.
class TableGeometry {
public:
    struct Band {
        double top = 0;
        double height = 0;
        double bottom() const { return top + height; }
    };
    struct Row : Band {
        IndexPath path;
    };
    struct Section {
        int index = 0;
        Band header;
        Band footer;
        int firstRow = 0;
        int rowCount = 0;
    };

    explicit TableGeometry(double top = 0);

    void beginSection(double headerHeight);
    void addRow(double height);
    void endSection(double footerHeight);
    void moveTo(double top);

    double bottom() const { return bottom_; }
    int sectionCount() const { return int(sections_.size()); }
    int rowCount(int section) const;
    const Section *section(int index) const; // Null if there is none.
    const Row *row(IndexPath path) const;
    const Row *lastRow() const { return rows_.empty() ? nullptr : &rows_.back(); }

    std::span<const Row> rowsBetween(double top, double bottom) const;
    std::span<const Section> sectionsBetween(double top, double bottom) const;

private:
    Band append(double height);

    double top_;
    double bottom_;
    std::vector<Row> rows_;
    std::vector<Section> sections_;
};

}
