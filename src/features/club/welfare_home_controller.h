#pragma once

#include "services/content/cms_service.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

class SignOn;
class SignOnPanel;

// The welfare club: its offers as the server composes them, and the panel for the sign-on, the tasks and the yuanbao.
class WelfareHomeController : public ui::ViewController, public ui::TableDataSource {
public:
    WelfareHomeController();
    ~WelfareHomeController() override;

    static constexpr int RefreshingState = 3;
    void stateChanged(int state); // Of a refresh control. In that state, offers and sign-on are asked for again.

private:
    enum Section { SuperItems, Coupons, SectionCount };

    void viewDidLoad() override;
    void viewWillAppear() override;

    int numberOfSections(ui::TableView &) override { return SectionCount; }
    int numberOfRows(ui::TableView &, int section) override;
    double heightForRow(ui::TableView &, ui::IndexPath path) override { return path.section == SuperItems ? 130 : 95; }
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    void getYBContent();
    void cmsContentDidLoad(const VLCmsInfo &page);
    void updateHeaderView();

    void openPanel();
    void updatePanel();
    void signOnDidFail(const VLModel &failure);
    void showReward(const QString &yuanbao);
    void signinButtonPressed();

    Records<FlowCompoValue> banners_;
    Records<Str> announcements_;
    Records<SuperItemInfo> superItems_;
    Records<FulisheProductListInfo> coupons_;
    VLCmsService cmsService_;
    Loader loader_ { this, &WelfareHomeController::getYBContent };
    const Ref<SignOn> signOn_;

    const Ref<ui::TableView> table_ = make<ui::TableView>();
    Weak<SignOnPanel> panel_;
};
