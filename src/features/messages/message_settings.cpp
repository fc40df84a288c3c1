/*
 * Fills two screens of switches from the server and writes each change back. In both, loader_ asks
 * for the present states, the reply rebuilds switches_, and each switch carries a function that
 * sends its new state. The list can ask for a refresh, which runs the same path again.
 */
#include "features/messages/message_settings.h"

#include "core/logs/user_operate_log.h"
#include "kit/tables/plain_table.h"

// Binds a kind to the function its switch calls. Turning off is logged, turning on is not. Each
// write makes its own service and returns it, so that the caller can hold it while the request
// runs.
static SwitchList::Write writerOf(VLMsgCenterService::Kind kind)
{
    const LogEvent off
        = kind == VLMsgCenterService::Kind::System ? LogEvent::MuteSystemMessages : LogEvent::MutePersonalMessages;
    return [kind, off](bool isOn, const SwitchList::Done &done) {
        if (!isOn)
            UserOperateLog::addUserOperate(LogPage::Messages, off);
        const auto service = std::make_shared<VLMsgCenterService>();
        service->setSettingStatus(isOn, kind, done);
        return service;
    };
}

MsgSetViewController::MsgSetViewController()
{
    setTitle("消息提醒设置");
}

void MsgSetViewController::viewDidLoad()
{
    fillWithTable(*this, switches_->table(), switches_);
    switches_->table()->setScrollable(false);
    loader_.load();
}

void MsgSetViewController::request()
{
    service_.getSettingStatus(loader_.expect(this, &MsgSetViewController::getStatus));
}

void MsgSetViewController::getStatus(const VLSetMsg &status)
{
    // A refresh comes through here again, and without this the switches would be listed twice.
    switches_->clear();
    switches_->add("系统消息", status.system, writerOf(VLMsgCenterService::Kind::System));
    switches_->add("我的消息", status.person, writerOf(VLMsgCenterService::Kind::Personal));
}

PushSettingsTableViewController::PushSettingsTableViewController()
{
    setTitle("推送设置");
}

void PushSettingsTableViewController::viewDidLoad()
{
    fillWithTable(*this, switches_->table(), switches_);
    // The login rule must be in place before the first load below.
    loader_.setUp({ .login = LoaderOptions::Login::Needed });
    loader_.load();
}

void PushSettingsTableViewController::getAllMessageSettings()
{
    service_.getMessageSettings(loader_.expect(this, &PushSettingsTableViewController::allMessageSettingsDidLoad));
}

void PushSettingsTableViewController::allMessageSettingsDidLoad(const VLMessageList &settings)
{
    switches_->clear();
    for (const auto &type : settings.msgList) {
        // Copies the id, since the switch may be flipped long after this reply is gone.
        const auto write = [id = type->msgID](bool isOn, const SwitchList::Done &done) {
            const auto service = std::make_shared<VLMessageService>();
            service->switchMessage(id, isOn, done);
            return service;
        };
        switches_->add(type->msgName, flagOf(type->state), write);
    }
}
