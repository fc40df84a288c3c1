/*
 * Shows the sign-on, the tasks and the yuanbao total as three table rows. SignOn supplies the
 * texts and reloads the table whenever its state changes. Signing on and the yuanbao screen ask
 * for a login first, while the tasks open for a guest as well.
 */
#include "features/club/signon_folders.h"

#include "features/club/club_parts.h"
#include "features/club/sign_on.h"
#include "features/club/tasks/my_task_view_controller.h"
#include "features/club/yuanbao/my_yuanbao_controller.h"
#include "kit/overlays/toast.h"
#include "kit/panels/slide_layer.h"
#include "kit/view_parts.h"
#include "shell/login_presenter.h"
#include "ui/screens/navigation_controller.h"

// Other failures pass without a word here, where SignOn::announceFailure would show a banner.
static void tellOnlyOfNoNetwork(const VLModel &failure)
{
    if (failure.errorCode == ErrorCode::NoNetwork)
        UIFactory::showErrorMsg(failure.getErrorMsg());
}

// It is as wide as the window, so it needs a bar to be closed from.
static void slideInMyYuanbao()
{
    const auto screen = make<MyYuanbaoController>();
    screen->view().setHeight(UIFactory::screenHeight());
    VLSlideLayer &layer = VLSlideLayer::sharedLayer();
    screen->navigationItem().setLeft({ ui::barButton("关闭", { &layer, [&layer] { layer.closeSlideLayer(); } }) });
    layer.callSlideLayerWithViewCtrlor(screen, SlideEdge::Right);
    // The close button sits in this bar, so the bar has to show.
    screen->setBarHidden(false);
}

// table_ is declared before signOn_, so it exists when the listener takes its pointer. Without a
// didEarn, a fresh sign-on arrives through didChange and reloads the table too.
SignonFolders::SignonFolders()
    : signOn_(make<SignOn>(SignOn::Listeners {
        .didChange = { table_.get(), &ui::TableView::reload },
        .didFail = { this, tellOnlyOfNoNetwork },
    }))
{
    setTitle("签到");
}

// Defined here because the header only declares SignOn by name.
SignonFolders::~SignonFolders() = default;

void SignonFolders::viewDidLoad()
{
    Club::fillWithTable(view(), table_, this);
    table_->setFrame(view().bounds().adjusted(0, 44, 0, -15));
}

void SignonFolders::viewWillAppear()
{
    signOn_->getStateIfLoggedIn();
}

Ref<ui::TableCell> SignonFolders::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const auto cell = make<ui::TableCell>();
    ui::Label &label = addLabel(cell->content(), { 15, 12, 270, 20 }, "我的任务", 14);
    // The label starts out with the tasks' text, so only the other two rows replace it.
    if (path.row != TasksRow)
        label.setText(path.row == SignOnRow ? signOn_->signOnText(15) : signOn_->yuanbaoText(14));
    Club::addArrow(cell->content(), { 300, 22 });
    UIFactory::addLine(cell->content(), 45);
    return cell;
}

void SignonFolders::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    if (path.row == SignOnRow)
        VLUIUtils::whenLoggedIn({ this, [this] { signOn_->signOn(view()); } });
    else if (path.row == TasksRow)
        push(make<MyTaskViewController>());
    else
        VLUIUtils::whenLoggedIn({ this, slideInMyYuanbao });
}
