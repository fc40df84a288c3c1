#pragma once

#include "kit/tables/table_row.h"
#include "ui/tables/table_view.h"

class VLTableView;

struct VLTableViewDelegate {
    virtual ~VLTableViewDelegate() = default;

    virtual void VLTableViewDidSelectIndex(VLTableView &, int /*row*/) {} // After the row's own `tapped`.
    virtual void VLTableViewNeedLoadMore(VLTableView &) {} // For each of the last rows that comes into sight.
    virtual void VLTableViewDidScroll(VLTableView &) {}
};

// One section of rows and nothing else: the small brother of VLTableViewV2.
class VLTableView : public ui::View, public ui::TableDataSource, public ui::ScrollDelegate {
public:
    // The section's header or footer: a view, or else a gap.
    struct End {
        Ref<View> view = {};
        double height = 0;
    };

    explicit VLTableView(QRectF frame = {});

    ui::TableView &tableView() const { return *tableView_; }
    void setDelegate(Weak<VLTableViewDelegate> delegate) { delegate_ = std::move(delegate); }
    void setMoreOffset(int rows) { moreOffset_ = rows; } // Spare. 4 at first. A shorter list never asks for more.

    // These two count from the next refresh.
    void setHeader(const End &header) { header_ = header; }
    void setFooter(const End &footer) { footer_ = footer; } // Spare.

    void refreshTableForData(const QList<TableRow> &rows);
    void selectIndex(int row, ui::Animated animated); // And scrolls it to the middle.

private:
    static double heightOf(const End &end) { return end.view ? end.view->height() : end.height; }

    int numberOfRows(ui::TableView &, int) override { return rows_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int) override { return heightOf(header_); }
    Ref<View> viewForHeader(ui::TableView &, int) override { return header_.view; }
    double heightForFooter(ui::TableView &, int) override { return heightOf(footer_); }
    Ref<View> viewForFooter(ui::TableView &, int) override { return footer_.view; }
    void willDisplay(ui::TableView &, ui::TableCell &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    void didScroll(ui::ScrollView &) override { delegate_->VLTableViewDidScroll(*this); }

    const Ref<ui::TableView> tableView_ = make<ui::TableView>(bounds());
    QList<TableRow> rows_;
    End header_;
    End footer_;
    int moreOffset_ = 4;
    Weak<VLTableViewDelegate> delegate_;
};
