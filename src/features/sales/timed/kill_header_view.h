#pragma once

#include "features/sales/timed/kills_list.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/label.h"

// A tab for each time slot, and below them the countdown of the selected one.
class KillHeaderView : public ui::View {
public:
    static constexpr double Height = 81;

    struct Tab {
        bool operator==(const Tab &) const = default;

        QString title;
        SeckillStatus status;
    };

    explicit KillHeaderView(Action<int> killTabClicked);

    void updateWithInfo(const QList<Tab> &tabs, int selectedTab);
    void showTimeLeft(qint64 seconds); // Nothing left, and less, is 00:00:00.

private:
    void addTab(int index, double width);

    const Action<int> killTabClicked_;
    QList<Tab> tabs_;
    int selectedTab_ = 0;
    const Ref<ui::ScrollView> strip_;
    const Ref<ui::Label> caption_;
    const Ref<ui::Label> countdown_;
};
