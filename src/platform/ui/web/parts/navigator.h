#pragma once

#include "net/http.h"
#include "ui/web/parts/link_tracer.h"
#include "ui/web/parts/pulse.h"
#include "ui/web/web_page.h"

#include <QPointer>

namespace ui::web {

class EnginePage;
enum class LoadEnd;
struct Question;

// Where a web page goes: asks the delegate before each navigation, and tells it of one start and one end.
// The engine's own reports can't be passed on: it merges loads that overlap, and counts refused links as failures.
// Commands take effect in the next turn of the main loop, so the delegate may give them at any time.
class Navigator {
public:
    Navigator(WebPage &page, EnginePage &engine);

    void setDelegate(Weak<WebDelegate> delegate) { delegate_ = delegate; }
    void load(const net::Request &request);
    void loadHtml(const QString &html, const QString &baseUrl);
    void reload();
    void goBack();
    void goForward();
    void stop();

    bool isLoading() const { return hasCommand_ || whenAtRest_ || phase_ != Phase::Idle; }
    QString url() const;
    const LinkSource &linkSource() const { return source_; }
    void fingerDidLift();
    void didUse(); // The customer has done something in the page.
    bool wasUsed() const { return wasUsed_; }
    bool wasJustTapped() const;
    bool wasBrokenOff() const;
    void checkPulse();

private:
    enum class Phase { Idle, Requested, Arriving }; // Arriving: the new document has taken the old one's place.

    void command(std::function<void()> work);
    void whenAtRest(std::function<void()> send);
    void goOnAtRest();
    void loadAgain();
    void travel(const std::function<void()> &send);
    void beginOwnLoad(const QString &destination, const std::function<void()> &send);
    void openInPlace(const QString &link);
    void offerUnasked(const QString &link);
    bool answer(const Question &question);
    bool ask(const QString &address, bool isTapped, const LinkSource &source = {});
    bool takeTap();
    QString addressOf(const QString &link) const;

    void headFor(const QString &destination);
    void start(const QString &destination);
    void followLink(const QString &destination);
    void stay();
    void failAtOnce(const QString &address, bool hasStarted = false);
    void didBeginDocument(const QString &address);
    void didGetDocument();
    void didStopLoading(LoadEnd end);
    void didGetErrorStatus();
    void didStay();
    void silenceDidChange(bool isSilent);
    void didLoseProcess();
    void didEndResource();
    void finish();

    WebPage &page_;
    const QPointer<EnginePage> engine_;
    Weak<WebDelegate> delegate_;
    LinkTracer tracer_;
    Pulse pulse_;
    LinkSource source_; // Of what the delegate is being asked about.

    int commands_ = 0; // Counts them, so that an older one sees that it has been replaced.
    bool hasCommand_ = false; // One waits for its turn.
    std::function<void()> whenAtRest_; // What the last command sends once the engine has ended all that came before.
    int loads_ = 0;
    int programsLoad_ = 0; // The last of them that the program has asked for.
    int redirects_ = 0; // In a row, without a page in between.
    Phase phase_ = Phase::Idle;
    bool hearsEngine_ = false; // All that the engine had to say about earlier loads has come.
    QString destination_; // The address that the awaited document will have.
    std::optional<net::Request> unanswered_; // The last load(), until a page comes: what reload() tries again.
    bool requestPosts_ = false; // The request for the awaited document.
    bool hasPosted_ = false; // That, or one that was redirected to it.
    bool wasPosted_ = false; // The document that shows is the answer to a form.
    QString htmlBase_; // Of the last HTML text.
    std::optional<double> liftTime_;
    bool wasUsed_ = false; // Since the document came.
    int startedResources_ = 0;
    int endedResources_ = 0;
};

}
