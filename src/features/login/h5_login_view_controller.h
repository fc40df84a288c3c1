#pragma once

#include "features/login/session.h"
#include "kit/web/page_frame.h"
#include "services/account/user_service.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"

// The shop's web page for logging in or registering. It is presented without a bar, and the page answers by links.
class H5LoginAndRegisterViewController : public ui::ViewController, public ForAnybody, public ui::WebDelegate {
public:
    enum class Type { Login, Register };

    // `completion` hears, once the screen has gone, whether somebody has logged in; but nothing after a registration.
    explicit H5LoginAndRegisterViewController(Type type, Action<bool> completion = {});

    void sendWinXinAuthCode(const QString &code);
    void makeWay() override { finish(false); }

private:
    // What the page knows of an account at another service.
    struct OutsideUser {
        QString nickname;
        QString faceURL;
    };

    void viewDidLoad() override;
    void viewWillDisappear() override { webView_->stop(); }
    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;
    void didFinishLoad(ui::WebPage &) override { stopWaiting(); } // It may have refused the chat app's code.
    void didFailLoad(ui::WebPage &) override { stopWaiting(); }
    void loadPage();
    void stopWaiting();

    void pageDidLogIn(const QString &link);
    void loginDataDidLoad(const VLUserLogin &reply);
    void finish(bool isLoggedIn);

    const Type type_;
    LoginAttempt attempt_;
    bool isNewCustomer_ = false;
    bool isFinished_ = false; // The page's scripts run on while the screen leaves.
    Action<bool> completion_;
    std::optional<OutsideUser> outsideUser_;
    VLUserService loginService_;
    const Ref<PageFrame> webView_ = make<PageFrame>();
};
