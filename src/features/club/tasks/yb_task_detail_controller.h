/*
 * Joins a loader for the task to a SignOn for the day's state, and keeps the views that both of
 * them change.
 */
#pragma once

#include "core/images/image_view.h"
#include "services/wallet/yuanbao_service.h"
#include "shell/loading/loader.h"
#include "ui/controls/button.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/label.h"

class SignOn;

// One task, and a button to where it is done. The sign-on is done right here.
class YBTaskDetailController : public ui::ViewController {
public:
    explicit YBTaskDetailController(const QString &taskId);
    ~YBTaskDetailController() override;

private:
    void viewDidLoad() override;
    void viewWillAppear() override { setBarHidden(false); }

    void getTaskDetail();
    void taskDetailDidLoad(const VLYBTaskDetail &task);
    void showSignOnState();
    // Looks at the loaded reply and not at taskId_, so it tells something only after
    // taskDetailDidLoad.
    bool isSignOnTask() const { return integerOf(task_.task_id) == SignOnTaskId; }

    void todoTaskButtonPressed();
    void todoTask(const QString &target);

    const QString taskId_;
    VLYBTaskDetail task_;
    VLYuanbaoService service_;
    Loader loader_ { this, &YBTaskDetailController::getTaskDetail };
    // This screen's own, not shared with the club's home, so each of them has to ask for the state
    // itself.
    const Ref<SignOn> signOn_;

    const Ref<ui::ScrollView> mainScrollView_ = make<ui::ScrollView>();
    const Ref<VLImageView> descImgView_ = make<VLImageView>(QRectF(50, 60, 70, 70));
    const Ref<ui::Label> descLabel_;
    const Ref<ui::Button> taskButton_;
    // Empty while no card shows. It is kept so that the next change can take the card away.
    Ref<ui::View> signResultView_;
};
