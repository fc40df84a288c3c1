#pragma once

#include "sampleshop/checks/identity.h"
#include "sampleshop/http/reply.h"

namespace sampleshop {

class GuardedWorld;
class Journal;

// What a route is given.
struct Visit {
    const Request &request;
    GuardedWorld &world;
    Journal &journal;
};

// An address that the client signs, as it does a request for that action.
struct SignedAs {
    QString action;
    QString signer = "udid"; // The parameter that it signs for.
    Reply (*refused)(const Refusal &refusal) = nullptr; // The page for an address that fails a check.
};

enum class Site { Shop, Outside };

// An address outside the API: a picture, a page, an outside service. As with an action, its function runs only when all
// checks have passed. A static one enters itself in the table when the program starts.
struct Route {
    using Answer = Reply (*)(const Visit &visit);

    // A path that ends in "/" takes all that lies in that folder.
    Route(const QString &path, Answer answer, const Parameters &parameters = {}, Site site = Site::Shop);
    Route(const QString &path, Answer answer, const Parameters &parameters, const SignedAs &signature);
    Route(const Route &) = delete;

    static const Route *find(const Request &request); // The one with the longest path; null if none fits.

    Answer answer;
    Parameters parameters;
    Site site;
    std::optional<SignedAs> signature;
};

}
