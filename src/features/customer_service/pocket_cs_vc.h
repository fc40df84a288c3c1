#pragma once

#include "services/content/cms_service.h"
#include "services/messages/pocket_cs_service.h"
#include "shell/loading/loader.h"
#include "ui/scrolling/scroll_view.h"

// The home of customer service, as the server composes it: self service, the customer's questions, and new ones.
class VLPocketCSVC : public ui::ViewController {
public:
    VLPocketCSVC();

    void showBoxVC(); // Pushes the home of the account.

private:
    void viewDidLoad() override;
    void viewWillAppear() override;

    void requestData();
    void dataDidLoad(const VLCmsInfo &page);
    void checkUnread();

    // Each adds its section at `y`, and gives its bottom.
    double setGreetingView(double y);
    double setSelfServiceView(double y, const Records<Component63Item> &items);
    double setFeedbacklistView(double y);
    double setQuestionInfoView(double y, const Records<Component63Item> &types);
    Action<> opening(const Component63Item &item);

    const Ref<ui::ScrollView> scrollView_ = make<ui::ScrollView>();
    Ref<ui::View> unreadSign_;
    QString greetingText_;

    VLCmsService cmsService_;
    VLPocketCSService isHaveUnreadService_;
    Loader loader_ { this, &VLPocketCSVC::requestData };
};
