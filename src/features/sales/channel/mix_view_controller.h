#pragma once

#include "cms/mix/middle_ware.h"
#include "services/content/mix_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

class MIXButtonTab;
class MIXSortBar;
class MIXTableView;
class RefreshView;

// A channel: blocks from templates, and maybe below them pictures under tabs or products under a sort bar.
// One request for the list is under way at most; a tap on a bar drops it, unless it wants the same.
class MIXViewController : public ui::ViewController, public ForAnybody, public MiddleWareDelegate {
public:
    explicit MIXViewController(const QString &pageId, const QString &channelId = {});
    ~MIXViewController() override;

private:
    // What is known of the list of one tab or sort code.
    struct ListState {
        QString sort;
        bool hasMore = false;
    };

    struct ListChoice {
        QString key;
        QString sort;

        bool operator==(const ListChoice &) const = default;
    };

    void viewDidLoad() override;
    void refreshData();
    void mixDataLoad(const VLMixInfo &reply);

    void configNaviView(const Value &mixData);
    void configView(const Value &mixData);
    void appendToHead(const Ref<ui::View> &bar);
    void addContainer(const Ref<MIXTableView> &list, const Value &entries);
    void configKeepTopTab(const Value &entries);

    void choose(const ListChoice &choice);
    void tabAction(const QString &key);
    void loadMoreData();
    void loadList(const ListChoice &choice);
    void requestList();
    void listDidLoad(const VLMixInfo &reply);
    void refreshTableView(const ListChoice &choice, const Value &entries);
    void markTab(const QString &key);
    void markShownList();
    void listLoadingDidChange();

    void actionJumpByUrl(const QString &link) override;

    const QString pageId_;
    const QString channelId_;
    QString mixName_;
    QHash<QString, ListState> lists_;
    ListChoice askedFor_;
    VLMixService mixService_;
    Loader pageLoader_ { this, &MIXViewController::refreshData };
    Loader listLoader_ { this, &MIXViewController::requestList }; // The table counts the pages, for each key apart.
    const Ref<MiddleWare> mixWare_ = make<MiddleWare>(this);
    const Ref<ui::ScrollView> mainScroview_ = make<ui::ScrollView>();
    const Ref<RefreshView> loadMoreView_;

    // Null where the page has none.
    Ref<MIXTableView> mixTableView_;
    Ref<MIXButtonTab> insidetabView_;
    Ref<MIXButtonTab> outsidetabView_; // Floats over the list.
    Ref<MIXSortBar> productSegment_;
};
