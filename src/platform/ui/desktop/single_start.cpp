#include "ui/desktop/single_start.h"

#include "base/configuration.h"
#include "base/debug.h"

#include <QCryptographicHash>
#include <QDeadlineTimer>
#include <QDir>
#include <QStandardPaths>
#include <QThread>
#include <QTimer>

#include <optional>

namespace ui::desktop {

// A message is one line of JSON, and so is answered.
static constexpr auto Taken = "true\n";
static constexpr qint64 LongestMessage = 64 * 1024;
static constexpr int PatienceMilliseconds = 10'000;

// A Wayland desktop gives this to what it starts. Without it, a window can't come to the front by itself.
static constexpr auto ActivationToken = "XDG_ACTIVATION_TOKEN";

// Runs before main(): later there are threads, and the environment must no longer grow.
static void makeRoomForToken()
{
    if (!qEnvironmentVariableIsSet(ActivationToken))
        qputenv(ActivationToken, "");
}
Q_CONSTRUCTOR_FUNCTION(makeRoomForToken)

// In a folder that only this user can enter. Not in the home folder itself, since a socket's path must be short.
static QString socketPathFor(const QString &homeFolder)
{
    QDir().mkpath(homeFolder);
    const QByteArray home = QDir(homeFolder).canonicalPath().toUtf8();
    const QByteArray digest = QCryptographicHash::hash(home, QCryptographicHash::Sha256).toHex().left(16);
    return QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + "/velora-" + digest;
}

static bool isPlainText(const Value &value)
{
    const auto isControl = [](QChar letter) { return letter.category() == QChar::Other_Control; };
    return !value || (value.isText() && std::ranges::none_of(value.text(), isControl));
}

// Any program of this user can write to the socket.
static std::optional<Arrival> arrivalFrom(const Value &message)
{
    const Value push = message["push"];
    if (!message.isDictionary() || (push && !push.isDictionary())
        || !std::ranges::all_of(std::array { "link", "sender", "screen", "activation" },
            [&](const char *key) { return isPlainText(message[key]); }))
        return {};
    return Arrival { message["link"].text(), message["sender"].text(), push, message["screen"].text() };
}

SingleStart::SingleStart(const QString &homeFolder)
    : socketPath_(socketPathFor(homeFolder))
    , lock_(socketPath_ + ".lock")
{
    lock_.setStaleLockTime(0); // Stale only when its program is gone, however old.
}

bool SingleStart::isTaken()
{
    return !lock_.tryLock(0) && lock_.error() == QLockFile::LockFailedError;
}

void SingleStart::listen(Action<const Arrival &> arrived)
{
    arrived_ = std::move(arrived);
    QLocalServer::removeServer(socketPath_); // Left by a crash.
    server_.setSocketOptions(QLocalServer::UserAccessOption);
    if (!server_.listen(socketPath_))
        debugLine("Later starts can't reach this one: " + server_.errorString());

    QObject::connect(&server_, &QLocalServer::newConnection, &server_, [this] {
        while (QLocalSocket *const socket = server_.nextPendingConnection()) {
            socket->setReadBufferSize(LongestMessage);
            auto *const patience = new QTimer(socket);
            patience->callOnTimeout(socket, &QObject::deleteLater);
            patience->start(PatienceMilliseconds);
            QObject::connect(
                socket, &QLocalSocket::readyRead, socket, [this, socket, patience] { read(*socket, *patience); });
            QObject::connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
        }
    });
}

void SingleStart::read(QLocalSocket &socket, QTimer &patience)
{
    if (!socket.canReadLine() && socket.bytesAvailable() < LongestMessage)
        return;
    const Value message = socket.canReadLine() ? Value::fromJson(socket.readLine()) : Value();
    const auto arrival = arrivalFrom(message);
    if (arrival)
        socket.write(Taken);
    socket.flush(); // The other start needn't wait for what the link sets off.
    if (arrival && message["server"] == Configuration::value("server"))
        patience.stop(); // It may want to know when this program ends.
    else
        socket.disconnectFromServer();
    if (!arrival)
        return;
    if (const QString token = message["activation"].text(); !token.isEmpty())
        qputenv(ActivationToken, token.toUtf8()); // Qt uses it when the window is next activated.
    arrived_(*arrival);
}

bool SingleStart::handOver(const Arrival &arrival)
{
    // The other one may itself be starting, and not listen yet.
    const QDeadlineTimer deadline(PatienceMilliseconds);
    for (running_.connectToServer(socketPath_); !running_.waitForConnected(); running_.connectToServer(socketPath_)) {
        if (deadline.hasExpired())
            return false;
        QThread::msleep(50);
    }

    const Value message = Value::dictionary({ { "link", arrival.link }, { "sender", arrival.sender },
        { "push", arrival.push }, { "screen", arrival.screen }, { "activation", qEnvironmentVariable(ActivationToken) },
        { "server", Configuration::value("server") } });
    running_.write(message.json() + '\n');
    return running_.waitForReadyRead(PatienceMilliseconds) && running_.readLine() == Taken;
}

void SingleStart::outlast()
{
    constexpr int ForEver = -1;
    running_.waitForDisconnected(ForEver);
}

}
