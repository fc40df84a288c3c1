#include "ui/web/web_apps.h"

#include "base/notices.h"
#include "device/stand_ins.h"
#include "net/http.h"
#include "ui/views/window.h"
#include "ui/web/web_page.h"

namespace ui {
namespace {

constexpr double SlideSeconds = 0.35;

class WebApp : public View, public WebDelegate {
public:
    WebApp(const QString &address, const QString &sender)
        : View(window().bounds().translated(window().width(), 0))
        , sender_(sender)
    {
        setBackground(Qt::white);
        auto &page = add(make<WebPage>(bounds().adjusted(0, StatusBar::Height, 0, 0)));
        page.setDelegate(this);
        page.load({ address });
    }

private:
    bool shouldLoad(WebPage &, const QString &url, bool) override
    {
        if (url.startsWith("http://") || url.startsWith("https://"))
            return true;
        // Gone at once: an alert about the answer would keep a sliding app in its blurred backdrop.
        const Ref<WebApp> keep = this;
        if (superview()) {
            removeFromSuperview();
            device::StandIns::sendLink(url, sender_);
        }
        return false;
    }

    // A server's error page leads nowhere, and the app has no other way out.
    void didFinishLoad(WebPage &page) override
    {
        page.whenDeadEnd({ this, [this] { removeFromSuperview(); } });
    }
    void didShowErrorPage(WebPage &) override { removeFromSuperview(); }
    void didFailLoad(WebPage &) override { removeFromSuperview(); }

    const QString sender_;
};

class Launcher : public Object {
public:
    Launcher() { observe(device::StandIns::willOpenWebApp, { this, &Launcher::open }); }

private:
    void open(const Value &data)
    {
        View &app = window().add(make<WebApp>(data["address"].text(), data["sender"].text()));
        animate(SlideSeconds, [&] { app.setFrame(window().bounds()); });
    }
};

}

void showWebApps()
{
    singleInstance<Launcher>();
}

}
