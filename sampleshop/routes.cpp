/*
 * Keeps the table of routes by path, which they enter as they are constructed and which find()
 * walks for the first that fits.
 */
#include "sampleshop/routes.h"

namespace sampleshop {

// Backwards, so that a path comes before its folder.
static auto &table()
{
    // Inside a function, so that it exists before the first static route enters itself, whichever
    // source file is initialised first.
    static std::map<QString, const Route *, std::greater<>> routes;
    return routes;
}

Route::Route(const QString &path, Answer answer, const Parameters &parameters, Site site)
    : answer(answer)
    , parameters(parameters)
    , site(site)
{
    if (!table().emplace(path, this).second)
        qFatal("The path %s has two routes", qPrintable(path));
}

Route::Route(const QString &path, Answer answer, const Parameters &parameters, const SignedAs &signature)
    : Route(path, answer, parameters + Parameters { required("time_code"), required("union_id") } + clientParameters())
{
    this->signature = signature;
}

const Route *Route::find(const Request &request)
{
    for (const auto &[path, route] : table()) {
        if (request.isFor(path))
            return route;
    }
    return nullptr;
}

}
