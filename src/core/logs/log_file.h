#pragma once

#include <QString>

#include <limits>
#include <mutex>

// Lines that wait in a file for their upload. On any thread. The file is read once and written in the background.
// One that doesn't begin with its head is dropped: the server would refuse it every time.
class LogFile {
public:
    struct Form {
        QByteArray head = {}; // Stands before the first line.
        qsizetype mostCharacters = std::numeric_limits<qsizetype>::max(); // Then no more lines are taken.
        qsizetype mostBytes = std::numeric_limits<qsizetype>::max(); // Then the older half goes.
    };

    LogFile(const QString &path, const Form &form);

    bool append(const QString &line); // False if the file is full.
    QByteArray contents() const; // With the head; empty without lines.
    // An earlier contents(). Lines that came since then stay. If the older half has gone meanwhile, all do.
    void removeSent(const QByteArray &sent);
    void clear();

private:
    void keepToSize();
    void store(const QByteArray &contents);

    const QString path_;
    const Form form_;
    mutable std::mutex mutex_;
    QByteArray contents_;
};
