#include "services/content/magazine_service.h"

// Unlike the filler, this keeps empty texts and leaves entities alone: addresses must arrive as they were sent.
static Shared<Magazine> assembleMagaList(const Value &issue)
{
    if (!issue.isDictionary())
        return {};
    const auto field
        = [&](const char *key) { return issue[key].isAbsent() ? QString() : Utilities::checkString(issue, key); };
    return Shared<Magazine>::create(
        Magazine { field("maz_name"), field("cover_url"), field("zip_url"), field("publish_date") });
}

static VLMagazineList assembleMagazines(const Value &reply)
{
    VLMagazineList list;
    list.issueList = recordsFrom(reply["result"], assembleMagaList);
    return list;
}

void VLMagazineService::getMagazineList(Action<const VLMagazineList &> done)
{
    asynRead({ "list_maz" }, done, assembleMagazines);
}
