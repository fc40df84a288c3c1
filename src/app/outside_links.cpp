#include "app/outside_links.h"

#include "base/notices.h"
#include "base/text.h"
#include "core/support/links.h"
#include "features/checkout/payments.h"
#include "features/login/h5_login_view_controller.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "kit/waiting/unanswered.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "shell/login_presenter.h"
#include "shell/tab_bar_controller.h"
#include "shell/we_chat.h"

static const QString OwnPrefix = QString(OwnScheme) + "://";
static constexpr auto UnionMark = "&unionid=";

OutsideLink OutsideLink::from(const QString &address)
{
    QString link = address;
    if (address.startsWith(OwnPrefix, Qt::CaseInsensitive)) {
        const QStringList pieces = unescape(address.sliced(OwnPrefix.size())).split("//");
        link = pieces.size() < 2 ? "" : pieces[0] + "://" + pieces[1];
    }
    return { link.section(UnionMark, 0, 0), link.section(UnionMark, 1) };
}

static void weChatDidAuthorize(const WeChat::Response &response)
{
    if (response.errCode != 0)
        return VLAlertView::callAlertWhenFree("微信授权失败", {}, { "确定" });
    auto *const login = dynamic_cast<H5LoginAndRegisterViewController *>(VLTabBarController::current()->presented());
    if (login && response.state == WeChat::LoginState)
        login->sendWinXinAuthCode(response.code);
}

static void onResp(const WeChat::Response &response)
{
    using enum WeChat::Response::Kind;
    switch (response.kind) {
    case Pay:
        return Payments::shared().weChatDidAnswer(response);
    case Share:
        return notify(AppNotice::weChatDidShare, response.errCode);
    case Auth:
        return weChatDidAuthorize(response);
    case Unknown:
        return;
    }
}

void OutsideLinks::open(const QString &address, const QString &sender)
{
    if (sender == "com.alipay.safepayclient" || sender == "com.alipay.iphoneclient")
        walletDidAnswer(address);
    else if (sender == WeChat::Sender)
        onResp(WeChat::responseIn(address));
    else
        openLink(OutsideLink::from(address));
}

void OutsideLinks::openLink(const OutsideLink &outside)
{
    if (!outside.unionId.isEmpty()) {
        configService_.cancelService();
        configService_.sendUnionId(outside.unionId);
    }
    VLUIUtils::actionForLinkURL(outside.link, {}, LogPage::PushMessage, { .opensAtHome = true });
}

void OutsideLinks::walletDidAnswer(const QString &address)
{
    const QString userId = VLFunction::getQueryValueForKey("alipay_user_id", address);
    const QString code = VLFunction::getQueryValueForKey("auth_code", address);
    if (userId.isNull() || code.isNull())
        return Payments::shared().walletDidAnswer(address);
    if (VLUIUtils::isLogin() || alipayLoginService_.isBusy())
        return;
    alipayLogin_.begin();
    alipayLoginService_.alipayOAuthWithUserId(
        userId, code, alwaysAnswered<VLUserLogin>({ this, &OutsideLinks::alipayLoginDataDidLoad }));
    VLToast::showMaskToast("支付宝账号登录中...");
}

void OutsideLinks::alipayLoginDataDidLoad(const VLUserLogin &reply)
{
    VLToast::closeToast();
    alipayLogin_.didEnd(reply);
    alipayLogin_.giveUp();
    if (VLUIUtils::isLogin()) // Another login has come first, and stays.
        return;
    if (reply.hasError)
        return VLToast::showToast(reply.getErrorMsg());
    VLToast::showToast("登录成功", 1.5);
    beginSession(*reply.userInfo, LoginType::Outside);
    notify(AppNotice::walletDidLogIn);
}
