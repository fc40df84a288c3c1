#pragma once

#include "shell/tab_bar_controller.h"
#include "support/blank_screen.h"
#include "support/customer.h"
#include "support/service_test.h"
#include "ui/screens/application.h"

namespace ui {
class WebPage;
}

// The whole client and a sample shop of its own, used as a customer would. This one waits for launch(), so that a test
// can prepare the shop first; most tests want ShopTest below.
//
// The clock runs, but animations cost no time: each step skips to their end. No step waits for the network, so follow
// one that sends a request by comesToRead() or eventually(). A step that can't be done throws, which fails the test.
class UnlaunchedShopTest : public ServiceTest {
protected:
    struct Start {
        bool showsOpening = false; // The splash, and the intro.
        ui::Arrival arrival = {};
        bool showsHome = false; // Else a blank tab stands in, whose requests and texts get in nobody's way.
    };

    void launch(const Start &start);
    void launch() { launch({}); }

    // Texts are whole texts of a view, or lines of a web page.
    static testing::AssertionResult comesToRead(const QString &text);
    static testing::AssertionResult comesToReadPart(const QString &part);
    static testing::AssertionResult ceasesToRead(const QString &text);
    static bool reads(const QString &text) { return ui::Customer::reads(text); }
    static QStringList texts() { return ui::Customer::texts(); }

    static void open(const QString &link);
    static void show(const QString &unlinkedScreen);
    static void push(const Ref<ui::ViewController> &screen); // Onto the selected tab.
    static void selectTab(Tab tab);
    static void goBack(); // Taps the bar's left button; pops a screen that hides the bar.

    // They wait until it shows. `beside` is a text in the same row or box.
    static void tap(const QString &text, const QString &beside = {});
    static void tapPicture(const QString &name, const QString &beside = {}); // An icon, a button.
    static void tap(const ui::View &view);
    static void tapBesidePanel(); // Closes one that has come from the right.
    static void tapAt(QPointF point); // In the window.
    static void type(const QString &text); // "\n" is the return key, "\b" deletes.
    static void typeInto(const QString &placeholder, const QString &text);
    static void scrollTo(const QString &text); // Down the list in the middle of the window, loading pages on the way.
    static void typeLogin(
        const QString &name, const QString &password); // In the native or the web login, and sends it.

    void registerOnPage(const QString &mobile); // From the web login; it ends on the page's welcome.

    // In the web page that is in front. They wait for the element.
    static void tapInPage(const QString &text);
    static void typeInPage(const QString &placeholder, const QString &text);

    // Leads a page to a link, also below another screen, and waits until the page's screen has been asked about it.
    static void leadPage(ui::WebPage &page, const QString &link);

    // The frontmost view of that class that shows. Null if there is none.
    template <class T>
    static T *findView()
    {
        return static_cast<T *>(frontView([](ui::View &view) { return dynamic_cast<T *>(&view); }));
    }
    static ui::View *frontView(const std::function<bool(ui::View &)> &fits);

    static void skipAnimations();
    static void skipTime(double seconds); // For timers: a toast's, a countdown's.

    // Until no request is under way, and all is shown. Not while the shop holds one. However long that takes, the
    // client's clock moves by a quarter of a second at most.
    static void waitForReplies();

    // Takes a step, and lets the replies to it come while what it has set in motion still fades or slides, as a quick
    // shop's do. For a screen that speaks after an alert, a panel or another screen has begun to leave.
    static void withInstantReplies(const std::function<void()> &step);

    // Writes name.png into the folder that VELORA_PICTURES names, once all has loaded. Without that, does nothing.
    static void savePicture(const QString &name);

private:
    static void awaitToTap(const QString &what, const std::function<bool()> &shows);
    static void endStep();

    static inline bool stepsSkipAnimations_ = true;
};

// Launched, on the home tab, with all replies to the launch received.
class ShopTest : public UnlaunchedShopTest {
protected:
    void SetUp() override;
};

// On the phone that is 480 points high.
class ShortShopTest : public ShopTest {
protected:
    void SetUp() override;
};
