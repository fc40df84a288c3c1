#include "base/debug.h"

#include <atomic>
#include <cstdio>

static std::atomic<bool> isVerbose = false;

void debugLine(const QString &message, std::source_location place)
{
    if (!isVerbose)
        return;
    const QString file = QString::fromUtf8(place.file_name()).section('/', -1);
    std::fprintf(stderr, "<%s : %d> %s\n%s\n-------\n", qUtf8Printable(file), int(place.line()), place.function_name(),
        qUtf8Printable(message));
}

void setVerbose(bool verbose)
{
    isVerbose = verbose;
}
