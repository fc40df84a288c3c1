#pragma once

#include "sampleshop/http/reply.h"
#include "sampleshop/http/request.h"

namespace sampleshop {

class GuardedWorld;
class Journal;

// What a route is given.
struct Visit {
    const Request &request;
    GuardedWorld &world;
    Journal &journal;
};

// An address outside the API: a picture, a page, an outside service. It makes its own checks.
// A static one enters itself in the table when the program starts.
class Route {
public:
    using Answer = Reply (*)(const Visit &visit);

    Route(const QString &path, Answer answer); // A path that ends in "/" takes all that lies in that folder.

    static Answer find(const Request &request); // The one with the longest path; null if none fits.
};

}
