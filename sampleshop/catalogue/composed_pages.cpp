/*
 * Gathers the pages of three data files in one map by id, on first use, and answers both functions
 * from it. An id may occur only once across all three files, or the program stops. The map is
 * const once built, so pointers into it stay good.
 */
#include "sampleshop/catalogue/composed_pages.h"

#include "sampleshop/data_files.h"
#include "sampleshop/json.h"

namespace sampleshop {

static const QMap<Id, Json> &composedPages()
{
    static const auto all = [] {
        QMap<Id, Json> pages;
        for (const char *file : { "pages.json", "home_pages.json", "guide_pages.json" }) {
            for (const Json &page : dataJson(file)) {
                const Id id = numberAt(page, "id");
                if (pages.contains(id))
                    qFatal("%s: the id of page %lld is taken", file, id);
                pages.insert(id, page);
            }
        }
        return pages;
    }();
    return all;
}

QList<Id> composedPageIds()
{
    // Rising by id, as the map sorts them, not in the order of the files.
    return composedPages().keys();
}

const Json *findComposedPage(Id id)
{
    const auto found = composedPages().constFind(id);
    return found == composedPages().cend() ? nullptr : &*found;
}

}
