/*
 * Keeps requests and complaints for later reading, or, when given a printer, passes complaints to
 * it at once and stores neither. One mutex guards both lists, and readers get copies, so they can
 * go through them while other threads write.
 */
#include "sampleshop/checks/journal.h"

namespace sampleshop {

Journal::Journal(Printer printer)
    : printer_(std::move(printer))
{
}

void Journal::note(const Request &request)
{
    const std::scoped_lock lock(mutex_);
    if (!printer_)
        requests_.append(request);
}

void Journal::complain(const Request &request, const QString &fault)
{
    // Takes no lock, as the other overload does so itself.
    complain((request.has("action") ? request.action() : request.path) + ": " + fault);
}

void Journal::complain(const QString &complaint)
{
    const std::scoped_lock lock(mutex_);
    // Called under the lock, so complaints from several threads are printed one after the other.
    if (printer_)
        printer_("Complaint: " + complaint);
    else
        complaints_.append(complaint);
}

QList<Request> Journal::requests() const
{
    const std::scoped_lock lock(mutex_);
    return requests_;
}

QStringList Journal::complaints() const
{
    const std::scoped_lock lock(mutex_);
    return complaints_;
}

QStringList Journal::takeComplaints()
{
    const std::scoped_lock lock(mutex_);
    // Reading and emptying happen under one lock, so a complaint from another thread lands either
    // in this list or in the next.
    return std::exchange(complaints_, {});
}

}
