#pragma once

#include "core/session/config_service.h"
#include "core/session/timestamp_service.h"
#include "services/trade/cart_service.h"
#include "shell/loading/sending.h"
#include "ui/screens/application.h"

#include <map>

class OutsideLinks;
class PushRegistration;
class SplashPicture;

// The client's life: launch, foreground and background, and the work that belongs to no screen.
class vlDemoAppDelegate : public ui::Application {
public:
    enum class Opening { Shown, Skipped }; // The splash and the intro.

    explicit vlDemoAppDelegate(Opening opening = Opening::Shown);
    ~vlDemoAppDelegate() override;

private:
    QString name() const override { return "Velora"; }
    graphics::Image icon() const override { return "Icon"; }
    graphics::Image launchImage() const override;

    void didLaunch() override;
    void didBecomeActive() override;
    void willResignActive() override;
    void didEnterBackground() override;
    void willEnterForeground() override;
    void willTerminate() override;
    void didReceivePush(const Value &payload) override;
    void didReceiveLink(const QString &link, const QString &sender) override;
    void didRegisterForPush(const QByteArray &token) override;
    QStringList unlinkedScreens() const override;
    void showUnlinkedScreen(const QString &name) override;

    void check();
    void displayMainView();
    void checkTimeStempForLaunch();
    void checkLogin();
    void loginDidCheck(const VLModel &reply, const QString &token); // The one that it was asked with.
    bool isLoginOpen() const;
    void checkUserLoginStatusResult(const VLModel &reply, const QString &token);
    void dropFormerCustomersReplies();
    void cartDidLoad(const VLCartInfo &cart);
    void addCart(const Value &productId);
    void forceToUpdate();

    const Opening opening_;
    const Ref<SplashPicture> splashPicture_;
    const Ref<PushRegistration> pushRegistration_;
    const Ref<OutsideLinks> outsideLinks_;
    VLCartService cartService_;
    std::map<QString, Sending> additions_; // By product.
    VLTimestampService timestampService_;
    VLConfigService checkLoginStatusService_;
    bool isFirstCheck_ = true;
    bool isPlainStart_ = true; // Until the first activation, unless a push or a link comes before it.
    bool updateAlertShowed_ = false;
};
