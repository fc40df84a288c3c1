#include "features/home/stored_home_page.h"

#include "base/files.h"

namespace StoredHomePage {

static QString path()
{
    return Files::caches() + "/home_page.json";
}

static bool isWorthShowing(const Value &pageData)
{
    return pageData["ret"].count() > 0;
}

Value load()
{
    const Value pageData = Value::fromJson(Files::read(path()));
    return isWorthShowing(pageData) ? pageData : Value();
}

void save(const Value &pageData)
{
    if (isWorthShowing(pageData))
        Files::writeLater(path(), pageData.json());
}

}
