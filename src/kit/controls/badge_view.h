#pragma once

#include "ui/views/image_view.h"

class Value;

// A red dot on an icon. It shows while the message centre counts unread messages for the icon's link.
class VLBadgeView : public ui::ImageView {
public:
    VLBadgeView(QRectF frame, const QString &linkURL);

private:
    void receiveUnreadMsgCount(const Value &counts);

    const QString linkURL_;
};
