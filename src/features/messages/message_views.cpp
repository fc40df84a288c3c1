/*
 * Draws the parts of the message centre: the bar with two tabs, the cells for system and personal
 * messages, and the dated header above each message. Heights of system rows come from the length
 * of the text, and row and label read them from one function so that they agree. Header dates are
 * worded relative to today.
 */
#include "features/messages/message_views.h"

#include "base/clock.h"
#include "kit/view_parts.h"
#include "ui/views/image_view.h"

namespace {

struct SystemRowHeights {
    double row;
    double text;
};

// Goes by the number of characters, without measuring: 20 give a row of 60, 21 to 50 give 75, and
// 51 give 90. The text starts at 31, so even 55 points of it end at 86, inside the row of 90.
SystemRowHeights systemRowHeights(const VLMsg &message)
{
    if (message.content.size() > 50)
        return { 90, 55 };
    return message.content.size() > 20 ? SystemRowHeights { 75, 35 } : SystemRowHeights { 60, 20 };
}

}

MessageTabView::MessageTabView(double width, Action<Kind> changeTab)
    : View({ 0, 0, width, Height })
{
    setBackground(Palette::white);
    const double half = width / 2;
    // The value of a kind is both its place in the bar and its index in tabs_, so System must be 0
    // and Personal 1, in this order.
    for (const Kind kind : { Kind::System, Kind::Personal }) {
        auto &tab = add(make<ui::Button>(
            QRectF(int(kind) * half, 0, half, Height), kind == Kind::System ? "系统消息" : "我的消息", 14));
        tab.on(ui::Tapped, { this, [changeTab, kind] { changeTab(kind); } });
        tabs_.append(&tab);
    }
    addBox(*this, { half - 0.5, 18, 1, 14 }, Palette::grey(230));
    addBox(*this, { 0, Height - 2, width, 2 }, Palette::line);
    tagLine_ = &addBox(*this, { 0, Height - 2, half, 2 }, Palette::red);
    // Sits 30 points right of the middle of the second tab: at a width of 320, that is 270.
    redView_ = &add(make<ui::ImageView>(QRectF(0.75 * width + 30, 14, 6, 6), "kefu_tishi"));
    haveMsg(false);
}

void MessageTabView::setMessageType(Kind kind)
{
    for (int index = 0; index < tabs_.size(); ++index)
        tabs_[index]->setTitleColor(index == int(kind) ? Palette::red : Palette::black);
}

SysMsgCell::SysMsgCell()
    : tLabel_(&addLabel(content(), { 15, 10, 270, 18 }, {}, 15))
    , contentLabel_(&addLabel(content(), { 15, 31, 290, 55 }, {}, 14, Palette::dark))
{
    contentLabel_->setLines(3);
}

double SysMsgCell::heightFor(const VLMsg &message)
{
    return systemRowHeights(message).row;
}

void SysMsgCell::setContent(const VLMsg &message)
{
    tLabel_->setText(message.title);
    contentLabel_->setText(message.content);
    // A cell can be filled again with a longer or shorter message, so the height is set each time.
    contentLabel_->setHeight(systemRowHeights(message).text);
}

MyMsgCell::MyMsgCell()
    : contentLabel_(&addLabel(content(), { 15, 10, 270, 40 }, {}, 14))
{
    contentLabel_->setLines(0);
}

MsgSectionHeadView::MsgSectionHeadView(double width, const QString &creationDate)
    : View({ 0, 0, width, Height })
{
    setBackground(Palette::page);
    // The text has one space, between day and time. For an unreadable date it is empty, and
    // value() then gives empty labels.
    const QStringList parts = getDate(creationDate, Clock::date()).split(' ');
    addLabel(*this, { 15, 2, 120, 19 }, parts.value(0), 12, Palette::mid);
    addLabel(*this, { width - 65, 2, 50, 19 }, parts.value(1), 12, Palette::mid, Qt::AlignRight);
    addBox(*this, { 0, -0.5, width, 0.5 }, Palette::line);
    addBox(*this, { 0, Height - 0.5, width, 0.5 }, Palette::line);
}

QString MsgSectionHeadView::getDate(const QString &creationDate, const QDateTime &now)
{
    constexpr int ShopsOffset = 8 * 60 * 60;
    const QDate day = QDate::fromString(creationDate.section(' ', 0, 0), "yyyy-MM-dd");
    const QTime time = QTime::fromString(creationDate.section(' ', 1), "HH:mm:ss");
    // Both parts must be readable; a date without a time gives an empty text.
    if (!day.isValid() || !time.isValid())
        return {};

    // Days are counted on a clock 8 hours ahead of UTC, whatever the device is set to. At 17:00
    // UTC it is already 01:00 of the next day there.
    const qint64 daysAgo = day.daysTo(now.toOffsetFromUtc(ShopsOffset).date());
    QString dayText = day.toString("yyyy-MM-dd");
    // A day that lies ahead of the device's clock also counts as today.
    if (daysAgo <= 0)
        dayText = "今天";
    else if (daysAgo == 1 && time > QTime(0, 0))
        dayText = "昨天";
    return dayText + time.toString(" HH:mm");
}
