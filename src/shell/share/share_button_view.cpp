/*
 * Builds the panel of share buttons and passes the chosen service on to the share center. The
 * constructor goes through a fixed table and leaves out the services that the device or the
 * channel string rules out. A tap is logged, starts the share and closes the panel.
 */
#include "shell/share/share_button_view.h"

#include "core/logs/user_operate_log.h"
#include "core/support/data.h"
#include "kit/panels/slide_layer.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"

namespace {

constexpr struct {
    ShareType type;
    const char *picture;
    LogEvent event;
} ShareButtons[] = {
    { ShareType::SinaWeibo, "sina_xlwb", LogEvent::ShareOnSina },
    { ShareType::TencentWeibo, "ten_txwb", LogEvent::ShareOnTencent },
    { ShareType::WeChatChat, "weix_wxhy", LogEvent::ShareInChat },
    { ShareType::WeChatMoments, "weix_wxpyq", LogEvent::ShareInMoments },
};

bool isShareTypeSupported(ShareType type)
{
    return type == ShareType::SinaWeibo || type == ShareType::TencentWeibo || VLShareCenter::isWXAppInstalled();
}

bool isShareTypeExpected(ShareType type, const QString &channel)
{
    // The digit is the type's number plus one, so "13" offers the types numbered 0 and 2.
    return !VLFunction::checkStringValid(channel) || channel == "0" || channel.contains(QString::number(int(type) + 1));
}

void closeSharePanel()
{
    VLSlideLayer::sharedLayer().closeSlideLayer();
}

}

ShareButtonView::ShareButtonView(
    SharedItem item, const QString &channel, LogPage logPage, Weak<ui::ViewController> delegatecenter)
    : View({ 0, 0, 320, 260 })
    , item_(std::move(item))
    , logPage_(logPage)
    , delegatecenter_(std::move(delegatecenter))
{
    setBackground(Palette::page);
    addLabel(*this, { width() / 2 - 25, 30, 80, 20 }, "分享到", 17, Palette::dark);

    // Four buttons of 72 from 16 on end at 304, which leaves 16 of the 320 on the right as well.
    QRectF place(16, 80, 72, 72);
    for (const auto &service : ShareButtons) {
        if (!isShareTypeSupported(service.type) || !isShareTypeExpected(service.type, channel))
            continue;
        auto &button = add(make<ui::Button>(place));
        button.setBackgroundImage(service.picture);
        button.on(ui::Tapped, { this, [this, service] { share(service.type, service.event); } });
        // Reached only for a button that was added, so a service left out leaves no gap.
        place.translate(place.width(), 0);
    }

    auto &cancel = add(make<ui::Button>(QRectF(14, 188, width() - 28, 40), "取消", 17));
    cancel.setBackgroundImage("cancelbtn_40");
    cancel.setTitleColor(Palette::dark);
    ui::Keys::setRole(cancel, ui::Keys::Role::Cancel);
    cancel.on(ui::Tapped, { this, closeSharePanel });
}

void ShareButtonView::share(ShareType type, LogEvent event)
{
    setInteractive(false); // It is still there while it slides away.
    UserOperateLog::addUserOperate(logPage_, event);
    // Without a link or a text nothing is shared, but the tap has been logged and the panel closes
    // all the same.
    if (!item_.url.isEmpty() && !item_.content.isEmpty())
        VLShareCenter::sharedCenter().shareType(type, item_, delegatecenter_);
    closeSharePanel();
}
