#include "ui/web/parts/engine.h"

#include "base/program.h"
#include "ui/web/parts/cookie_mirror.h"

#include <QPointer>
#include <QWebEngineProfile>
#include <QWebEngineSettings>

#include <sched.h>
#include <sys/wait.h>
#include <unistd.h>

namespace ui::web::Engine {

// Qt complains of the graphics card that we have switched off, and fills a screen with the engine's settings.
static void silenceStartMessages()
{
    static const QtMessageHandler print
        = qInstallMessageHandler([](QtMsgType type, const QMessageLogContext &context, const QString &message) {
              if (qstrcmp(context.category, "qt.webenginecontext") != 0
                  && !message.contains("Cannot create platform OpenGL context")
                  && !message.contains("does not support createPlatformOpenGLContext")
                  && !message.startsWith("No suitable graphics backend"))
                  print(type, context, message);
          });
}

// Runs before main() in every program that has web pages: Qt reads some of this when it starts, and the environment
// can't be changed safely once there are threads.
static void prepareEnvironment()
{
    // Pages end up in a painted view tree, so a graphics card would only add copies, and time at every start.
    qputenv("QT_QUICK_BACKEND", "software");
    qputenv("QT_XCB_GL_INTEGRATION", "none");
    qputenv("force_s3tc_enable", "true"); // The engine sets it when it starts. What is there already is only replaced.
    QByteArray flags = "--disable-gpu --touch-events=enabled --disable-pinch --lang=zh-CN --log-level=3 ";
    if (geteuid() == 0)
        flags += "--no-sandbox "; // The engine refuses to start its sandbox as root.
    qputenv("QTWEBENGINE_CHROMIUM_FLAGS", flags + qgetenv("QTWEBENGINE_CHROMIUM_FLAGS"));
    silenceStartMessages();
}
Q_CONSTRUCTOR_FUNCTION(prepareEnvironment)

static void configure(QWebEngineSettings &settings)
{
    settings.setUnknownUrlSchemePolicy(QWebEngineSettings::AllowAllUnknownUrlSchemes); // Or nobody is asked.
    settings.setAttribute(QWebEngineSettings::ErrorPageEnabled, false);
    settings.setAttribute(QWebEngineSettings::LocalContentCanAccessFileUrls, false);
    settings.setAttribute(QWebEngineSettings::NavigateOnDropEnabled, false);
    settings.setAttribute(QWebEngineSettings::PdfViewerEnabled, false);
    settings.setAttribute(QWebEngineSettings::ShowScrollBars, false);
    settings.setDefaultTextEncoding("utf-8");
    settings.setFontFamily(QWebEngineSettings::StandardFont, "Liberation Sans");
    settings.setFontFamily(QWebEngineSettings::SansSerifFont, "Liberation Sans");
}

namespace {

struct Running {
    Running()
    {
        configure(*profile.settings());
        profile.setHttpAcceptLanguage("zh-CN,zh");
        profile.setHttpUserAgent(profile.httpUserAgent().replace(" Safari/", " Mobile Safari/"));
    }

    ~Running()
    {
        while (!adopted.isEmpty())
            delete adopted.takeLast();
    }

    QWebEngineProfile profile; // Without a name it writes nothing to disk: net::Cookies keeps what lasts.
    const Ref<CookieMirror> cookies = make<CookieMirror>(*profile.cookieStore());
    QList<QPointer<QObject>> adopted;
};

}

static Running &running()
{
    static Running *engine = nullptr;
    if (!engine) {
        engine = new Running;
        Program::atFinish(Program::Stage::WebEngine, [] { delete std::exchange(engine, nullptr); });
    }
    return *engine;
}

// Takes the engine's own first steps, in a short-lived process.
bool canStart()
{
    if (geteuid() == 0 || qEnvironmentVariableIsSet("QTWEBENGINE_DISABLE_SANDBOX"))
        return true;
    constexpr int Namespaces = CLONE_NEWUSER | CLONE_NEWPID | CLONE_NEWNET;
    alignas(16) std::array<char, 16 * 1024> stack;
    const auto step = [](void *) { return chroot("/"); };
    const pid_t child = clone(step, stack.end(), Namespaces | CLONE_VM | CLONE_VFORK | SIGCHLD, nullptr);
    int status = -1;
    return child > 0 && waitpid(child, &status, 0) == child && status == 0;
}

QWebEngineProfile &profile()
{
    return running().profile;
}

void adopt(QObject &object)
{
    running().adopted.removeAll(nullptr);
    running().adopted.append(&object);
}

void updateCookies()
{
    running().cookies->update();
}

}
