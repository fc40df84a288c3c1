#pragma once

#include "shell/share/share_center.h"
#include "ui/web/web_page.h"

enum class OutsideAccount { Sina = 0, Tencent = 1, Alipay = 2 };

// A notice, with "third_name" and "openId": an outside service has said who is logging in.
inline constexpr auto getThirdLoginTokenNotice = "getThirdLoginToken";

// The page on which the customer lets the client use an outside account.
class VLOAuth2VC : public ui::ViewController, public ui::WebDelegate {
public:
    explicit VLOAuth2VC(OutsideAccount account); // To log in with. It posts the notice, and waits to be removed.

    // To share with. It gives way to a compose screen, and so does the `opener` whose account is being switched.
    VLOAuth2VC(Weibo service, const SharedItem &item, Weak<ui::ViewController> opener = {});

private:
    void viewDidLoad() override;
    void viewWillDisappear() override { webView_->stop(); }
    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;
    void didFinishLoad(ui::WebPage &) override;

    QString startAddress() const;
    void weiboDidRedirect(const QString &url);
    void walletDidRedirect(const QString &url);
    void responds(bool isAuthorized);
    void logInAs(const char *thirdName, const QString &openId);
    void compose();

    const std::optional<Weibo> service_; // None for the wallet.
    const Ref<VLWeiBoEngine> engine_;
    std::optional<SharedItem> item_; // None for a login.
    Weak<ui::ViewController> opener_;
    bool hasAnswer_ = false; // The page has had its say.
    const Ref<ui::WebPage> webView_ = make<ui::WebPage>();
};
