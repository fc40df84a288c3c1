#pragma once

#include "base/clock.h"
#include "net/http.h"
#include "support/local_server.h"
#include "support/waiting.h"
#include "ui/views/parts/stage.h"
#include "ui/web/web_page.h"

#include <gmock/gmock.h>

// Writes down what a page's delegate hears: "ask ADDRESS" or "tapped ADDRESS", "start", "finish", "fail" and so on.
struct WebRecorder : Object, ui::WebDelegate {
    bool shouldLoad(ui::WebPage &, const QString &url, bool tapped) override;
    void didStartLoad(ui::WebPage &) override { note("start"); }
    void didLoadResources(ui::WebPage &, int finished, int started) override { progress.append({ finished, started }); }
    void didFinishLoad(ui::WebPage &) override { note("finish"); }
    void didShowErrorPage(ui::WebPage &) override { note("error page"); }
    void didFailLoad(ui::WebPage &) override { note("fail"); }
    void didLosePage(ui::WebPage &) override { note("lost"); }
    void didFallSilent(ui::WebPage &, bool isSilent) override { note(isSilent ? "silent" : "answers"); }
    void note(const QString &event);

    QString origin; // Left out of the addresses.
    bool allows = true;
    std::function<void(const QString &event)> onEvent;
    QStringList events;
    QList<std::pair<int, int>> progress;
};

// A page of the real engine in the window, and a server for it.
class WebTest : public testing::Test {
protected:
    static constexpr QRectF PageFrame { 0, 64, 320, 280 };

    WebTest();
    ~WebTest() override;

    void show(const QByteArray &html); // As "/page". Returns once it has loaded, and forgets the events.
    void open(const QString &path);
    void waitUntilItTakesTouches();
    void dropPage();

    // The delegate comes to hear just this, such as "ask /page, start, finish". The events are then forgotten.
    testing::AssertionResult hears(const QString &events);
    std::string valueOf(const QString &script);
    testing::AssertionResult comesTrue(const QString &script);

    static QPointF inWindow(QPointF inPage) { return PageFrame.topLeft() + inPage; }

    LocalServer server;
    const Ref<WebRecorder> delegate = make<WebRecorder>();
    Ref<ui::WebPage> page = make<ui::WebPage>(PageFrame);
};
