#pragma once

#include "base/clock.h"
#include "core/images/artwork.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"
#include "shell/slider_view_controller.h"
#include "shell/tab_bar_controller.h"
#include "support/blank_screen.h"
#include "support/service_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"

void useBlankScreens(); // Each with a title that tells which it stands for.

// The shell alone, with the clock held and blank screens.
class ShellTest : public ServiceTest {
protected:
    void SetUp() override
    {
        ServiceTest::SetUp();
        installArtwork();
        Clock::hold();
        useBlankScreens();
        screens().webLogin = [this](Action<bool> completion) {
            loginCompletion_ = completion;
            return blankScreen("登录");
        };
        slider->setFrontViewController(make<VLTabBarController>());
        ui::window().setRoot(slider);
    }

    static VLTabBarController &tabs() { return *VLTabBarController::current(); }
    static QString topTitle() { return VLUIUtils::topScreen()->title(); }
    static void settle() { Clock::advance(1); }

    void endLogin(bool isLoggedIn)
    {
        settle();
        tabs().dismiss(ui::Animated::Yes, Action<>::unowned([=, this] { loginCompletion_(isLoggedIn); }));
        settle();
        VLUIUtils::loginWasChecked(true); // The application asks after a login that is given up.
    }

    const Ref<VLSliderViewController> slider = make<VLSliderViewController>();

private:
    Action<bool> loginCompletion_;
};
