#include "features/messages/message_settings.h"

#include "core/logs/user_operate_log.h"
#include "kit/tables/plain_table.h"

MsgSetViewController::MsgSetViewController()
{
    setTitle("消息提醒设置");
}

void MsgSetViewController::viewDidLoad()
{
    fillWithTable(*this, switches_->table(), switches_);
    switches_->table()->setScrollable(false);
    customerWatch_.start(*this, loader_, { this, [this] { switches_->clear(); } });
    loader_.load();
}

void MsgSetViewController::viewWillAppear()
{
    if (customerWatch_.takeChange())
        loader_.load();
}

void MsgSetViewController::request()
{
    service_.getSettingStatus(loader_.expect(this, &MsgSetViewController::getStatus));
}

void MsgSetViewController::getStatus(const VLSetMsg &status)
{
    switches_->clear();
    switches_->add("系统消息", status.system, writerOf(VLMsgCenterService::Kind::System));
    switches_->add("我的消息", status.person, writerOf(VLMsgCenterService::Kind::Personal));
}

SwitchList::Write MsgSetViewController::writerOf(VLMsgCenterService::Kind kind)
{
    const LogEvent off
        = kind == VLMsgCenterService::Kind::System ? LogEvent::MuteSystemMessages : LogEvent::MutePersonalMessages;
    const auto write = [this, kind, off](bool isOn, SwitchList::Done done) {
        if (!isOn)
            UserOperateLog::addUserOperate(LogPage::Messages, off);
        service_.setSettingStatus(isOn, kind, done);
    };
    return { this, write };
}

PushSettingsTableViewController::PushSettingsTableViewController()
{
    setTitle("推送设置");
}

void PushSettingsTableViewController::viewDidLoad()
{
    fillWithTable(*this, switches_->table(), switches_);
    loader_.setUp({ .login = LoaderOptions::Login::Needed });
    customerWatch_.start(*this, loader_, { this, [this] { switches_->clear(); } });
    loader_.load();
}

void PushSettingsTableViewController::viewWillAppear()
{
    if (customerWatch_.takeChange())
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
        const auto write
            = [this, id = type->msgID](bool isOn, SwitchList::Done done) { service_.switchMessage(id, isOn, done); };
        switches_->add(type->msgName, flagOf(type->state), { this, write });
    }
}
