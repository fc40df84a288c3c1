/*
 * Presents a web page as a view, though the engine draws it off the screen in a surface. The
 * surface reports each new picture, which asks for a repaint, and paint() draws the latest one.
 * Touches, wheel turns, keys and input method events go the other way, in the view's own points.
 * Loads and steps through the history go to the navigator, scripts to the engine page. Keyboard
 * focus ties these together: a tapped field gives it to the view, which shrinks the surface above
 * the keyboard, and losing it undoes both.
 */
#include "ui/web/web_page.h"

#include "base/notices.h"
#include "base/value.h"
#include "net/reach.h"
#include "ui/entry/parts/keyboard.h"
#include "ui/touch/gesture.h"
#include "ui/views/frame.h"
#include "ui/views/parts/stage.h"
#include "ui/views/window.h"
#include "ui/web/parts/choice_sheet.h"
#include "ui/web/parts/companion.h"
#include "ui/web/parts/engine.h"
#include "ui/web/parts/engine_page.h"
#include "ui/web/parts/navigator.h"
#include "ui/web/parts/surface.h"

#include <QDeadlineTimer>
#include <QInputMethodEvent>
#include <QKeyEvent>
#include <QWebEngineHistory>

namespace ui {

// The pointers are null only once the engine has ended, for a page that outlives Program::finish().
struct WebPage::Parts {
    // The members are made in the order of their declaration: the engine must stay first, as the
    // surface and the navigator are both built on it.
    explicit Parts(WebPage &page)
        : surface(new web::Surface(*engine, { &page, &WebPage::pictureDidChange }))
        , navigator(page, *engine)
    {
    }

    // A QPointer owns nothing, so the engine page has to be closed by hand. The navigator still
    // exists then, since members go only after this body.
    ~Parts()
    {
        if (engine)
            engine->close();
    }

    const QPointer<web::EnginePage> engine = new web::EnginePage;
    const QPointer<web::Surface> surface;
    web::Navigator navigator;
    // The last place of the finger, in the view's points. A cancelled touch brings none of its
    // own.
    QPointF finger;
    QStringList texts;
    // Until it expires, no new question goes out. It starts out expired, so the first call asks at
    // once.
    QDeadlineTimer nextReading;
    bool isEditing = false; // A text field of the page has the caret.
    bool isComposing = false;
};

namespace {

// A page behind all others, since a part of the work waits for the first that is drawn.
class Forerunner : public Object, public WebDelegate {
public:
    Forerunner()
    {
        // The page must be in the window, or its surface stays unwatched and nothing is ever
        // drawn.
        const auto page = make<WebPage>(window().bounds());
        page->setDelegate(this);
        page->loadHtml("<input>");
        window().insert(page, 0);
    }

private:
    void didFinishLoad(WebPage &page) override
    {
        // A finished load is not yet a drawn page. Removed at once, the page would go before its
        // first picture.
        constexpr double DrawingSeconds = 0.3;
        after(DrawingSeconds, { &page, &View::removeFromSuperview });
    }
    void didFailLoad(WebPage &page) override { page.removeFromSuperview(); }
};

}

void WebPage::startEngine()
{
    if (web::Engine::canStart())
        singleInstance<Forerunner>();
}

WebPage::WebPage(QRectF frame)
    : View(frame)
    , parts_(std::make_unique<Parts>(*this))
{
    // The observers hear only of later changes, so reach and size are also set once by hand. The
    // surface starts unwatched because a new view is in no window yet; didChangeWindow() turns it
    // on.
    setBackground(Qt::white);
    parts_->engine->events().didChangeEditing = { this, &WebPage::editingDidChange };
    parts_->engine->events().offersChoices = { this, &WebPage::offerChoices };
    observe(Frame::scaleDidChange, { this, &WebPage::fitSurface });
    observe(net::reachDidChange, { this, &WebPage::tellReach });
    tellReach();
    fitSurface();
    parts_->surface->setWatched(false);
}

WebPage::~WebPage() = default;

void WebPage::setDelegate(Weak<WebDelegate> delegate)
{
    parts_->navigator.setDelegate(delegate);
}

void WebPage::load(const net::Request &request)
{
    parts_->navigator.load(request);
}

void WebPage::loadHtml(const QString &html, const QString &baseUrl)
{
    parts_->navigator.loadHtml(html, baseUrl);
}

void WebPage::reload()
{
    parts_->navigator.reload();
}

void WebPage::stop()
{
    parts_->navigator.stop();
}

bool WebPage::isLoading() const
{
    return parts_->navigator.isLoading();
}

QString WebPage::url() const
{
    return parts_->navigator.url();
}

const LinkSource &WebPage::linkSource() const
{
    return parts_->navigator.linkSource();
}

bool WebPage::canGoBack() const
{
    return parts_->engine->history()->canGoBack();
}

bool WebPage::canGoForward() const
{
    return parts_->engine->history()->canGoForward();
}

void WebPage::goBack()
{
    if (canGoBack())
        parts_->navigator.goBack();
}

void WebPage::goForward()
{
    if (canGoForward())
        parts_->navigator.goForward();
}

void WebPage::run(const QString &script, Action<const QString &> result)
{
    // In the main world a script sees the page's own variables and functions. The companion's
    // scripts run in the application world, apart from them.
    parts_->engine->evaluate(script, QWebEngineScript::MainWorld, result);
    parts_->navigator.checkPulse();
}

void WebPage::whenDeadEnd(Action<> then, Action<> otherwise)
{
    lookForWayOn(then, otherwise, true);
}

// A page that scripts write may take a moment.
void WebPage::lookForWayOn(const Action<> &whenNone, const Action<> &whenFound, bool mayWait)
{
    constexpr double WritingSeconds = 2;
    // The script answers with an empty text if there is a way on, "dead end" if there is neither
    // that nor a script, and "blank" if there are scripts but no text yet. While another load
    // runs, the answer is dropped and neither action is called.
    const auto didLook = [this, whenNone, whenFound, mayWait](const QString &answer) {
        if (isLoading())
            return;
        // Only the first look may wait. Two seconds later mayWait is false, and a page that is
        // still blank counts as a dead end.
        if (answer == "blank" && mayWait)
            after(WritingSeconds, { this, [=, this] { lookForWayOn(whenNone, whenFound, false); } });
        else
            answer.isEmpty() ? whenFound() : whenNone();
    };
    run(R"js(
        document.querySelector('a, button, form, iframe, meta[http-equiv=refresh i]') ? ''
            : !document.querySelector('script') ? 'dead end' : document.body?.innerText.trim() ? '' : 'blank'
    )js",
        { this, didLook });
}

// Whoever has gone on by itself won't do so again, and only a page that the customer has used may have scripts for
// that.
void WebPage::whenStuck(Action<> then, Action<> otherwise)
{
    // On an unused page, scripts count for nothing. One with just a script and the words "Please
    // wait" thus calls then; once it has been touched, the same page calls otherwise.
    const char *const scripts
        = wasUsed() ? "document.querySelector('script') && document.body?.innerText.trim()" : "''";
    const auto didLook = [this, then, otherwise](const QString &wayOn) {
        if (!isLoading())
            wayOn.isEmpty() ? then() : otherwise();
    };
    run(QString("document.querySelector('a, button, form, iframe') ? 'a way on' : %1").arg(scripts), { this, didLook });
}

bool WebPage::wasUsed() const
{
    return parts_->navigator.wasUsed();
}

bool WebPage::wasBrokenOff() const
{
    return parts_->navigator.wasBrokenOff();
}

void WebPage::tellReach()
{
    parts_->engine->setOnline(net::reach() != net::Reach::None);
}

void WebPage::setFitsWidth(bool fits)
{
    parts_->engine->setFitsWidth(fits);
}

QStringList WebPage::readableTexts() const
{
    // One question at a time: a caller that polls would keep the engine from ever finishing the page.
    constexpr int PatienceMilliseconds = 1000; // A page that is being replaced never answers.
    // The caller gets the former lines at once, at first none; the answer to its question serves a
    // later call.
    if (!parts_->nextReading.hasExpired())
        return parts_->texts;
    // The answer sets this to 0 and so allows the next question. Asked at 0 ms and answered at
    // 150, a call at 100 gets the old lines and one at 200 asks again.
    parts_->nextReading.setRemainingTime(PatienceMilliseconds);

    // The answer comes only while the page lives.
    parts_->engine->evaluate(web::Companion::visibleText(), QWebEngineScript::ApplicationWorld,
        Action<const QString &>::unowned([&parts = *parts_](const QString &text) {
            parts.texts = text.split('\n', Qt::SkipEmptyParts);
            parts.nextReading.setRemainingTime(0);
        }));
    return parts_->texts;
}

void WebPage::paint(QPainter &painter, QSizeF)
{
    parts_->surface->draw(painter);
}

void WebPage::pictureDidChange()
{
    if (isInWindow())
        requestPaint();
    if (hasFocus())
        notify(Focus::didChange); // The caret may have moved.
}

// While the keyboard is up for the page, the page ends above it: so every field can be scrolled into sight.
void WebPage::fitSurface()
{
    // In a view 500 points high, a keyboard that begins at 300 leaves the page 300, and one at 700
    // leaves it all 500. If the keyboard begins at or above the view's top, the page keeps its
    // full height, as there would be no room left.
    double room = height();
    if (hasFocus()) {
        const double keyboardTop = fromWindow({ 0, stage().height() - Keyboard::Height }).y();
        room = keyboardTop > 0 ? std::min(room, keyboardTop) : room;
    }
    parts_->surface->fit({ width(), room }, Frame::scale());
}

void WebPage::didResize(QSizeF)
{
    fitSurface();
}

void WebPage::didChangeWindow()
{
    // The surface may be gone already if the view leaves the window after the engine has ended.
    if (parts_->surface)
        parts_->surface->setWatched(isInWindow());
    requestPaint();
}

void WebPage::touchBegan(const Touch &touch)
{
    parts_->finger = touch.in(*this);
    parts_->surface->touch(QEvent::TouchBegin, parts_->finger);
}

void WebPage::touchMoved(const Touch &touch)
{
    parts_->finger = touch.in(*this);
    parts_->surface->touch(QEvent::TouchUpdate, parts_->finger);
}

void WebPage::touchEnded(const Touch &touch)
{
    // The navigator hears of the lift first, so it knows of it when the page answers the touch,
    // say by putting the caret in a field.
    parts_->navigator.fingerDidLift();
    parts_->surface->touch(QEvent::TouchEnd, touch.in(*this));
}

void WebPage::touchCancelled()
{
    parts_->surface->touch(QEvent::TouchCancel, parts_->finger);
}

// As a list in a list: at its end the page passes the drag on.
bool WebPage::keepsTouchFrom(const Gesture &gesture) const
{
    const auto *const pan = dynamic_cast<const PanGesture *>(&gesture);
    return pan && parts_->surface->canScroll(pan->translation());
}

// What nobody around wants may still move a box inside the page.
bool WebPage::takesWheel(QPointF distance) const
{
    // Only an outer view that would take this same turn is a rival. The page then takes the wheel
    // just as long as it can scroll that way, and leaves the rest to the other.
    for (const View *view = superview(); view; view = view->superview()) {
        const auto *const outer = dynamic_cast<const WheelTarget *>(view);
        if (outer && outer->takesWheel(distance))
            return parts_->surface->canScroll(distance);
    }
    return true;
}

void WebPage::wheelDidTurn(QPointF inWindow, QPointF distance, Finger::Wheel)
{
    parts_->surface->turnWheel(fromWindow(inWindow), distance);
}

// Any other kind, also an empty one, gets the plain text keys.
static TextField::Keys keysFor(const QString &kind)
{
    if (kind == "tel")
        return TextField::Keys::Phone;
    if (kind == "numeric")
        return TextField::Keys::Digits;
    if (kind == "decimal")
        return TextField::Keys::Decimal;
    if (kind == "number")
        return TextField::Keys::Numbers;
    return kind == "password" || kind == "email" || kind == "url" ? TextField::Keys::Ascii : TextField::Keys::Text;
}

// A page brings up the keyboard only in answer to a tap.
void WebPage::editingDidChange(const QString &kind)
{
    // An empty kind means that no field has the caret. It is noted before the focus changes, since
    // didLoseFocus() tells by it whether the page left the field by itself.
    const bool isEditing = !kind.isEmpty();
    parts_->isEditing = isEditing;
    if (hasFocus() && !isEditing) {
        Focus::clear();
    } else if (!hasFocus() && isEditing && isShowing() && parts_->navigator.wasJustTapped()) {
        // The focus comes first: fitSurface() makes room for the keyboard only while this view has
        // it.
        Focus::give(*this, this);
        parts_->surface->setFocused(true);
        fitSurface();
    }
    // Also reached when the caret moves between two fields, so that going from a name to a phone
    // number changes the keys.
    if (hasFocus())
        Keyboard::request({ keysFor(kind) });
}

void WebPage::offerChoices(const QString &json)
{
    if (!isShowing())
        return;
    const Value choices = Value::fromJson(json.toUtf8());
    QStringList titles;
    for (const Value &title : choices["titles"].elements())
        titles += title.text();
    const auto choose = [this](int row) {
        parts_->engine->evaluate(web::Companion::choose(row), QWebEngineScript::ApplicationWorld, {});
    };
    web::showChoices(titles, choices["selected"].integer(), { this, choose });
}

// A page names its keys as it would for a screen reader.
void WebPage::findPlaceOf(Keys::Role role, Action<std::optional<QPointF>> found)
{
    // Before the first page there is nothing to ask, so the caller hears at once that no place was
    // found.
    if (url().isEmpty())
        return found({});
    // The ~= matches one word of a list, so "Enter Space" is found as well. Fields that are
    // read-only are passed over.
    const QString selector = role == Keys::Role::Field ? "input:read-write, textarea:read-write"
        : role == Keys::Role::Cancel                   ? "[aria-keyshortcuts~=Escape]"
                                                       : "[aria-keyshortcuts~=Enter]";
    const auto didLook = [this, found](const QString &json) {
        const auto place = Value::fromJson(json.toUtf8()).elements();
        found(place.size() == 2 ? std::optional(convert(QPointF(place[0].real(), place[1].real()))) : std::nullopt);
    };
    parts_->engine->evaluate(web::Companion::placeOf(selector), QWebEngineScript::ApplicationWorld, { this, didLook });
    parts_->navigator.checkPulse();
}

void WebPage::keyEvent(QKeyEvent &event)
{
    parts_->surface->send(event);
    parts_->navigator.didUse();
}

void WebPage::inputMethodEvent(QInputMethodEvent &event)
{
    // Committed text comes with an empty preedit, which ends the composing.
    parts_->isComposing = !event.preeditString().isEmpty();
    parts_->surface->send(event);
}

bool WebPage::isComposing() const
{
    return parts_->isComposing;
}

QVariant WebPage::inputMethodQuery(Qt::InputMethodQuery query)
{
    const QVariant answer = parts_->surface->query(query);
    // Rectangles, such as the caret's, need converting from the surface's place; other answers
    // pass as they are.
    return answer.typeId() == QMetaType::QRectF ? convert(answer.toRectF()) : answer;
}

void WebPage::didLoseFocus()
{
    // This needs no engine, so it is done even for a page that has outlived it.
    parts_->isComposing = false;
    if (!parts_->engine)
        return;
    fitSurface();
    if (!parts_->isEditing)
        return; // The page has moved its focus by itself.
    parts_->surface->setFocused(false); // Upon which the companion blurs the field.
}

}
