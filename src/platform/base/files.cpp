#include "base/files.h"

namespace Files {

static QString home;

void setHome(const QString &folder)
{
    home = folder;
}

bool hasOwnHome()
{
    return !home.isEmpty();
}

}
