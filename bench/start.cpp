// From the start of the process to its first painted frame, with warm caches: the client, the client without a server,
// and an empty window in the same program. That frame is the launch image; "start_screens" goes on to the first one
// that has the tabs and the home page under the splash. The program starts itself in each of these roles.

#include "app/app_delegate.h"
#include "base/configuration.h"
#include "base/files.h"
#include "base/program.h"
#include "base/user_defaults.h"
#include "measure.h"
#include "sampleshop/sample_shop.h"
#include "ui/views/frame.h"

#include <QApplication>
#include <QProcess>
#include <QTemporaryDir>
#include <QWidget>

namespace {

constexpr int Rounds = 15;
constexpr auto RoleVariable = "VELORA_BENCH_ROLE";

// Writes a line once a window has painted something worth seeing.
class FirstFrame : public QObject {
public:
    explicit FirstFrame(bool (*hasPicture)())
        : QObject(qApp)
        , hasPicture_(hasPicture)
    {
        qApp->installEventFilter(this);
    }

private:
    bool eventFilter(QObject *, QEvent *event) override
    {
        if (event->type() != QEvent::Paint || !hasPicture_())
            return false;
        qApp->removeEventFilter(this);
        const auto report = [] {
            std::puts("painted");
            std::fflush(stdout);
        };
        QMetaObject::invokeMethod(this, report, Qt::QueuedConnection);
        return false;
    }

    bool (*const hasPicture_)();
};

int runClient(int argc, char **argv)
{
    return ui::run(argc, argv, []() -> Ref<ui::Application> {
        new FirstFrame(
            [] { return qgetenv(RoleVariable) == "screens" ? ui::isActive() : !ui::Frame::pixelSize().isEmpty(); });
        return make<vlDemoAppDelegate>();
    });
}

int runBare(int argc, char **argv)
{
    const QApplication application(argc, argv);
    new FirstFrame([] { return true; });
    QWidget window;
    window.resize(640, 1136);
    window.show();
    return QApplication::exec();
}

void measureStart(Samples &samples, const char *role, const QStringList &arguments)
{
    qputenv(RoleVariable, role);
    QProcess process;
    samples.measure([&] {
        process.start(QCoreApplication::applicationFilePath(), arguments);
        if (!process.waitForReadyRead())
            qFatal("No frame came: %s", process.readAllStandardError().constData());
    });
    process.terminate();
    process.waitForFinished();
}

}

int main(int argc, char **argv)
{
    if (const QByteArray role = qgetenv(RoleVariable); !role.isEmpty())
        return role == "bare" ? runBare(argc, argv) : runClient(argc, argv);

    const QApplication application(argc, argv);
    const QTemporaryDir home;
    sampleshop::SampleShop shop;
    if (!shop.start() || !Files::write(home.filePath("shop.json"), shop.settings()))
        return 1;
    const auto optionsFor = [&](const QString &folder) {
        return QStringList { "--home", home.filePath(folder), "--config", home.filePath("shop.json"), "--zoom", "2",
            "--network", "wifi" };
    };

    // Nobody swipes through the intro here, so this home has seen it already.
    Files::setHome(home.filePath("known"));
    UserDefaults::set("Introduction", Configuration::value("application.version"));
    UserDefaults::flush();

    Samples warmUp, client, screens, first, offline, bare;
    measureStart(warmUp, "client", optionsFor("known"));
    for (int round = 0; round < Rounds; ++round) {
        measureStart(client, "client", optionsFor("known"));
        measureStart(screens, "screens", optionsFor("known"));
        measureStart(first, "client", optionsFor(QString::number(round)));
        measureStart(bare, "bare", {});
        shop.stop();
        measureStart(offline, "client", optionsFor("known"));
        shop.start();
    }
    client.print("start");
    screens.print("start_screens");
    first.print("start_first");
    offline.print("start_offline");
    bare.print("start_bare");
    Program::finish();
}
