#pragma once

#include "sampleshop/http/request.h"

#include <QStringList>
#include <functional>
#include <mutex>

namespace sampleshop {

// What the shop has seen, and what it found odd. Safe on any thread.
class Journal {
public:
    using Printer = std::function<void(const QString &line)>;

    // With a printer nobody reads the journal, so it keeps nothing.
    explicit Journal(Printer printer);

    void note(const Request &request);
    void complain(const Request &request, const QString &fault);
    void complain(const QString &complaint);

    QList<Request> requests() const;
    QStringList complaints() const;
    QStringList takeComplaints();

private:
    const Printer printer_;
    mutable std::mutex mutex_;
    QList<Request> requests_;
    QStringList complaints_;
};

}
