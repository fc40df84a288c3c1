#pragma once

#include "base/action.h"
#include "ui/entry/focus.h"
#include "ui/touch/finger.h"
#include "ui/touch/keys.h"
#include "ui/views/view.h"
#include "ui/web/link_source.h"

namespace net {
struct Request;
}

namespace ui {

class WebPage;

struct WebDelegate {
    virtual ~WebDelegate() = default;
    // Asked before every navigation, also the first. May start another load or drop the page.
    virtual bool shouldLoad(WebPage &, const QString & /*url*/, bool /*tapped*/) { return true; }
    virtual void didStartLoad(WebPage &) {}
    virtual void didLoadResources(WebPage &, int /*finished*/, int /*started*/) {} // Both count on from page to page.
    virtual void didFinishLoad(WebPage &) {} // Whatever the status.
    virtual void didShowErrorPage(WebPage &) {} // Follows didFinishLoad() if the status was 400 or above.
    virtual void didFailLoad(WebPage &) {} // Not for a load that was refused, stopped or replaced.
    virtual void didLosePage(WebPage &page) { didFailLoad(page); } // Its process has ended, and it is blank now.
    virtual void didFallSilent(WebPage &, bool /*isSilent*/) {} // A script doesn't end; or it has, after all.
};

// A web page as an ordinary view. The delegate hears of a command only after the call has returned.
class WebPage : public View, public KeyTarget, public Finger::WheelTarget, public Keys::Finder {
public:
    explicit WebPage(QRectF frame = {});
    ~WebPage() override;

    // Has the engine ready for the first page. This holds the main thread for half a second, as that page would.
    static void startEngine();

    void setDelegate(Weak<WebDelegate> delegate);
    void load(const net::Request &request); // Its address, headers and, for POST, its body.
    void loadHtml(const QString &html, const QString &baseUrl = {});
    void reload();
    void stop();
    bool isLoading() const;
    QString url() const; // Of the page that shows. Empty before the first.
    const LinkSource &linkSource() const; // Inside shouldLoad(): where that navigation comes from.

    bool canGoBack() const;
    bool canGoForward() const;
    void goBack();
    void goForward();

    void run(const QString &script, Action<const QString &> result = {}); // Lists and objects come as JSON.
    void whenDeadEnd(Action<> then, Action<> otherwise = {}); // Looks whether nothing in the new page could lead on.
    void whenStuck(Action<> then, Action<> otherwise); // The same of a page that stays because the next didn't come.
    bool wasUsed() const; // The customer has touched it or typed in it since it came.
    bool wasBrokenOff() const; // Inside didFailLoad(): by a tap on another link, and before any form was sent.
    void setFitsWidth(bool fits); // Shrinks pages made for large screens.

    // The page's lines, scrolled into sight or not, as the engine last told them. A call asks it anew.
    QStringList readableTexts() const override;

protected:
    void didResize(QSizeF oldSize) override;
    void didChangeWindow() override;

    void touchBegan(const Touch &touch) override;
    void touchMoved(const Touch &touch) override;
    void touchEnded(const Touch &touch) override;
    void touchCancelled() override;
    bool keepsTouchFrom(const Gesture &gesture) const override;

private:
    void paint(QPainter &painter, QSizeF size) override;
    void lookForWayOn(const Action<> &whenNone, const Action<> &whenFound, bool mayWait);
    void pictureDidChange();
    void fitSurface();
    void tellReach();
    bool hasFocus() const { return Focus::view() == this; }
    void editingDidChange(const QString &kind);
    void offerChoices(const QString &json);
    void findPlaceOf(Keys::Role role, Action<std::optional<QPointF>> found) override;

    bool takesWheel(QPointF distance) const override;
    void wheelDidTurn(QPointF inWindow, QPointF distance, Finger::Wheel kind) override;

    void keyEvent(QKeyEvent &event) override;
    void inputMethodEvent(QInputMethodEvent &event) override;
    QVariant inputMethodQuery(Qt::InputMethodQuery query) override;
    bool isComposing() const override;
    void didLoseFocus() override;

    struct Parts; // Keeps the engine's headers from all who include this one.
    const std::unique_ptr<Parts> parts_;
};

}
