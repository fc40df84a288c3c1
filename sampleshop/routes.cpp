#include "sampleshop/routes.h"

namespace sampleshop {

// Backwards, so that a path comes before its folder.
static auto &table()
{
    static std::map<QString, Route::Answer, std::greater<>> routes;
    return routes;
}

Route::Route(const QString &path, Answer answer)
{
    if (!table().emplace(path, answer).second)
        qFatal("The path %s has two routes", qPrintable(path));
}

Route::Answer Route::find(const Request &request)
{
    for (const auto &[path, answer] : table()) {
        if (request.isFor(path))
            return answer;
    }
    return nullptr;
}

}
