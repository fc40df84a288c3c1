#pragma once

#include <QDir>
#include <QFile>
#include <QMap>

#include <csignal>
#include <unistd.h>

// Ends the processes in which this program's web pages live, as a lack of memory would. They are the engine's
// grandchildren: a helper called zygote forks them.
inline void endPageProcesses()
{
    struct Process {
        pid_t parent = 0;
        bool isZygote = false;
    };
    const auto contentOf = [](const QString &path) {
        QFile file(path);
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    };
    QMap<pid_t, Process> processes;
    for (const QString &name : QDir("/proc").entryList(QDir::Dirs)) {
        const QByteArray status = contentOf("/proc/" + name + "/stat");
        processes[name.toInt()] = { status.mid(status.lastIndexOf(')') + 4).split(' ').value(0).toInt(),
            contentOf("/proc/" + name + "/cmdline").contains("--type=zygote") };
    }
    for (const pid_t process : processes.keys()) {
        const Process parent = processes.value(processes.value(process).parent);
        if (parent.isZygote && parent.parent == getpid())
            kill(process, SIGKILL);
    }
}
