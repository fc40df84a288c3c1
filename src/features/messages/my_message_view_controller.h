#pragma once

#include "features/messages/message_page.h"
#include "features/messages/message_views.h"
#include "shell/loading/customer_watch.h"

// The message centre: the shop's announcements, and beside them the customer's own messages.
class MyMessageViewController : public ui::ViewController, public ui::ScrollDelegate {
public:
    explicit MyMessageViewController(bool isHaveMyMsg); // Shows the dot, and no more.

private:
    using Kind = VLMsgCenterService::Kind;

    void viewDidLoad() override;
    void viewWillAppear() override;
    void didScroll(ui::ScrollView &pages) override;
    void didEndDecelerating(ui::ScrollView &pages) override;

    void changeTab(Kind kind);
    void turnTo(Kind kind);
    void showPersonalMessages();
    void forgetCustomer();
    void setPress();

    const bool isHaveMyMsg_;
    const Ref<ui::ScrollView> scrollview_ = make<ui::ScrollView>();
    Ref<MessageTabView> tabView_;
    Ref<MessagePage> systemPage_;
    Ref<MessagePage> personalPage_;
    CustomerWatch customerWatch_;
};
