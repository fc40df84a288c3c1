#pragma once

#include "base/action.h"
#include "ui/screens/application.h"

#include <QLocalServer>
#include <QLockFile>

namespace ui::desktop {

// One program for each home folder: two would overwrite each other's files. Later starts hand over what they bring.
class SingleStart {
public:
    explicit SingleStart(const QString &homeFolder);

    bool isTaken(); // By another start. If not, this is the running program from now on.
    void listen(Action<const Arrival &> arrived);
    bool handOver(const Arrival &arrival); // Waits. False if the running program doesn't take it.

    const QString &socketPath() const { return socketPath_; }

private:
    void read(QLocalSocket &socket);

    const QString socketPath_;
    QLockFile lock_;
    QLocalServer server_;
    Action<const Arrival &> arrived_;
};

}
