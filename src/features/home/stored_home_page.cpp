/*
 * Keeps the last home page that had content as a JSON file in the cache folder, one for each API
 * host, and reads it back.
 */
#include "features/home/stored_home_page.h"

#include "base/files.h"
#include "base/text.h"
#include "core/request/identity.h"

namespace StoredHomePage {

// One server's page must not stand in for another's.
static QString path()
{
    return Files::caches() + "/home_page-" + escapeValue(Client::apiHost()) + ".json";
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
    // An empty page must not overwrite a good one.
    if (isWorthShowing(pageData))
        Files::writeLater(path(), pageData.json());
}

}
