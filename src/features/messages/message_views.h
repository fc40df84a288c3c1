#pragma once

#include "services/messages/msg_center_service.h"
#include "ui/controls/button.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

#include <QDateTime>

// The two tabs of the message centre, with their underline and the dot for new personal messages.
class MessageTabView : public ui::View {
public:
    using Kind = VLMsgCenterService::Kind;
    static constexpr double Height = 46;

    MessageTabView(double width, Action<Kind> changeTab);

    void setMessageType(Kind kind); // Only the colours.
    void setTagLinePosition(double pagesOffset) { tagLine_->setX(pagesOffset / 2); }
    void haveMsg(bool has) { redView_->setHidden(!has); }

private:
    QList<Ref<ui::Button>> tabs_;
    Ref<ui::View> tagLine_;
    Ref<ui::View> redView_;
};

class SysMsgCell : public ui::TableCell {
public:
    SysMsgCell();

    static double heightFor(const VLMsg &message);
    void setContent(const VLMsg &message);

private:
    const Ref<ui::Label> tLabel_;
    const Ref<ui::Label> contentLabel_;
};

class MyMsgCell : public ui::TableCell {
public:
    static constexpr double Height = 60;

    MyMsgCell();

    void setContent(const VLMsg &message) { contentLabel_->setText(message.content); }

private:
    const Ref<ui::Label> contentLabel_;
};

// The day and the time above a message.
class MsgSectionHeadView : public ui::View {
public:
    static constexpr double Height = 25;

    MsgSectionHeadView(double width, const QString &creationDate);

    // "今天 09:30", "昨天 18:00" or "2014-12-18 10:00", all in the shop's time zone. Empty for what is no date.
    static QString getDate(const QString &creationDate, const QDateTime &now);
};
