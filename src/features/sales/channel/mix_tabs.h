#pragma once

#include "base/value.h"
#include "kit/controls/segmented_control.h"
#include "ui/scrolling/scroll_view.h"

// The two bars over a channel's list. Each reports what is asked for, and is told by its screen what to mark.

// A row of tabs, each with its "tab_index" as its key.
class MIXButtonTab : public ui::View {
public:
    void mark(const QString &key); // The first tab, if none has that key.

protected:
    MIXButtonTab(QRectF frame, Action<const QString &> tabAction);
    void addTab(const Ref<ui::Button> &button, const QString &key);

    const Ref<ui::ScrollView> scrollView_;

private:
    const Action<const QString &> tabAction_;
    QList<Ref<ui::Button>> buttons_;
    QStringList keys_;
};

// Red tabs with a "title" and a "subtitle".
class MIXHomeTab : public MIXButtonTab {
public:
    MIXHomeTab(QRectF frame, const QList<Value> &entries, Action<const QString &> tabAction);
};

// "默认", "折扣" and "价格". Its keys are the server's sort codes.
class MIXSortBar : public VLSegmentedControl {
public:
    static constexpr auto DefaultOrder = "1";

    MIXSortBar(QRectF frame, Action<const QString &> sortAction);

    void mark(const QString &code); // Of the list that shows. Takes back a choice that hasn't come about.

private:
    void didChange();

    const Action<const QString &> sortAction_;
    QString shownCode_ = DefaultOrder;
    QStringList titles_;
    bool isMarking_ = false;
};
