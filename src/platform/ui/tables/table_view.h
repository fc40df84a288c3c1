#pragma once

#include "ui/scrolling/scroll_view.h"
#include "ui/tables/parts/table_geometry.h"
#include "ui/views/frame.h"

#include <map>
#include <set>

namespace ui {

// Fills a table and hears what the customer does with it.
struct TableDataSource {
    virtual ~TableDataSource() = default;
    virtual int numberOfSections(TableView &) { return 1; }
    virtual int numberOfRows(TableView &, int /*section*/) { return 0; }
    virtual double heightForRow(TableView &, IndexPath) { return TableCell::StandardHeight; }
    virtual Ref<TableCell> cellForRow(TableView &, IndexPath) { return make<TableCell>(); }

    // In a plain table, headers stay in sight while their section scrolls. In a grouped one, 0 is the usual gap.
    virtual double heightForHeader(TableView &, int /*section*/) { return 0; }
    virtual Ref<View> viewForHeader(TableView &, int /*section*/) { return nullptr; }
    virtual double heightForFooter(TableView &, int /*section*/) { return 0; }
    virtual Ref<View> viewForFooter(TableView &, int /*section*/) { return nullptr; }

    virtual void willDisplay(TableView &, TableCell &, IndexPath) {}
    virtual bool shouldHighlight(TableView &, IndexPath) { return true; }
    virtual void didSelectRow(TableView &, IndexPath) {} // By a tap.
    virtual void didDeselectRow(TableView &, IndexPath) {}

    // Such a row offers "删除" after a swipe to the left, and has a control for that while the table is editing.
    virtual bool canDeleteRow(TableView &, IndexPath) { return false; } // Asked with each cell.
    virtual void commitDeletion(TableView &, IndexPath) {} // "删除" was tapped. The row stays until it is removed.
};

enum class RowAnimation { None, Fade, Top };

// A list of rows in sections. Only the rows in sight have cells.
class TableView : public ScrollView {
public:
    enum Style { Plain, Grouped };

    explicit TableView(QRectF frame = {}, Style style = Plain);

    Weak<TableDataSource> dataSource() const { return source_; }
    void setDataSource(Weak<TableDataSource> source);
    void reload(); // Asks for all heights at once, for cells when they come into sight.
    void reloadSection(int section, RowAnimation animation);
    void updateRows(const QList<IndexPath> &removed, const QList<IndexPath> &inserted, RowAnimation animation);

    // A free cell of this kind, as it was left, or a new one. `prepare` sees only the new ones: connect buttons there.
    template <class T>
    Ref<T> reuse(const QString &kind, const std::function<void(T &)> &prepare = {})
    {
        return as<T>(reuse(kind, [&] {
            const auto cell = make<T>();
            if (prepare)
                prepare(*cell);
            return Ref<TableCell>(cell);
        }));
    }
    Ref<TableCell> reuse(const QString &kind, const std::function<Ref<TableCell>()> &makeCell);

    // As of the last reload. A row that doesn't exist has an empty rectangle, and nothing happens to it.
    int numberOfSections() const { return geometry_.sectionCount(); }
    int numberOfRows(int section) const { return geometry_.rowCount(section); }
    QRectF rectOfRow(IndexPath path) const;
    QRectF rectOfSection(int section) const; // With its header and footer.
    std::optional<IndexPath> pathAt(QPointF point) const;
    void scrollRowToTop(IndexPath path, Animated animated); // Below its section's header.
    void scrollRowToMiddle(IndexPath path, Animated animated);

    // As of the last layout.
    TableCell *cellAt(IndexPath path) const; // Null unless it is in sight.
    std::optional<IndexPath> pathOf(const View &view) const; // Of a cell, or of anything inside one.
    QList<Ref<TableCell>> visibleCells() const;

    void selectRow(IndexPath path, Animated animated = Animated::No);
    void deselectRow(IndexPath path, Animated animated = Animated::Yes);
    QList<IndexPath> selectedPaths() const { return { selection_.begin(), selection_.end() }; } // None after reload().
    void setMultipleSelection(bool multiple) { selectsMany_ = multiple; }
    void setAllowsSelection(bool allows) { allowsSelection_ = allows; }
    bool isEditing() const { return isEditing_; }
    void setEditing(bool editing, Animated animated = Animated::No); // Rows can't be selected meanwhile.

    // Scroll with the rows. Setting them again takes their new height.
    Ref<View> headerView() const { return headerView_; }
    void setHeaderView(const Ref<View> &view);
    Ref<View> footerView() const { return footerView_; }
    void setFooterView(const Ref<View> &view);
    void setSeparatorColor(QColor color); // Grey at first; transparent for none.
    void setSeparatorInset(double left); // 15 at first.

    View *hitTest(QPointF point) override;

protected:
    void touchBegan(const Touch &touch) override;
    void layout() override;
    void didMove() override;
    void didResize(QSizeF oldSize) override;

private:
    friend class TableCell;

    enum class End { Header, Footer };
    using SectionEnd = std::pair<int, End>;
    using PathMap = std::function<std::optional<IndexPath>(IndexPath)>;

    TableGeometry measure();
    void adoptGeometry(TableGeometry geometry);
    void fitContent();
    void loadIfNeeded();
    void placeEnds();
    void replaceEnd(Ref<View> &end, const Ref<View> &view);
    QRectF rectOf(TableGeometry::Band band) const { return { 0, band.top, width(), band.height }; }

    QList<QRectF> sights() const;
    void placeRows();
    void showRow(IndexPath path);
    void fitCell(TableCell &cell);
    void fitCells();
    void freeCell(const Ref<TableCell> &cell);
    void removeSpareViews();
    std::map<SectionEnd, QRectF> sectionEndsInSight() const;
    void placeSectionEnds();
    void placeEmptyLines();

    void rearrange(TableGeometry geometry, const PathMap &toNew, const PathMap &toOld, RowAnimation animation);
    void dismissCell(const Ref<TableCell> &cell, RowAnimation animation);

    bool mayHighlight(IndexPath path);
    void didTapRow(IndexPath path);
    void showSelected(IndexPath path, bool selected, Animated animated);
    void closeConfirmation();

    const Style style_;
    Weak<TableDataSource> source_;
    TableGeometry geometry_;
    quint64 loads_ = 0; // A data source may reload from inside any of its calls.
    bool needsLoad_ = true;

    std::map<IndexPath, Ref<TableCell>> cells_;
    std::map<QString, QList<Ref<TableCell>>> freeCells_;
    std::map<SectionEnd, Ref<View>> sectionEnds_;
    // Stay subviews until the layout ends: one that is used again never leaves the window, and keeps the focus.
    QList<Ref<View>> spareViews_;
    FrameTicker follower_;

    Ref<View> headerView_;
    Ref<View> footerView_;
    QList<Ref<View>> emptyLines_;
    QColor separatorColor_ { 200, 199, 204 };
    double separatorInset_ = 15;

    std::set<IndexPath> selection_;
    bool selectsMany_ = false;
    bool allowsSelection_ = true;
    bool isEditing_ = false;
    Weak<TableCell> confirming_; // The one that shows "删除".
};

}
