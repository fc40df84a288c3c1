/*
 * Wraps one page of the web engine and turns what happens in it into calls on `events_`. News
 * comes by three ways: the request interceptor sees what the page fetches, Qt's signals and
 * overrides tell of loads, navigations and dialogs, and the companion script writes marked console
 * lines that javaScriptConsoleMessage() takes apart. In the other direction, scripts are installed
 * for all documents or evaluated once. Closing has to be careful, because a question to the user
 * runs an event loop inside a call from the engine.
 */
#include "ui/web/parts/engine_page.h"

#include "base/debug.h"
#include "net/reach.h"
#include "ui/overlays/notice.h"
#include "ui/web/parts/companion.h"
#include "ui/web/parts/engine.h"
#include "ui/web/parts/link_text.h"

#include <QEventLoop>
#include <QJsonDocument>
#include <QMetaEnum>
#include <QPointer>
#include <QTimer>
#include <QUuid>
#include <QWebEngineCertificateError>
#include <QWebEngineLoadingInfo>
#include <QWebEngineNewWindowRequest>
#include <QWebEngineScriptCollection>
#include <QWebEngineUrlRequestInterceptor>

#include <csignal>

namespace ui::web {

namespace {

// Alerts and questions draw on the same count. Once it is used up, alerts are dropped and
// questions are answered with no.
constexpr int MostInterruptions = 3;

class ResourceGate : public QWebEngineUrlRequestInterceptor {
public:
    explicit ResourceGate(EnginePage &page)
        : QWebEngineUrlRequestInterceptor(&page)
        , page_(page)
    {
    }

private:
    void interceptRequest(QWebEngineUrlRequestInfo &request) override
    {
        // Other schemes, such as data:, pass untouched and aren't counted.
        if (!request.requestUrl().scheme().startsWith("http"))
            return;
        // Returns before any event, so a blocked request is never reported as started.
        if (net::reach() == net::Reach::None)
            return request.block(true);

        // When a used connection closes before any answer, the engine sends the request again, even an order. It takes
        // whichever connection is idle, so none may stay open.
        request.setHttpHeader("Connection", "close");
        // Only the main document is told apart. A frame's document counts as a resource, like
        // images and scripts.
        if (request.resourceType() == QWebEngineUrlRequestInfo::ResourceTypeMainFrame)
            page_.events().didRequestDocument(request.requestMethod() == "POST");
        else
            page_.events().didStartResource();
    }

    EnginePage &page_;
};

}

// Runs at document creation, before the page's own scripts. The default world hides it from them;
// only what the page itself must notice belongs in MainWorld.
static QWebEngineScript scriptForEveryPage(
    const QString &source, QWebEngineScript::ScriptWorldId world = QWebEngineScript::ApplicationWorld)
{
    QWebEngineScript script;
    script.setSourceCode(source);
    script.setInjectionPoint(QWebEngineScript::DocumentCreation);
    script.setWorldId(world);
    return script;
}

// Each page gets a random mark of its own, by which the companion's lines are told from the page's
// other console output.
EnginePage::EnginePage()
    : QWebEnginePage(&Engine::profile())
    , mark_(QUuid::createUuid().toString())
{
    // A page must be gone before its profile is, and the engine deletes what it has adopted first.
    Engine::adopt(*this);
    setUrlRequestInterceptor(new ResourceGate(*this));

    QWebEngineScript companion = scriptForEveryPage(Companion::source(mark_));
    // Fields and lists in frames have to be reported as well. The script itself stops early where
    // it isn't in the top frame.
    companion.setRunsOnSubFrames(true);
    scripts().insert(companion);

    connect(this, &QWebEnginePage::loadingChanged, this, &EnginePage::loadingDidChange);
    connect(this, &QWebEnginePage::renderProcessTerminated, this, [this] { events_.didLoseProcess(); });
    connect(this, &QWebEnginePage::certificateError, this, [](const QWebEngineCertificateError &error) {
        const char *const fault = QMetaEnum::fromType<QWebEngineCertificateError::Type>().valueToKey(error.type());
        debugLine(QString("The certificate of %1 isn't trusted: %2").arg(error.url().host(), fault));
    });
    connect(this, &QWebEnginePage::featurePermissionRequested, this, [this](const QUrl &origin, Feature feature) {
        setFeaturePermission(origin, feature, PermissionDeniedByUser); // Or the page waits for ever.
    });
    // The request is never given a page to open in, so the engine makes no window; only the
    // address is passed on.
    connect(this, &QWebEnginePage::newWindowRequested, this,
        [this](QWebEngineNewWindowRequest &request) { events_.wantsWindow(linkText(request.requestedUrl())); });
}

// The flag is set first, and from then on results of scripts are dropped and no dialog opens. If a
// question is open, quit() ends its loop with 0, which counts as "取消", and confirm() then does the
// deleting.
void EnginePage::close()
{
    isClosed_ = true;
    if (confirmation_)
        confirmation_->quit(); // That loop would delete the page under the engine's feet.
    else
        deleteLater();
}

void EnginePage::setFitsWidth(bool fits)
{
    replace(fitScript_, scriptForEveryPage(Companion::fitWidth(fits)));
}

void EnginePage::setOnline(bool isOnline)
{
    replace(onlineScript_, scriptForEveryPage(Companion::online(isOnline), QWebEngineScript::MainWorld));
}

// For the page that is there, and for all that follow.
void EnginePage::replace(QWebEngineScript &script, const QWebEngineScript &newer)
{
    // The collection finds a script by comparing it, which is why the one inserted last is kept in
    // a member. The first time, that member is still an empty script and nothing is removed.
    scripts().remove(script);
    script = newer;
    scripts().insert(script);
    // Without an address there is no document yet; the inserted script will run when one is
    // created.
    if (!url().isEmpty())
        runJavaScript(script.sourceCode(), script.worldId());
}

static QString resultText(const QVariant &result)
{
    // A list such as [60, 40] becomes the text "[60,40]", which the receiver can parse as JSON.
    if (result.typeId() == QMetaType::QVariantList || result.typeId() == QMetaType::QVariantMap)
        return QString::fromUtf8(QJsonDocument::fromVariant(result).toJson(QJsonDocument::Compact));
    // Never uses an exponent: 1e21 is written out with all its zeros.
    if (result.typeId() == QMetaType::Double)
        return QString::number(result.toDouble(), 'f', QLocale::FloatingPointShortest);
    return result.toString();
}

void EnginePage::evaluate(const QString &script, QWebEngineScript::ScriptWorldId world, Action<const QString &> result)
{
    // A page that is being deleted answers all that still wait.
    runJavaScript(script, world, [page = QPointer(this), result](const QVariant &value) {
        // The page is checked at delivery, not before, since it may be closed or deleted while the
        // result is on its way.
        onMainThread([page, result, text = resultText(value)] {
            if (page && !page->isClosed_)
                result(text);
        });
    });
}

void EnginePage::endProcess()
{
    // The number is 0 while no process runs, and kill() with 0 would hit the program's own process
    // group.
    if (const auto process = pid_t(renderProcessPid()); process > 0)
        kill(process, SIGKILL);
}

static Question::Cause causeOf(QWebEnginePage::NavigationType type)
{
    switch (type) {
    case QWebEnginePage::NavigationTypeTyped:
        return Question::OwnLoad;
    case QWebEnginePage::NavigationTypeLinkClicked:
        return Question::Link;
    case QWebEnginePage::NavigationTypeRedirect:
        return Question::Redirect;
    default:
        return Question::Other;
    }
}

bool EnginePage::acceptNavigationRequest(const QUrl &url, NavigationType type, bool isMainFrame)
{
    // The receiver answers through this reference before asks() returns. If nobody sets it, the
    // navigation is refused.
    bool isAllowed = false;
    events_.asks({ linkText(url), causeOf(type), !isMainFrame }, isAllowed);
    return isAllowed;
}

void EnginePage::loadingDidChange(const QWebEngineLoadingInfo &info)
{
    if (info.status() == QWebEngineLoadingInfo::LoadStartedStatus)
        return;
    // A reply with an error status is still a page: a 404 is reported as LoadEnd::Page and then as
    // an error status. A failure without any code, where the engine gives no reason, ends as
    // Unclear.
    const bool hasStatus = info.errorDomain() == QWebEngineLoadingInfo::HttpStatusCodeDomain;
    const bool gotPage = info.status() == QWebEngineLoadingInfo::LoadSucceededStatus || hasStatus;
    events_.didStopLoading(gotPage ? LoadEnd::Page : info.errorCode() ? LoadEnd::Failure : LoadEnd::Unclear);
    if (hasStatus && info.errorCode() >= 400)
        events_.didGetErrorStatus();
}

void EnginePage::javaScriptConsoleMessage(JavaScriptConsoleMessageLevel, const QString &text, int, const QString &)
{
    if (!text.startsWith(mark_))
        return;
    const QString news = text.mid(mark_.size()).section(' ', 0, 0);
    const QString detail = text.section(' ', 1);
    if (news == "began")
        events_.didBeginDocument(detail);
    else if (news == "document" || news == "mute-document")
        events_.didReplaceDocument(detail, news == "document");
    else if (news == "destination")
        events_.didAnnounce(detail);
    else if (news == "departure")
        events_.willDepart();
    else if (news == "unasked")
        events_.wantsUnasked(detail);
    else if (news == "complete")
        events_.didCompleteDocument();
    else if (news == "resource")
        events_.didEndResource();
    else if (news == "editing")
        events_.didChangeEditing(detail);
    else if (news == "choices")
        events_.offersChoices(detail);
}

// The title says who speaks, so that no page passes for the program.
static QString dialogTitle(const QUrl &origin)
{
    return origin.host().isEmpty() || origin.host().endsWith(".invalid") ? "网页" : origin.host();
}

// Call it only when a dialog will really be shown, as each success uses up one of the few allowed.
bool EnginePage::takeInterruption()
{
    if (isClosed_ || interruptions_ == MostInterruptions)
        return false;
    ++interruptions_;
    return true;
}

// The script goes on at once: it expects no answer, and all pages stand still while one waits.
void EnginePage::javaScriptAlert(const QUrl &origin, const QString &message)
{
    if (takeInterruption())
        showAlert(dialogTitle(origin), message, { "确定" });
}

// The engine asks this one question itself, before the customer leaves a page that has something to lose.
constexpr auto LeavePage = "Are you sure you want to leave this page? Changes that you made may not be saved.";

bool EnginePage::javaScriptConfirm(const QUrl &origin, const QString &message)
{
    if (message != LeavePage)
        return confirm(origin, message);
    const bool leaves = confirm(origin, "确定离开此页面吗？您所做的更改可能不会保存。");
    // Waits for the next turn of the event loop, so that the engine has its answer before anyone
    // hears that the page stays.
    if (!leaves)
        QTimer::singleShot(0, this, [this] { events_.didStay(); });
    return leaves;
}

// The engine wants the answer before this returns, so the program runs on in a loop in here.
bool EnginePage::confirm(const QUrl &origin, const QString &message)
{
    // A second question during the first is answered with no at once, and doesn't use up an
    // interruption.
    if (confirmation_ || !takeInterruption())
        return false;
    constexpr int Confirmed = 1;
    QEventLoop loop;
    // The alert can outlast the loop when the page is closed meanwhile. The guarded pointer is
    // null by then, and a late tap does nothing.
    showAlert(
        dialogTitle(origin), message, { "取消", "确定" }, Action<int>::unowned([loop = QPointer(&loop)](int button) {
            if (loop)
                loop->exit(button);
        }));
    confirmation_ = &loop;
    // Returns the index of the tapped button, 0 for "取消" and 1 for "确定", or 0 after close().
    const int button = loop.exec();
    confirmation_ = nullptr;
    // close() left this to be done here, once the loop no longer needs the page. deleteLater()
    // lets the engine's call return first.
    if (isClosed_)
        deleteLater();
    return button == Confirmed;
}

}
