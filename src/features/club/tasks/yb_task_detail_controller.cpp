/*
 * Loads one task, shows its picture and text, and gives it a button whose title and effect depend
 * on the task. The sign-on task signs on in place and then shows a card with the reward; other
 * tasks lead to the target named in goto_page. showSignOnState runs after the load and after each
 * change in SignOn, and builds the title and the card anew each time.
 */
#include "features/club/tasks/yb_task_detail_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/club/club_parts.h"
#include "features/club/sign_on.h"
#include "kit/bounce.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"

namespace {

// What today's sign-on has brought, and what tomorrow's will.
struct YBSignView : ui::View {
    explicit YBSignView(const VLYBSignonStatus &state)
        : View({ 0, 0, 184, 88 })
    {
        setInteractive(false);
        // Wider than the card by 32 points on either side: 184 + 64 = 248.
        add(make<ui::ImageView>(QRectF(-32, -16, width() + 64, 1), "separator320"));
        addLabel(*this, { 0, 0, width(), 24 }, "签到成功", 14, Palette::ink, Qt::AlignHCenter);

        ui::StyledText earned("获得");
        earned.append(state.last_yb_count, 12, Palette::orange);
        earned.append("元宝", 12, Palette::dark);
        addLabel(*this, { 0, 30, width(), 20 }, {}, 12, Palette::dark, Qt::AlignHCenter).setText(earned);

        ui::StyledText tomorrow("明日签到 ");
        tomorrow.append("+" + state.next_yb_count, 12, Palette::orange);
        addLabel(*this, { 0, 50, width(), 20 }, {}, 12, Palette::dark, Qt::AlignHCenter).setText(tomorrow);
    }
};

// On the short phone it moves up, clear of the tab bar.
double taskButtonTop()
{
    // A screen 480 high gives 480 - 143 = 337; one 568 high would give 425 and so keeps 348.
    return std::min(348.0, UIFactory::screenHeight() - 143);
}

}

// There is no didEarn, so a fresh sign-on comes to showSignOnState like any other change.
YBTaskDetailController::YBTaskDetailController(const QString &taskId)
    : taskId_(taskId)
    , signOn_(make<SignOn>(SignOn::Listeners {
          .didChange = { this, &YBTaskDetailController::showSignOnState },
          .didFail = { this, [](const VLModel &failure) { UIFactory::showErrorMsg(failure.getErrorMsg()); } },
      }))
    , descLabel_(make<ui::Label>(QRectF(145, 60, 125, 125), "", 12, Palette::mid))
    , taskButton_(Club::orangeButton({ 10, taskButtonTop(), 300, 40 }, {}))
{
}

YBTaskDetailController::~YBTaskDetailController() = default;

void YBTaskDetailController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), mainScrollView_);
    mainScrollView_->setAlwaysBounces(Qt::Vertical);
    mainScrollView_->add(descImgView_);
    mainScrollView_->add(descLabel_).setLines(0);
    // Hidden until the task is there, since a tap needs its id and its target.
    mainScrollView_->add(taskButton_).setHidden(true);
    taskButton_->on(ui::Tapped, { this, &YBTaskDetailController::todoTaskButtonPressed });

    loader_.setUp({ .toast = LoaderOptions::Toast::Always });
    loader_.load();
}

void YBTaskDetailController::getTaskDetail()
{
    service_.getTaskDetailByID(taskId_, loader_.expect(this, &YBTaskDetailController::taskDetailDidLoad));
}

void YBTaskDetailController::taskDetailDidLoad(const VLYBTaskDetail &task)
{
    // Stored first, because isSignOnTask() and the button's action read it.
    task_ = task;
    setTitle(task.task_name);
    descImgView_->setImageURL(task.task_img);
    descLabel_->setText(task.task_content);
    // The text is measured at the label's width of 125, with 600 points as the limit for its
    // height.
    descLabel_->setHeight(graphics::textSize(task.task_content, 12, { descLabel_->width(), 600 }).height());
    taskButton_->setHidden(false);
    showSignOnState();
    // Other tasks never ask for the state, so for them isSignedOn() stays false and the button
    // keeps "去完成".
    if (isSignOnTask())
        signOn_->getState();
}

void YBTaskDetailController::showSignOnState()
{
    // The old card goes first, or repeated changes would stack one on another.
    if (const auto card = std::exchange(signResultView_, {}))
        card->removeFromSuperview();
    if (!signOn_->isSignedOn())
        return taskButton_->setTitle(isSignOnTask() ? "立即签到" : "去完成");

    taskButton_->setTitle("更多惊喜,去福利社看看");
    // isSignedOn() is true only with a state at hand, so latestState() holds a value here.
    signResultView_ = &mainScrollView_->add(make<YBSignView>(*signOn_->latestState()));
    // It starts 40 points below the screen's height and bounces up to 38 above the button's top,
    // which is 310 for a button at 348.
    signResultView_->setPosition({ 158, UIFactory::screenHeight() + 40 });
    UIFactory::setVerticalBounceFor(*signResultView_, taskButton_->y() - 38, 5, 1);
}

void YBTaskDetailController::todoTaskButtonPressed()
{
    if (!isSignOnTask())
        todoTask(task_.goto_page);
    else if (signOn_->isSignedOn())
        push(screens().welfareClub());
    else
        signOn_->signOn(*taskButton_, Waiting::resting());
}

void YBTaskDetailController::todoTask(const QString &target)
{
    // Takes what follows the first "=": "cms=123" gives "123". Without one the id is empty, and
    // the cms and product targets then do nothing, as does an unknown prefix.
    const QString id = target.section('=', 1);
    if (target.startsWith("index")) {
        VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
    } else if (target.startsWith("express")) {
        UserOperateLog::addUserOperate(LogPage::TaskDetail, LogEvent::TrackParcel);
        push(screens().parcels());
    } else if (target.startsWith("cms") && !id.isEmpty()) {
        push(screens().cmsPage({ .pageId = id }));
    } else if (target.startsWith("product") && !id.isEmpty()) {
        Club::openProduct(id);
    }
}
