#include "ui/web/parts/navigator.h"

#include "base/clock.h"
#include "device/apps.h"
#include "net/reach.h"
#include "ui/overlays/notice.h"
#include "ui/web/parts/companion.h"
#include "ui/web/parts/engine.h"
#include "ui/web/parts/engine_page.h"

#include <QTimer>
#include <QWebEngineHistory>
#include <QWebEngineHttpRequest>

namespace ui::web {

constexpr double TapSeconds = 1; // The engine calls a script's navigation a clicked link, too.
constexpr int MostRedirects = 20; // As in the engine, which counts anew when the delegate answers one by a load().
constexpr auto Blank = "about:blank";

// Without a base the engine hides links of illegal schemes from us. It never connects to port 1.
constexpr QLatin1String NoBase("http://blank.invalid:1/");

static QString schemeOf(const QString &address)
{
    return address.left(std::max<qsizetype>(address.indexOf(':'), 0)).toLower();
}

static bool isWebAddress(const QString &address)
{
    const QString scheme = schemeOf(address);
    return scheme == "http" || scheme == "https";
}

// Local files and the engine's own pages are left out on purpose.
static bool canLoad(const QString &address)
{
    if (isWebAddress(address))
        return net::reach() != net::Reach::None;
    const QString scheme = schemeOf(address);
    return scheme == "data" || scheme == "blob" || address.startsWith(Blank) || address == "about:srcdoc";
}

static QWebEngineHttpRequest engineRequest(const net::Request &request)
{
    QWebEngineHttpRequest result(QUrl(request.url));
    if (request.method == "POST") {
        result.setMethod(QWebEngineHttpRequest::Post);
        result.setPostData(request.body);
        result.setHeader("Content-Type", "application/x-www-form-urlencoded");
    }
    for (const auto &[name, value] : request.headers)
        result.setHeader(name, value);
    return result;
}

Navigator::Navigator(WebPage &page, EnginePage &engine)
    : page_(page)
    , engine_(&engine)
    , pulse_(page, engine, { &page, [this](bool isSilent) { silenceDidChange(isSilent); } })
{
    EnginePage::Events &events = engine.events();
    events.asks = { &page, [this](const Question &question, bool &isAllowed) { isAllowed = answer(question); } };
    events.wantsWindow = { &page, [this](const QString &link) { openInPlace(link); } };
    events.wantsUnasked = { &page, [this](const QString &link) { offerUnasked(link); } };
    events.didReplaceDocument = { &page, [this](const QString &address, bool announces) {
                                     tracer_.documentDidBegin(address, announces);
                                     wasUsed_ = false;
                                     pulse_.forget();
                                     pulse_.check();
                                 } };
    events.didAnnounce = { &page, [this](const QString &link) { tracer_.pageDidAnnounce(link); } };
    events.willDepart = { &page, [this] { tracer_.somebodyWillLeave(); } };
    events.didRequestDocument = { &page, [this](bool posts) {
                                     requestPosts_ = posts;
                                     hasPosted_ |= posts;
                                 } };
    events.didBeginDocument = { &page, [this](const QString &address) { didBeginDocument(address); } };
    events.didCompleteDocument = { &page, [this] { phase_ == Phase::Arriving ? finish() : void(); } };
    events.didStartResource = { &page, [this] { startedResources_ += phase_ != Phase::Idle; } };
    events.didEndResource = { &page, [this] { didEndResource(); } };
    events.didStopLoading = { &page, [this](LoadEnd end) { didStopLoading(end); } };
    events.didGetErrorStatus = { &page, [this] { didGetErrorStatus(); } };
    events.didStay = { &page, [this] { didStay(); } };
    events.didLoseProcess = { &page, [this] { didLoseProcess(); } };
}

void Navigator::load(const net::Request &request)
{
    redirects_ = 0;
    wasUsed_ = false;
    command([this, request] {
        engine_->allowInterruptions();
        if (!ask(request.url, false))
            return;
        if (isWebAddress(request.url))
            unanswered_ = request;
        if (canLoad(request.url) && QUrl(request.url).isValid())
            beginOwnLoad(request.url, [this, request] {
                programsLoad_ = loads_;
                engine_->load(engineRequest(request));
            });
        else
            whenAtRest([this, request] { failAtOnce(request.url); });
    });
}

void Navigator::loadHtml(const QString &html, const QString &baseUrl)
{
    command([this, html, base = isWebAddress(baseUrl) ? baseUrl : QString(NoBase)] {
        engine_->allowInterruptions();
        if (!ask(addressOf(base), false))
            return;
        htmlBase_ = base;
        beginOwnLoad(base, [this, html, base] {
            programsLoad_ = loads_;
            engine_->setHtml(html, QUrl(base));
        });
    });
}

void Navigator::reload()
{
    if (hasCommand_ || whenAtRest_)
        return; // What is about to load is new.
    if (unanswered_ ? unanswered_->method != "POST" : !wasPosted_)
        return loadAgain();

    constexpr int Agreed = 1;
    const auto didChoose = [this, loads = loads_](int button) {
        if (button == Agreed && loads == loads_)
            loadAgain();
        else if (!isLoading())
            unanswered_ ? failAtOnce(unanswered_->url) : didStay();
    };
    showAlert({}, "再次提交表单可能会重复下单或付款。", { "取消", "再次提交" }, { &page_, didChoose });
}

void Navigator::loadAgain()
{
    if (unanswered_)
        load(*unanswered_);
    else
        command([this] { whenAtRest([this] { engine_->triggerAction(QWebEnginePage::Reload); }); });
}

// The engine's actions for these two skip pages that a script has opened.
void Navigator::goBack()
{
    travel([this] { engine_->history()->back(); });
}

void Navigator::goForward()
{
    travel([this] { engine_->history()->forward(); });
}

// A load that this interrupts, or that was still to begin, is told to have failed, since the way may lead to another
// place of the same page: then no other load follows.
void Navigator::travel(const std::function<void()> &send)
{
    command([this, send, replacesCommand = hasCommand_] {
        if (replacesCommand || whenAtRest_)
            phase_ = Phase::Requested; // It counts as begun.
        if (phase_ != Phase::Idle)
            delegate_->didFailLoad(page_);
        whenAtRest(send);
    });
}

void Navigator::stop()
{
    ++commands_;
    hasCommand_ = false;
    whenAtRest_ = {};
    if (std::exchange(phase_, Phase::Idle) == Phase::Idle)
        return;
    onMainThread([engine = engine_] {
        if (engine)
            engine->triggerAction(QWebEnginePage::Stop);
    });
}

QString Navigator::url() const
{
    return addressOf(QString::fromUtf8(engine_->url().toEncoded()));
}

void Navigator::fingerDidLift()
{
    liftTime_ = Clock::now();
    didUse();
}

void Navigator::didUse()
{
    wasUsed_ = !url().isEmpty();
    engine_->allowInterruptions();
    checkPulse();
}

// Before the first document there is nobody to answer, nor once the process has ended.
void Navigator::checkPulse()
{
    if (!url().isEmpty() && engine_->renderProcessPid() != 0)
        pulse_.check();
}

bool Navigator::wasJustTapped() const
{
    return liftTime_ && Clock::now() - *liftTime_ <= TapSeconds;
}

// The question about the other link is still to come.
bool Navigator::wasBrokenOff() const
{
    return wasJustTapped() && tracer_.hasAnnouncement() && !hasPosted_;
}

void Navigator::command(std::function<void()> work)
{
    hasCommand_ = true;
    onMainThread(Action<>(&page_, [this, work = std::move(work), number = ++commands_] {
        if (number != commands_ || !engine_)
            return;
        hasCommand_ = false;
        Engine::updateCookies();
        work();
    }));
}

// The engine's reports don't say which load they are about, so there may be only one at a time. Nor does it tell of a
// failure while a frame of the old page still loads, even one that came after the page was complete.
void Navigator::whenAtRest(std::function<void()> send)
{
    phase_ = Phase::Idle;
    whenAtRest_ = std::move(send);
    engine_->triggerAction(QWebEnginePage::Stop); // Also a load that waits for its server: that outlives the process.
    if (pulse_.isSilent())
        engine_->endProcess();
    goOnAtRest();
}

void Navigator::goOnAtRest()
{
    if (whenAtRest_ && !pulse_.isSilent() && !engine_->isLoading())
        std::exchange(whenAtRest_, {})();
}

void Navigator::beginOwnLoad(const QString &destination, const std::function<void()> &send)
{
    whenAtRest([this, destination, send] {
        start(destination);
        if (phase_ != Phase::Idle)
            send();
    });
}

// There is only one window. What the program loads into it goes before what a script of the old page opens; with links
// the engine minds that itself.
void Navigator::openInPlace(const QString &link)
{
    if (hasCommand_ || (programsLoad_ == loads_ && phase_ == Phase::Requested && !wasJustTapped()))
        return;
    if (link.isEmpty() || link.startsWith(Blank) || !ask(addressOf(link), takeTap(), tracer_.sourceOfWindow()))
        return;
    if (isWebAddress(link) && canLoad(link))
        command([this, link] { beginOwnLoad(link, [this, link] { engine_->load(QUrl(link)); }); });
    else
        failAtOnce(link);
}

void Navigator::offerUnasked(const QString &link)
{
    if (ask(link, takeTap(), tracer_.sourceInPage()))
        failAtOnce(link);
}

bool Navigator::answer(const Question &question)
{
    const LinkSource source = tracer_.sourceOf(question);

    // The engine calls a redirect to a foreign link by the cause of the first request, even "own load".
    const bool isLoadable = canLoad(question.link) && !question.link.startsWith(NoBase);
    if (question.cause == Question::OwnLoad && isLoadable) {
        if (isWebAddress(question.link)) // A text of ours stands at its base.
            headFor(question.link); // As the engine writes it.
        return phase_ != Phase::Idle; // The delegate has been asked before the engine.
    }

    const bool isHtmlAgain = !question.isInFrame && schemeOf(question.link) == "data";
    const QString destination = isHtmlAgain ? htmlBase_ : question.link;
    const bool endsRequest = !question.isInFrame && phase_ == Phase::Requested && source.way != LinkSource::Way::Page;
    const bool isRedirect = endsRequest && (question.cause == Question::Redirect || !isLoadable);
    const int redirects = isRedirect ? redirects_ + 1 : question.isInFrame ? redirects_ : 0;
    const bool isEndless = redirects > MostRedirects && isLoadable;
    const bool isAllowed
        = isEndless || ask(addressOf(destination), question.cause == Question::Link && takeTap(), source);
    redirects_ = redirects; // Also after a load() by the delegate.

    if (isAllowed && isLoadable && !isEndless) {
        if (question.isInFrame)
            tracer_.didAllowInFrame(destination);
        else if (isRedirect)
            headFor(destination);
        else
            followLink(destination);
        return true;
    }
    if (endsRequest)
        stay();
    if (isAllowed)
        failAtOnce(question.link, isRedirect);
    return false; // Also for an allowed foreign link: the engine would hand it to the desktop.
}

bool Navigator::ask(const QString &address, bool isTapped, const LinkSource &source)
{
    if (whenAtRest_ && source.way != LinkSource::Way::Program)
        return false; // Another page is about to take this one's place.
    const int commands = commands_;
    source_ = source;
    const bool isAllowed = delegate_->shouldLoad(page_, address, isTapped);
    source_ = {};
    return isAllowed && commands == commands_;
}

// One tap accounts for one navigation.
bool Navigator::takeTap()
{
    const bool wasTapped = wasJustTapped();
    liftTime_.reset();
    return wasTapped;
}

QString Navigator::addressOf(const QString &link) const
{
    if (!link.startsWith(NoBase))
        return link;
    const QString rest = link.mid(NoBase.size());
    return rest.isEmpty() || rest.startsWith('#') ? Blank + rest : rest;
}

void Navigator::headFor(const QString &destination)
{
    destination_ = destination;
    tracer_.didRequest(destination);
}

void Navigator::start(const QString &destination)
{
    phase_ = Phase::Requested;
    requestPosts_ = hasPosted_ = false;
    headFor(destination);
    endedResources_ = startedResources_++; // The document is the first of the new ones.

    // The engine posts its reports in this same way, so those on earlier loads come before.
    hearsEngine_ = false;
    QTimer::singleShot(0, engine_, Action<>(&page_, [this, number = ++loads_] { hearsEngine_ = number == loads_; }));
    checkPulse(); // A script without end would keep the next page out of this one's place.
    delegate_->didStartLoad(page_);
}

// Should it fail, the engine tells only once no frame of the old page loads any more. The script waits in that page, so
// it can't reach the new one.
void Navigator::followLink(const QString &destination)
{
    engine_->evaluate(Companion::stopFramesLater(), QWebEngineScript::ApplicationWorld, {});
    start(destination);
}

// On the old page, whose frames may take their time again.
void Navigator::stay()
{
    phase_ = Phase::Idle;
    engine_->evaluate(Companion::spareFrames(), QWebEngineScript::ApplicationWorld, {});
}

void Navigator::failAtOnce(const QString &address, bool hasStarted)
{
    if (schemeOf(address) == "tel" && engine_->takeInterruption())
        device::open(address);
    onMainThread(Action<>(&page_, [this, commands = commands_] {
        if (commands == commands_)
            delegate_->didFailLoad(page_);
    }));
    if (!hasStarted)
        delegate_->didStartLoad(page_);
}

void Navigator::didBeginDocument(const QString &address)
{
    const auto document
        = [](const QString &text) { return QUrl(text).adjusted(QUrl::RemoveUserInfo | QUrl::StripTrailingSlash); };
    if (phase_ == Phase::Requested && document(address) == document(destination_)) {
        phase_ = Phase::Arriving;
        didGetDocument();
        didEndResource();
    }
}

void Navigator::didGetDocument()
{
    unanswered_.reset();
    wasPosted_ = requestPosts_;
}

void Navigator::didStopLoading(LoadEnd end)
{
    if (whenAtRest_)
        return goOnAtRest();
    if (phase_ == Phase::Idle || !hearsEngine_)
        return;
    // With a link that has failed, the old page may have been loading until now.
    const bool isOldPage = phase_ == Phase::Requested && tracer_.awaitsDocument() && url() != addressOf(destination_);
    if (phase_ == Phase::Arriving || (end == LoadEnd::Page && !isOldPage)) {
        finish();
    } else if (end != LoadEnd::Unclear) {
        stay();
        delegate_->didFailLoad(page_);
    }
}

void Navigator::didGetErrorStatus()
{
    if (hearsEngine_ && !isLoading())
        delegate_->didShowErrorPage(page_);
}

// What the customer wanted to keep is there, as after a jump inside the page. A reload or a link has not started yet.
void Navigator::didStay()
{
    const bool hasStarted = std::exchange(phase_, Phase::Idle) != Phase::Idle;
    if (!hasStarted && isLoading())
        return; // Another load follows.
    if (!hasStarted)
        delegate_->didStartLoad(page_);
    unanswered_.reset();
    delegate_->didFinishLoad(page_);
}

void Navigator::silenceDidChange(bool isSilent)
{
    if (isSilent && whenAtRest_)
        engine_->endProcess(); // It would never come to rest.
    else
        delegate_->didFallSilent(page_, isSilent);
}

void Navigator::didLoseProcess()
{
    pulse_.forget();
    if (whenAtRest_)
        return goOnAtRest();
    if (std::exchange(phase_, Phase::Idle) != Phase::Idle)
        engine_->triggerAction(QWebEnginePage::Stop);
    delegate_->didLosePage(page_);
}

void Navigator::didEndResource()
{
    // Resources from the engine's memory end without having started.
    if (phase_ == Phase::Arriving && endedResources_ < startedResources_)
        delegate_->didLoadResources(page_, ++endedResources_, startedResources_);
}

void Navigator::finish()
{
    phase_ = Phase::Idle;
    pulse_.check();
    didGetDocument();
    if (std::exchange(endedResources_, startedResources_) < startedResources_)
        delegate_->didLoadResources(page_, endedResources_, startedResources_);
    delegate_->didFinishLoad(page_);
}

}
