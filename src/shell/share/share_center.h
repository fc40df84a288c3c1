#pragma once

#include "services/share/weibo_engine.h"
#include "ui/screens/view_controller.h"

// Where links and pages offer a choice of these as digits, each is its number plus one.
enum class ShareType { SinaWeibo = 0, TencentWeibo = 1, WeChatChat = 2, WeChatMoments = 3 };

struct SharedItem {
    QString content;
    QString url;
    QString imageUrl = {}; // For the microblogs.
    graphics::Image thumbnail = {}; // For the chat app.
};

// For a screen that wants to know when a share is about to cover it.
struct VLShareCenterDelegate {
    virtual ~VLShareCenterDelegate() = default;
    virtual void shareViewWillShow() {}
};

// Hands an item to an outside service. Only the chat app tells how that has ended: AppNotice::weChatDidShare.
class VLShareCenter : public Object {
public:
    static VLShareCenter &sharedCenter() { return singleInstance<VLShareCenter>(); }
    static bool isWXAppInstalled();

    // A microblog's screens are pushed only while `delegate` is the selected tab's top screen. Other numbers than
    // those of ShareType do nothing.
    void shareType(ShareType type, const SharedItem &item, Weak<ui::ViewController> delegate);

private:
    void shareOnWeibo(Weibo service, const SharedItem &item, Weak<ui::ViewController> delegate);

    Ref<VLWeiBoEngine> tokenCheck_;
};

// As JPEG that is small enough for the chat app. Empty without a picture. Slow: for a worker.
QByteArray weChatThumbnail(const graphics::Image &picture);
