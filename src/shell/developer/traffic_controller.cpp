/*
 * Lists how often each action ran, the traffic it used in kilobytes and the average per run. The
 * stored statistics are read once, in the background, when the view loads; until they arrive only
 * the head is filled. Each cell works out the average from its own entry.
 */
#include "shell/developer/traffic_controller.h"

#include "base/files.h"
#include "core/logs/statistics_manager.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"

namespace {

class TrafficCell : public ui::TableCell {
public:
    static constexpr double Height = 45;

    TrafficCell()
    {
        setBackground(Palette::clear);
        actionName_.setSmallestFont(8);
    }

    void setCellData(const Value &entry)
    {
        const qint64 count = entry["count"].integer();
        const QString usage = QString::number(entry["usage"].real(), 'f', 1);
        actionName_.setText(entry["action"].text());
        count_.setText(QString::number(count));
        usage_.setText(usage);
        // The rounded usage is divided, so the figures of a row agree with each other: 7.26 shows
        // as 7.3, and over 4 runs gives 1.8. A count of 0 gives 0.0 instead of a division by zero.
        average_.setText(QString::number(count > 0 ? realOf(usage) / count : 0.0, 'f', 1));
    }

private:
    ui::Label &addFigure(double x)
    {
        return addLabel(content(), { x, 5, 60, 35 }, {}, ui::bold(12), Palette::grey(85), Qt::AlignRight);
    }

    ui::Label &actionName_ = addLabel(content(), { 5, 5, 135, 35 }, {}, 17);
    ui::Label &count_ = addFigure(140);
    ui::Label &usage_ = addFigure(200);
    ui::Label &average_ = addFigure(260);
};

}

void TrafficController::viewDidLoad()
{
    constexpr double HeadHeight = 30;
    setTitle("流量统计(单位:Kbyte)");
    navigationItem().setTitleView(make<ui::Label>(QRectF(0, 0, 145, 44), title(), ui::bold(14), Palette::ink));
    navigationItem().setRight({ ui::barButton("清空", {}) });
    view().setBackground(Palette::page);

    view().add(table_).setFrame({ 0, HeadHeight, 320, UIFactory::screenHeight() - 123 });
    table_->setDelegate(this);
    table_->tableView().setBackground(Palette::page);
    table_->tableView().setSeparatorColor(Palette::clear);
    table_->tableView().setClips(false);

    // Rows scrolled upwards are drawn beyond the table's edge, as its clipping is off. The head
    // covers them because it is added later.
    ui::View &head = addBox(view(), { 0, 0, 320, HeadHeight }, Palette::white);
    addLabel(head, { 10, 0, 100, HeadHeight }, "API", 17, Palette::ink, Qt::AlignHCenter);
    // The headings start at 140, 200 and 260, like the figures in the cells. A change to one needs
    // the same in the other.
    double x = 140;
    for (const char *heading : { "次数", "流量", "平均" })
        addLabel(head, { std::exchange(x, x + 60), 0, 60, HeadHeight }, heading, 17, Palette::ink, Qt::AlignRight);

    const auto show
        = [this](const Value &logs) { table_->refreshTableForData(TableRow::listOf<TrafficCell>(logs.values())); };
    // The path is fetched here and travels by value, so the background work touches nothing of
    // this screen. Filling the table is left to the second action.
    inBackground([path = StatisticsManager::path()] { return Files::readValue(path)["logs"]; }, { this, show });
}
