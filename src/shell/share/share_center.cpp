/*
 * Carries a share to the chosen service. For WeChat the picture is made small in the background
 * and the message is sent after that. For a microblog a stored token is checked first, and the
 * customer then lands on the compose screen or on the authorisation page.
 */
#include "shell/share/share_center.h"

#include "shell/share/oauth2_vc.h"
#include "shell/share/share_content_vc.h"
#include "shell/tab_bar_controller.h"
#include "shell/we_chat.h"
#include "ui/screens/navigation_controller.h"

QByteArray weChatThumbnail(const graphics::Image &picture)
{
    constexpr qsizetype MostBytes = 30'000;
    constexpr double FallbackWidth = 100;
    if (!picture)
        return {};

    double quality = 0.6;
    QByteArray jpeg = picture.jpeg(quality);
    // Quality goes 0.6, 0.3, 0.15 and so on. The last try is at about 0.0006, as 0.0012 is still
    // above the bound.
    while (jpeg.size() > MostBytes && quality > 0.001)
        jpeg = picture.jpeg(quality /= 2);
    if (jpeg.size() <= MostBytes)
        return jpeg;
    // A picture of 800 by 400 becomes 100 by 50; a very flat one keeps a height of at least 1.
    const double height = picture.size().height() * FallbackWidth / picture.size().width();
    return graphics::Image(picture.pixels()).resized({ FallbackWidth, std::max(height, 1.0) }).jpeg(1);
}

static void shareOnWeChat(WeChat::Scene scene, const SharedItem &item)
{
    const auto send = [scene, content = item.content, url = item.url](const QByteArray &thumbnail) {
        WeChat::sendMessage(scene, { content, content + url, url, thumbnail });
    };
    inBackground(
        [picture = item.thumbnail] { return weChatThumbnail(picture); }, Action<const QByteArray &>::unowned(send));
}

bool VLShareCenter::isWXAppInstalled()
{
    return WeChat::canShare();
}

void VLShareCenter::shareType(ShareType type, const SharedItem &item, Weak<ui::ViewController> delegate)
{
    switch (type) {
    case ShareType::SinaWeibo:
        return shareOnWeibo(Weibo::Sina, item, delegate);
    case ShareType::TencentWeibo:
        return shareOnWeibo(Weibo::Tencent, item, delegate);
    case ShareType::WeChatChat:
        return shareOnWeChat(WeChat::Scene::Chat, item);
    case ShareType::WeChatMoments:
        return shareOnWeChat(WeChat::Scene::Timeline, item);
    }
}

void VLShareCenter::shareOnWeibo(Weibo service, const SharedItem &item, Weak<ui::ViewController> delegate)
{
    if (ui::NavigationController *const tab = VLUIUtils::selectedTab(); tab && tab->presented())
        tab->dismiss(ui::Animated::No);

    const auto goOn = [=](bool isAuthorized) {
        const Ref<ui::ViewController> screen = delegate.get();
        if (auto *const listener = dynamic_cast<VLShareCenterDelegate *>(screen.get()))
            listener->shareViewWillShow();
        // The check may take time, so the screen can be gone or covered by now. A delegate that
        // still exists has heard of the share even if nothing is pushed.
        if (!screen || screen.get() != VLUIUtils::topScreen())
            return;
        if (isAuthorized)
            screen->push(make<VLShareContentVC>(service, item));
        else
            screen->push(make<VLOAuth2VC>(service, item));
    };
    // Kept in a member because the answer can come after this call has returned.
    tokenCheck_ = VLWeiBoEngine::forService(service);
    if (WeiboAccounts::shared().at(service).accessToken.isEmpty())
        goOn(false);
    else
        tokenCheck_->checkAccessToken({ this, goOn });
}
