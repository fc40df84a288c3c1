/*
 * Lists the tasks of a logged-in customer and opens the one tapped. Each appearance starts the
 * loader, and the reply fills the table and fades it in. The table's alpha is what shows or hides
 * the tasks: it is 0 before the first reply, after a failure and for a guest.
 */
#include "features/club/tasks/my_task_view_controller.h"

#include "core/images/image_view.h"
#include "features/club/club_parts.h"
#include "features/club/tasks/yb_task_detail_controller.h"
#include "kit/view_parts.h"
#include "shell/login_presenter.h"
#include "ui/views/animation.h"

namespace {

// Cells are reused, so updateData sets everything that depends on the task, positions included.
class YBTaskListCell : public ui::TableCell {
public:
    static constexpr double Height = 70;

    YBTaskListCell()
    {
        Club::addArrow(content(), { Club::Width - 23, 33 });
        UIFactory::addLine(content(), Height);
    }

    void updateData(const VLYBTaskItem &task)
    {
        // Both must hold: the flag counts for the sign-on task alone.
        const bool isSignedOn = integerOf(task.task_id) == SignOnTaskId && integerOf(task.is_signon_today) == 1;
        taskImageView_.setImageURL(task.task_icon);
        taskTitleLabel_.setText(task.task_name);
        ybNumLabel_.setText(task.yb_count);
        // This comes before the description's width, which is measured up to it: 218 - 75 - 5
        // gives 138 points for a finished sign-on, and 170 - 75 - 5 gives 90 otherwise.
        ybNumLabel_.setX(isSignedOn ? 218 : 170);
        taskDescLabel_.setText(task.trade_desc);
        taskDescLabel_.setWidth(ybNumLabel_.x() - taskDescLabel_.x() - 5);
    }

private:
    VLImageView &taskImageView_ = content().add(make<VLImageView>(QRectF(15, 10, 50, 50)));
    ui::Label &taskTitleLabel_ = addLabel(content(), { 75, 14, 210, 20 }, {}, 14);
    ui::Label &taskDescLabel_ = addLabel(content(), { 75, 35, 90, 20 }, {}, 12, Palette::mid);
    ui::Label &ybNumLabel_ = addLabel(content(), { 170, 35, 100, 20 }, {}, 12, Palette::orange);
};

}

void MyTaskViewController::viewDidLoad()
{
    Club::fillWithTable(view(), table_, this);
    table_->setAlpha(0);
    const auto hideTasks = [this] { table_->setAlpha(0); };
    loader_.setUp({
        .failure = FailureCover::panel(),
        .toast = LoaderOptions::Toast::Always,
        .didFail = { this, hideTasks },
    });
}

// The guest's branch matters on a return: the customer may have logged out since, and the earlier
// tasks must not stay in sight.
void MyTaskViewController::viewWillAppear()
{
    if (VLUIUtils::isLogin())
        loader_.load();
    else
        table_->setAlpha(0);
}

void MyTaskViewController::getMyTaskInfo()
{
    service_.getMyTask(loader_.expect(this, &MyTaskViewController::myTaskDidLoad));
}

void MyTaskViewController::myTaskDidLoad(const VLYBTaskList &reply)
{
    tasks_ = reply.task_list;
    table_->reload();
    // On a later load the table is already opaque, so nothing fades; after a failure it comes back
    // this way.
    ui::animate(0.4, [this] { table_->setAlpha(1); });
}

double MyTaskViewController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return YBTaskListCell::Height;
}

Ref<ui::TableCell> MyTaskViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<YBTaskListCell>("task");
    cell->updateData(*elementAt(tasks_, path.row));
    return cell;
}

void MyTaskViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path, ui::Animated::No);
    // Only the id goes along; the detail screen loads the task itself.
    push(make<YBTaskDetailController>(elementAt(tasks_, path.row)->task_id));
}
