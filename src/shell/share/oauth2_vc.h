#pragma once

#include "kit/web/page_frame.h"
#include "shell/current_customer.h"
#include "shell/share/share_center.h"

enum class OutsideAccount { Sina = 0, Tencent = 1, Alipay = 2 };

// A notice, with "third_name" and "openId": an outside service has said who is logging in.
inline constexpr auto getThirdLoginTokenNotice = "getThirdLoginToken";

// The page on which the customer lets the client use an outside account.
class VLOAuth2VC : public ui::ViewController, public ForAnybody, public ui::WebDelegate {
public:
    explicit VLOAuth2VC(OutsideAccount account); // To log in with. It posts the notice, and waits to be removed.

    // To share with. It gives way to a compose screen, and so does the `opener` whose account is being switched.
    VLOAuth2VC(Weibo service, const SharedItem &item, Weak<ui::ViewController> opener = {});

    void startOver(); // Also for whoever has heard the notice and couldn't log that account in.

private:
    void viewDidLoad() override;
    void viewWillDisappear() override { webView_->stop(); }
    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;

    QString startAddress() const;
    QStringList serviceHosts() const;
    void setAnswered(bool isAnswered);
    void refuseAnswer();
    void weiboDidRedirect(const QString &url);
    void walletDidRedirect(const QString &url);
    void responds(bool isAuthorized);
    void logInAs(const char *thirdName, const QString &openId);
    void compose();

    const std::optional<Weibo> service_; // None for the wallet.
    const Ref<VLWeiBoEngine> engine_;
    std::optional<SharedItem> item_; // None for a login.
    Weak<ui::ViewController> opener_;
    bool hasAnswer_ = false; // And waits for what comes of it.
    const Ref<PageFrame> webView_ = make<PageFrame>();
};
