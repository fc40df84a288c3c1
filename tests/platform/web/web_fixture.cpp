/*
 * Drives a page of the web engine against a local server and compares what its delegate hears with
 * one expected line of text. WebRecorder gathers the events, a test opens an address, and hears()
 * waits, compares and empties the list, so that the next comparison starts from nothing.
 */
#include "web_fixture.h"

#include "ui/touch/finger.h"

bool WebRecorder::shouldLoad(ui::WebPage &, const QString &url, bool tapped)
{
    note((tapped ? "tapped " : "ask ") + QString(url).remove(origin));
    return allows;
}

void WebRecorder::note(const QString &event)
{
    events.append(event);
    if (onEvent)
        onEvent(event);
}

WebTest::WebTest()
{
    Clock::hold(); // However slow the machine, a tap is never too long ago.
    // Without the last slash, cutting the origin from an address leaves "/page" and not "page".
    delegate->origin = server.url("/").chopped(1);
    page->setDelegate(delegate);
    ui::stage().put(page, ui::Stage::Level::Window);
}

WebTest::~WebTest()
{
    dropPage();
}

void WebTest::dropPage()
{
    // Here page is null before the view is removed, so a second call, such as the destructor's
    // after a test's own, does nothing.
    if (page)
        std::exchange(page, nullptr)->removeFromSuperview();
}

void WebTest::show(const QByteArray &html)
{
    server.on("/page", { .body = html, .headers = { { "Cache-Control", "no-store" } } });
    open("/page");
}

void WebTest::open(const QString &path)
{
    page->load({ server.url(path) });
    ASSERT_TRUE(hears("ask " + path + ", start, finish"));
}

// The engine drops touches until a new page has been drawn.
void WebTest::waitUntilItTakesTouches()
{
    page->run("window.wasTouched = false; addEventListener('touchstart', () => wasTouched = true, { once: true })");
    ASSERT_TRUE(eventually([&] {
        // The touch falls 5 points inside the lower right corner of the page, and is cancelled so
        // that it cannot end as a tap.
        ui::Finger::press(inWindow({ 315, 275 }));
        Clock::advance(0.2);
        ui::Finger::cancel();
        runFor(0.02);
        return valueOf("wasTouched") == "true";
    }));
}

testing::AssertionResult WebTest::hears(const QString &events)
{
    // Waits for enough text, not for the right text, so wrong events of the same length fail at
    // once and not after the full wait.
    std::ignore = eventually([&] { return delegate->events.join(", ").size() >= events.size(); });
    if (page)
        valueOf("0"); // A round through the engine, for what should not come.
    const QString heard = std::exchange(delegate->events, {}).join(", ");
    if (heard == events)
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << "heard: " << heard.toStdString();
}

std::string WebTest::valueOf(const QString &script)
{
    // The callback shares the value, so an answer that comes after the wait was given up still has
    // somewhere to go.
    const auto value = std::make_shared<std::optional<QString>>();
    page->run(script, Action<const QString &>::unowned([value](const QString &result) { *value = result; }));
    return eventually([&] { return value->has_value(); }) ? (*value)->toStdString() : "(no answer)";
}

testing::AssertionResult WebTest::comesTrue(const QString &script)
{
    return testing::AssertionResult(eventually([&] { return valueOf(script) == "true"; }));
}
