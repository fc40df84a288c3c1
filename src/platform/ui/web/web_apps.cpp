#include "ui/web/web_apps.h"

#include "base/notices.h"
#include "device/stand_ins.h"
#include "net/http.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"
#include "ui/web/web_page.h"

#include <QUrl>

namespace ui {
namespace {

constexpr double SlideSeconds = 0.35;

class WebApp : public View, public WebDelegate {
public:
    WebApp(const QString &address, const QString &sender)
        : View(window().bounds().translated(window().width(), 0))
        , host_(QUrl(address).host())
        , sender_(sender)
    {
        setBackground(Qt::white);
        auto &page = add(make<WebPage>(bounds().adjusted(0, StatusBar::Height, 0, 0)));
        page.setDelegate(this);
        page.load({ address });
        Keys::onCancel(*this, { this, &View::removeFromSuperview }); // While the page has no way out of its own.
    }

private:
    bool shouldLoad(WebPage &page, const QString &url, bool) override
    {
        const bool isPage = url.startsWith("http://") || url.startsWith("https://");
        if (isPage && (QUrl(url).host() == host_ || page.linkSource().staysInFrame))
            return true;
        // Gone at once: an alert about the answer would keep a sliding app in its blurred backdrop. A page of somebody
        // else, such as a hotel's login, knows no way back.
        const Ref<WebApp> keep = this;
        if (superview()) {
            removeFromSuperview();
            if (!isPage)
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
    void didFallSilent(WebPage &, bool) override { removeFromSuperview(); }

    const QString host_;
    const QString sender_;
};

class Launcher : public Object {
public:
    Launcher() { observe(device::StandIns::willOpenWebApp, { this, &Launcher::open }); }

private:
    void open(const Value &data)
    {
        if (const Ref<View> former = app_.get()) // Opened again, an app shows only what it has been opened for last.
            former->removeFromSuperview();
        View &app = window().add(make<WebApp>(data["address"].text(), data["sender"].text()));
        app_ = &app;
        animate(SlideSeconds, [&] { app.setFrame(window().bounds()); });
    }

    Weak<View> app_;
};

}

void showWebApps()
{
    singleInstance<Launcher>();
}

}
