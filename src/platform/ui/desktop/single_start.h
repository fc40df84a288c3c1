#pragma once

#include "base/action.h"
#include "ui/screens/application.h"

#include <QLocalServer>
#include <QLocalSocket>
#include <QLockFile>

namespace ui::desktop {

// One program for each home folder: two would overwrite each other's files. Later starts hand over what they bring, and
// the desktop's leave to come to the front.
class SingleStart {
public:
    explicit SingleStart(const QString &homeFolder);

    bool isTaken(); // By another start. If not, this is the running program from now on.
    void listen(Action<const Arrival &> arrived);
    bool handOver(const Arrival &arrival); // Waits. False if the running program doesn't take it.
    void outlast(); // After handOver(): waits until the running program ends, unless that uses another server.

    const QString &socketPath() const { return socketPath_; }

private:
    void read(QLocalSocket &socket, QTimer &patience);

    const QString socketPath_;
    QLockFile lock_;
    QLocalServer server_;
    QLocalSocket running_;
    Action<const Arrival &> arrived_;
};

}
