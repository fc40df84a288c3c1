#pragma once

#include "base/value.h"
#include "ui/tables/table_view.h"

// The list of a channel. It keeps all that has come for each key, a tab or a sort code, and shows one of them.
class MIXTableView : public ui::TableView, public ui::TableDataSource {
public:
    const QString &tabIndex() const { return tabIndex_; } // The key on show.
    QList<Value> entries(const QString &key) const { return lists_.value(key).entries; }
    int pageCount(const QString &key) const { return lists_.value(key).pages; }

    void refreshTableView(const QList<Value> &page, const QString &key); // Appends and shows. Not an empty page.
    void show(const QString &key);
    void scrollToTop() { setContentOffset({}); }

protected:
    MIXTableView(const QString &firstKey, Action<const QString &> actionForLink);

    QList<Value> shownEntries() const { return entries(tabIndex_); }
    void open(const Value &entry) const { actionForLink_(entry["link_url"].text()); }

private:
    struct List {
        QList<Value> entries;
        int pages = 0;
    };

    const Action<const QString &> actionForLink_;
    QHash<QString, List> lists_;
    QString tabIndex_;
};

// Large pictures.
class MIXTableViewPicList : public MIXTableView, public ui::ScrollDelegate {
public:
    // `showsTabs` hears whether the customer is on the way back to a tab bar that is out of sight.
    MIXTableViewPicList(Action<const QString &> actionForLink, Action<bool> showsTabs);

private:
    int numberOfRows(ui::TableView &, int) override { return shownEntries().size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override { return 160; }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    void willBeginDragging(ui::ScrollView &) override { lastOffset_ = contentOffset().y(); }
    void didScroll(ui::ScrollView &) override;

    const Action<bool> showsTabs_;
    double lastOffset_ = 0;
};

// Products, two in a row.
class MIXTableViewProducList : public MIXTableView {
public:
    MIXTableViewProducList(const Value &conf, Action<const QString &> actionForLink);

private:
    int numberOfRows(ui::TableView &, int) override { return (shownEntries().size() + 1) / 2; }
    double heightForRow(ui::TableView &, ui::IndexPath) override { return showsNames_ ? 225 : 180; }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;

    const bool showsNames_;
};
