#pragma once

#include <QString>

#include <limits>
#include <mutex>

// Lines that wait in a file for their upload. On any thread. The file is read once and written in the background.
class LogFile {
public:
    struct Form {
        QByteArray head = {}; // Stands before the first line.
        qsizetype mostCharacters = std::numeric_limits<qsizetype>::max();
    };

    LogFile(const QString &path, const Form &form);

    bool append(const QString &line); // False if the file is full.
    QByteArray contents() const; // With the head; empty without lines.
    void removeSent(const QByteArray &sent); // An earlier contents(). Lines that came since then stay.
    void clear();

private:
    void store(const QByteArray &contents);

    const QString path_;
    const Form form_;
    mutable std::mutex mutex_;
    QByteArray contents_;
};
