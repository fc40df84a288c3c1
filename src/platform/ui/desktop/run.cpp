/*
 * Starts the program on the desktop, from the command line to the exit status. Options are checked
 * before Qt starts, then the home folder is set, and SingleStart finds out whether another
 * instance already uses it. If so, the request is handed over and this process ends; if not, the
 * application is made and showUntilClosed() runs the event loop. The order matters throughout,
 * since later steps read what earlier ones have set: the home folder, the configuration and the
 * size of the screen.
 */
#include "base/clock.h"
#include "base/configuration.h"
#include "base/debug.h"
#include "base/files.h"
#include "base/program.h"
#include "device/profile.h"
#include "ui/desktop/options.h"
#include "ui/desktop/phone_widget.h"
#include "ui/desktop/single_start.h"
#include "ui/screens/application.h"
#include "ui/views/image_view.h"
#include "ui/views/parts/stage.h"

#include <QApplication>
#include <QDir>
#include <QScopeGuard>
#include <QScreen>
#include <QSocketNotifier>

#include <csignal>
#include <sys/eventfd.h>

namespace ui {

using namespace desktop;

static constexpr int WrongUsage = 2;
static constexpr double LongestWaitForTheWindow = 0.3; // Seconds. One that opens out of sight is never painted.

static int fail(const QString &problem, int status = EXIT_FAILURE)
{
    std::fprintf(stderr, "%s\n", qUtf8Printable(problem));
    return status;
}

// Qt would abort, with advice about plugins.
static bool hasDisplay()
{
    return std::ranges::any_of(std::array { "DISPLAY", "WAYLAND_DISPLAY", "QT_QPA_PLATFORM" },
        [](const char *name) { return !qEnvironmentVariableIsEmpty(name); });
}

// Gives the problem, if there is one.
static QString applyFileOptions(const Options &options)
{
    // The folder is made before it is tested, so a new name will do. It is stored as an absolute
    // path, which no longer depends on the working directory.
    if (!options.home.isEmpty()) {
        if (!QDir().mkpath(options.home) || !QFileInfo(options.home).isWritable())
            return QString("--home needs a folder that can be written to, and '%1' is none.").arg(options.home);
        Files::setHome(QDir(options.home).absolutePath());
    }
    for (const QString &file : options.configurations) {
        if (const QString problem = Configuration::overlayFile(file); !problem.isEmpty())
            return QString("--config can't use '%1': %2.").arg(file, problem);
    }
    return {};
}

// A signal handler may do next to nothing, so it only wakes the event loop. A second signal ends the program at once.
static void quitOnSignals()
{
    // Static, so that the signal handler can reach it without a capture: a lambda with one can't
    // become a plain function pointer.
    static const int wakeUp = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
    auto *const notifier = new QSocketNotifier(wakeUp, QSocketNotifier::Read, qApp);
    QObject::connect(notifier, &QSocketNotifier::activated, notifier, [notifier] {
        // The counter is never read back, so the descriptor stays readable and the notifier would
        // fire again and again.
        notifier->setEnabled(false);
        QCoreApplication::exit();
    });

    struct sigaction action = {};
    action.sa_handler = [](int) { eventfd_write(wakeUp, 1); };
    // SA_RESETHAND restores a signal's default action once it has been caught; SA_RESTART lets an
    // interrupted system call go on.
    action.sa_flags = SA_RESTART | SA_RESETHAND;
    for (const int signal : { SIGTERM, SIGINT, SIGHUP })
        sigaction(signal, &action, nullptr);
}

static void showUntilClosed(const Ref<Application> &application, const Options &options, SingleStart &start)
{
    const QSizeF room = QGuiApplication::primaryScreen()->availableSize();
    PhoneWidget widget(options.zoom.value_or(PhoneWidget::largestZoom(device::profile().screen, room)));
    widget.setWindowTitle(application->name());
    if (const graphics::Image icon = application->icon())
        QApplication::setWindowIcon(QPixmap::fromImage(icon.pixels()));

    const auto launchImage = make<ImageView>(stage().bounds(), application->launchImage());
    launchImage->setFit(ImageView::Fill);
    stage().put(launchImage, Stage::Level::Alert);

    const auto listener = make<Object>(); // Ends before the widget does.
    // Asked for twice, by the first picture and by the timer. Whichever comes first takes the
    // launch image off the stage, and the other sees that it has no superview and returns. Later
    // starts are listened to only from here on, so none can bring the application to the front
    // before its launch; until then they keep trying to connect.
    const auto launch = [&] {
        if (!launchImage->superview())
            return;
        launchImage->removeFromSuperview();
        start.listen({ listener.get(), [&widget](const Arrival &arrival) {
                          LifeCycle::enterForeground(arrival);
                          widget.comeToFront();
                      } });
        LifeCycle::launch(application, options.arrival);
    };
    widget.afterFirstPicture({ listener.get(), launch });
    after(LongestWaitForTheWindow, { listener.get(), launch });
    widget.show();
    QApplication::exec();
    // Called while the widget and the stage's contents still exist, whether the window was closed
    // or a signal ended the loop.
    LifeCycle::terminate();
}

int run(int argc, char **argv, Ref<Application> (*makeApplication)())
{
    const QString program = QFileInfo(argv[0]).fileName();
    QCoreApplication::setApplicationName(program);
    const Options options = Options::parse(QStringList(argv, argv + argc));
    if (!options.problem.isEmpty())
        return fail(options.problem + " --help lists the options.", WrongUsage);
    if (options.wantsHelp) {
        std::fputs(qUtf8Printable(Options::help(program)), stdout);
        return EXIT_SUCCESS;
    }
    if (!hasDisplay())
        return fail("There is no display to open a window on: neither DISPLAY nor WAYLAND_DISPLAY is set.");

    Program::prepareHeap();
    // QApplication keeps a reference to this count, so it must be a variable that lives as long as
    // qt does.
    int qtArgumentCount = 1; // The options are ours alone: a link must not be read as one of Qt's.
    const QApplication qt(qtArgumentCount, argv);
    std::optional<SingleStart> start; // Keeps others out until the last file is written.
    // Locals go in reverse order, on each return below: Program::finish runs first, then start
    // gives up its lock, then qt ends.
    const QScopeGuard finish(Program::finish);

    setVerbose(options.isVerbose);
    if (const QString problem = applyFileOptions(options); !problem.isEmpty())
        return fail(problem, WrongUsage);
    // Only after the file options, since --home decides the folder from which the lock and the
    // socket get their names.
    start.emplace(Files::documents());
    if (start->isTaken()) {
        if (!start->handOver(options.arrival))
            return fail("The program already runs with this home folder, but did not take the request.");
        std::puts("Handed over to the program that already runs with this home folder.");
        std::fflush(stdout);
        // Blocks until the other program closes the connection. It does so right after its answer
        // if its "server" setting differs from ours, and otherwise the connection lasts until that
        // program ends.
        if (options.outlasts)
            start->outlast();
        return EXIT_SUCCESS;
    }

    // Before the application is made and the zoom chosen, as the latter reads the screen's size
    // from the profile.
    if (options.screen)
        device::setScreen(*options.screen);
    net::overrideReach(options.network);
    // Not earlier: a start that waits in outlast() runs no event loop, so a signal must end it in
    // the default way.
    quitOnSignals();
    const Ref<Application> application = makeApplication();
    const QStringList screens = application->unlinkedScreens();
    // The names come from the application, so they can't be checked along with the other options.
    if (const QString &name = options.arrival.screen; !name.isEmpty() && !screens.contains(name))
        return fail(QString("--show knows no '%1', but: %2.").arg(name, screens.join(", ")), WrongUsage);
    showUntilClosed(application, options, *start);
    return EXIT_SUCCESS;
}

}
