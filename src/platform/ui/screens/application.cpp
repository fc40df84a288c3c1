#include "ui/screens/application.h"

#include "base/clock.h"
#include "base/notices.h"
#include "base/program.h"
#include "device/profile.h"
#include "device/stand_ins.h"
#include "ui/overlays/notice.h"
#include "ui/screens/parts/screen_view.h"
#include "ui/screens/parts/status_bar.h"
#include "ui/views/parts/covers.h"
#include "ui/views/window.h"

#include <QCryptographicHash>

namespace ui {
namespace {

constexpr double PushTokenDelay = 0.5;

// Tells the application what happens to it, in the one order.
class Life : public Object {
public:
    Life()
    {
        observe(device::StandIns::linkDidArrive, { this, &Life::linkDidArrive });
        observe(device::StandIns::pushDidArrive, { this, &Life::pushDidArrive });
        observe(device::StandIns::didShake, { this, &Life::shake });
        observe(device::StandIns::willDial, { this, &Life::showNumber });
        observe(device::StandIns::couldNotOpen, { this, &Life::showLink });
        observe(device::StandIns::couldNotRead, { this, &Life::showUnreadable });
    }

    bool isActive() const { return state_ == State::Active; }
    QStringList unlinkedScreens() const { return application_ ? application_->unlinkedScreens() : QStringList(); }

    void launch(const Ref<Application> &application, const Arrival &arrival)
    {
        if (state_ != State::Off || !application)
            return;
        Program::atFinish(Program::Stage::Screens, [this] { terminate(); });
        application_ = application;
        state_ = State::Changing;
        StatusBar::install();
        application->didLaunch();
        tokenTimer_.once(PushTokenDelay, { this, &Life::giveToken });
        becomeActive(arrival);
    }

    void enterBackground()
    {
        if (state_ != State::Active)
            return;
        application_->willResignActive();
        state_ = State::Background;
        application_->didEnterBackground();
    }

    void enterForeground(const Arrival &arrival)
    {
        if (state_ != State::Background)
            return deliver(arrival);
        state_ = State::Changing;
        application_->willEnterForeground();
        becomeActive(arrival);
    }

    void terminate()
    {
        if (state_ == State::Off)
            return;
        state_ = State::Off;
        tokenTimer_.stop();
        const Ref<Application> application = std::exchange(application_, nullptr);
        application->willTerminate();
        Covers::shared().forgetAll();
        window().setRoot(nullptr);
        window().removeSubviews();
    }

private:
    enum class State { Off, Changing, Active, Background };

    void becomeActive(const Arrival &arrival)
    {
        deliver(arrival);
        state_ = State::Active;
        application_->didBecomeActive();
    }

    void deliver(const Arrival &arrival)
    {
        if (application_ && arrival.push)
            application_->didReceivePush(arrival.push);
        if (application_ && !arrival.link.isEmpty())
            application_->didReceiveLink(arrival.link, arrival.sender);
        if (unlinkedScreens().contains(arrival.screen))
            application_->showUnlinkedScreen(arrival.screen);
        else if (!arrival.screen.isEmpty())
            showAlert(arrival.screen, "没有这个页面", { "好" });
    }

    void linkDidArrive(const Value &data) { enterForeground({ data["link"].text(), data["sender"].text() }); }
    void pushDidArrive(const Value &payload) { enterForeground({ .push = payload }); }

    // 32 bytes that stay the same on this device, as a push service's do.
    void giveToken()
    {
        application_->didRegisterForPush(
            QCryptographicHash::hash("push " + device::profile().number.toUtf8(), QCryptographicHash::Sha256));
    }

    void shake()
    {
        if (!isActive())
            return;
        for (const auto &view : ScreenView::outermostIn(window()))
            view->shake();
    }

    void showNumber(const Value &number) { showAlert(number.text(), "请用电话拨打这个号码", { "好" }); }
    void showLink(const Value &link) { showAlert("这台电脑打不开这个链接", "它通往 " + link.text(), { "好" }); }
    void showUnreadable(const Value &names) { showAlert("有照片无法读取", names.text(), { "好" }); }

    Ref<Application> application_;
    State state_ = State::Off;
    Timer tokenTimer_;
};

}

bool isActive()
{
    return singleInstance<Life>().isActive();
}

void LifeCycle::launch(const Ref<Application> &application, const Arrival &arrival)
{
    singleInstance<Life>().launch(application, arrival);
}

void LifeCycle::enterBackground()
{
    singleInstance<Life>().enterBackground();
}

void LifeCycle::enterForeground(const Arrival &arrival)
{
    singleInstance<Life>().enterForeground(arrival);
}

QStringList LifeCycle::unlinkedScreens()
{
    return singleInstance<Life>().unlinkedScreens();
}

void LifeCycle::terminate()
{
    singleInstance<Life>().terminate();
}

}
