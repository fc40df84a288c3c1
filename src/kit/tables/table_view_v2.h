#pragma once

#include "kit/refreshing/list_ends.h"
#include "kit/refreshing/load_more.h"
#include "kit/refreshing/reload_covers.h"
#include "kit/tables/table_row.h"
#include "ui/scrolling/refresh_control.h"
#include "ui/tables/table_view.h"

class VLTableViewV2;

enum class RefreshStyle { None, Pull };
enum class LoadMoreStyle { None, Automatic, ByTap };

struct VLTableViewV2Delegate {
    virtual ~VLTableViewV2Delegate() = default;
    // The table waits from now on, until refreshTable(), doneLoading() or showTapRefreshCover().
    virtual void VLTableViewV2DidTrigger(ListTrigger, VLTableViewV2 &) {}
    virtual void VLTableViewV2DidSelectIndexPath(ui::IndexPath, VLTableViewV2 &) {} // After the row's own action.
    virtual void VLTableViewV2DidDeselectIndexPath(ui::IndexPath, VLTableViewV2 &) {}
    virtual void VLTableViewV2DidScroll(VLTableViewV2 &) {}
    virtual void VLTableViewV2DidEndDragging(VLTableViewV2 &, bool /*willDecelerate*/) {}
    virtual void VLTableViewV2DidEndDecelerating(VLTableViewV2 &) {}
};

// A table that is filled from data alone, with pull to refresh, a load-more footer and a cover for failures.
// Changes of rows, styles and logos show at the next refreshTable().
//
//     list_->appendDataArray<OfferCell>(reply.offers, { this, &OffersScreen::openOffer });
//     list_->setLoadMoreStyle(paging_.hasMore() ? LoadMoreStyle::Automatic : LoadMoreStyle::None);
//     list_->refreshTable();
class VLTableViewV2 : public ui::View, public ui::TableDataSource, public ui::ScrollDelegate {
public:
    // The title of the pull control: the placeholder, and after a refresh its time between head and tail.
    struct RefreshDateParams {
        QString placeholder = {};
        QString head = {};
        QString tail = {};
        QString format = "yyyy-MM-dd HH:mm";
        QColor color = {};
        std::optional<ui::Font> font = {};
    };

    explicit VLTableViewV2(QRectF frame = {});

    void setDelegate(Weak<VLTableViewV2Delegate> delegate) { delegate_ = std::move(delegate); }
    void setRefreshStyle(RefreshStyle style) { refreshStyle_ = style; }
    void setLoadMoreStyle(LoadMoreStyle style) { loadMoreStyle_ = style; }
    void setHeaderLogo(const ui::Image &logo) { logoHeaderView_->setLogo(logo); } // Where there is no refreshing.
    void setFooterLogo(const ui::Image &logo) { logoFooterView_->setLogo(logo); } // Where there is no more to load.
    void setRefreshDateParams(const RefreshDateParams &params);

    // For restyling and selecting. The inner table's data source, delegate and footer view are taken.
    ui::TableView &tableView() { return *tableView_; }
    VLTMoreFooterView &moreFooterView() { return *moreFooterView_; }
    VLTRefreshCoverView &refreshCoverView() { return *refreshCoverView_; }
    ui::RefreshControl &dragRefreshControll() { return *dragRefreshControll_; }

    // Adding to a section makes it, and those before it. A tapped row stays selected.
    template <class Cell, class Data>
    void appendData(const Data &data, const TableRow::Tap<Data> &tapped = {}, int section = 0)
    {
        appendRows({ TableRow::of<Cell>(data, tapped) }, section);
    }
    template <class Cell, class Data>
    void appendDataArray(const QList<Data> &list, const TableRow::Tap<Data> &tapped = {}, int section = 0)
    {
        appendRows(TableRow::listOf<Cell>(list, tapped), section);
    }
    void insertData(const TableRow &row, ui::IndexPath path); // Spare.
    void insertDataArray(const QList<TableRow> &rows, ui::IndexPath below);
    void deleteDataArrayByIndexPaths(const QList<ui::IndexPath> &paths);
    template <class Data> // Spare.
    void deleteDataArray(const QList<Data> &list, int section)
    {
        for (const Data &data : list) {
            while (const auto path = indexPathForData(data, section))
                deleteDataArrayByIndexPaths({ *path });
        }
    }

    void setSectionHeights(int section, double headerHeight, double footerHeight); // A view's own height wins.
    void setSectionViews(int section, const Ref<View> &headerView, const Ref<View> &footerView = nullptr);
    void clearParamsOfSection(int section); // Spare.
    void clearDatasOfSection(int section); // Spare.
    void clearDatas(); // Sections and their headers stay.
    void clearTableDatasAndParams(); // Spare.

    // Null if there is no such row, or if it holds another type.
    template <class Data>
    const Data *cellDataForIndexPath(ui::IndexPath path) const
    {
        const TableRow *row = rowAt(path);
        return row ? std::any_cast<Data>(&row->data) : nullptr;
    }
    template <class Data> // Spare.
    std::optional<ui::IndexPath> indexPathForData(const Data &data, int section) const
    {
        for (ui::IndexPath path { section, 0 }; rowAt(path); ++path.row) {
            if (const Data *held = cellDataForIndexPath<Data>(path); held && *held == data)
                return path;
        }
        return std::nullopt;
    }
    bool checkIfDatasClear() const; // No section has a row.
    void deselectAllInSection(int section, ui::Animated animated);

    void refreshTable();
    void refreshTableWithAnimation(ui::RowAnimation animation); // Rows that stay keep their cells.
    void tableTrigger(ListTrigger trigger); // Not while the table waits, nor for a style that is off.
    void doneLoading();
    void showTapRefreshCover(); // Removes all rows. A tap on the cover triggers a refresh, whatever the style.

private:
    struct Entry {
        TableRow row;
        std::optional<int> shownAt; // Its number when the inner table was last told. None: it is new.
    };
    struct SectionEnd {
        double height() const { return view ? view->height() : bareHeight; }

        double bareHeight = 0;
        Ref<View> view;
    };
    struct Section {
        QList<Entry> rows;
        SectionEnd header;
        SectionEnd footer;
    };

    int numberOfSections(ui::TableView &) override { return std::max<int>(sections_.size(), 1); }
    int numberOfRows(ui::TableView &, int section) override { return sectionAt(section).rows.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int section) override { return sectionAt(section).header.height(); }
    Ref<View> viewForHeader(ui::TableView &, int section) override { return sectionAt(section).header.view; }
    double heightForFooter(ui::TableView &, int section) override { return sectionAt(section).footer.height(); }
    Ref<View> viewForFooter(ui::TableView &, int section) override { return sectionAt(section).footer.view; }
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    void didDeselectRow(ui::TableView &, ui::IndexPath path) override;

    void didScroll(ui::ScrollView &) override;
    void didEndDragging(ui::ScrollView &, bool willDecelerate) override;
    void didEndDecelerating(ui::ScrollView &) override;

    bool hasSection(int section) const { return section >= 0 && section < sections_.size(); }
    const Section &sectionAt(int section) const; // An empty one if it is missing.
    Section &makeSection(int section);
    const TableRow *rowAt(ui::IndexPath path) const;
    void appendRows(const QList<TableRow> &rows, int section);
    void insertRows(const QList<TableRow> &rows, ui::IndexPath first);
    void markRowsShown();

    void showEnds();
    void dragRefreshAction();
    void beginLoading(ListTrigger trigger);
    void endRefresh();
    void showRefreshTitle(const QString &text);

    const Ref<ui::TableView> tableView_ = make<ui::TableView>(bounds());
    const Ref<VLTMoreFooterView> moreFooterView_;
    const Ref<VLTRefreshCoverView> refreshCoverView_;
    const Ref<ui::RefreshControl> dragRefreshControll_ = make<ui::RefreshControl>();
    const Ref<VLLogoView> logoHeaderView_ = make<VLLogoView>(ListEnd::Top);
    const Ref<VLLogoView> logoFooterView_ = make<VLLogoView>(ListEnd::Bottom);

    Weak<VLTableViewV2Delegate> delegate_;
    QList<Section> sections_;
    RefreshStyle refreshStyle_ = RefreshStyle::None;
    LoadMoreStyle loadMoreStyle_ = LoadMoreStyle::None;
    std::optional<ListTrigger> loading_;
    std::optional<RefreshDateParams> refreshDateParams_;
};
