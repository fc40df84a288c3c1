#pragma once

#include "features/messages/switch_list.h"
#include "services/messages/message_service.h"
#include "services/messages/msg_center_service.h"
#include "shell/loading/loader.h"

// Switches the two kinds of the message centre on and off.
class MsgSetViewController : public ui::ViewController {
public:
    MsgSetViewController();

private:
    void viewDidLoad() override;
    void request();
    void getStatus(const VLSetMsg &status);

    const Ref<SwitchList> switches_ = make<SwitchList>(Action<>(this, [this] { loader_.refresh(); }));
    VLMsgCenterService service_;
    Loader loader_ { this, &MsgSetViewController::request };
};

// A switch for each type of push message that the server offers.
class PushSettingsTableViewController : public ui::ViewController {
public:
    PushSettingsTableViewController();

private:
    void viewDidLoad() override;
    void getAllMessageSettings();
    void allMessageSettingsDidLoad(const VLMessageList &settings);

    const Ref<SwitchList> switches_ = make<SwitchList>(Action<>(this, [this] { loader_.refresh(); }));
    VLMessageService service_;
    Loader loader_ { this, &PushSettingsTableViewController::getAllMessageSettings };
};
