#pragma once

#include "services/content/magazine_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

class MagazineOnShelf;
class MagazineReaderView;
class MagazineSmall;

// Notices without data, around an open issue.
inline constexpr auto magazineWillOpenNotice = "MagazineWillOpen";
inline constexpr auto magazineWillCloseNotice = "MagazineWillClose";

// The shelf of magazines, and the one issue that is open. To be presented with Entrance::Landscape.
class MagazineController : public ui::ViewController, public ForAnybody {
public:
    explicit MagazineController(Action<> magazineWillDisappear = {}); // Hears of the back button.
    ~MagazineController() override;

    ui::Image viewSnapshot() { return view().snapshot(); }

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void viewWillDisappear() override;
    double margin(); // Left of what is laid out for MagazineSize.

    void requestForIssueList();
    void magazineListDidLoad(const VLMagazineList &list);
    void addBoards(int issueCount);
    void leaveShelf(Action<> done = {});
    void makeWay() override { leaveShelf(); }

    void showMagazine(MagazineSmall &item);
    void openFinished();
    void dismissMagazine();
    void closeFinished();

    const Action<> magazineWillDisappear_;
    VLMagazineService listService_;
    Loader loader_ { this, &MagazineController::requestForIssueList };
    const Ref<ui::ScrollView> magazineScrollView_ = make<ui::ScrollView>();
    const Ref<ui::View> dimmingMask_ = make<ui::View>();

    // While an issue is open.
    Ref<MagazineOnShelf> book_;
    Ref<MagazineReaderView> reader_;
    QPointF bookOnShelf_;
};
