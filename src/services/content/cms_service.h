#pragma once

#include "core/request/old_service.h"
#include "services/content/cms_components.h"

// The pages that the client asks for by itself. All others are named by links and by other pages.
namespace CmsPage {
inline constexpr auto Home = "0";
inline constexpr auto Splash = "-1";
inline constexpr auto Account = "-1000";
inline constexpr auto HotWords = "-1001";
inline constexpr auto Club = "-1002";
inline constexpr auto ClubRules = "-1003";
inline constexpr auto CustomerService = "-1005";
inline constexpr auto Gifts = "-1006";
inline constexpr auto ShakeRules = "-1011";
inline constexpr auto Discover = "-1014";
inline constexpr auto Discounts = "-2000";
inline constexpr auto Help = "36496";
}

// A page that the server composes. Components without a record are in `dictOriginalData["ret"]` only.
struct VLCmsInfo : VLModel {
    Records<Compo> compoAry;
    Value templetInfo; // A list, or absent. The "content" of its first element is the layout, as JSON text.
    Value screenInfo; // A list, or absent: the further screens of the home page.

    template <class Record>
    Records<Record> componentsOf() const
    {
        Records<Record> records;
        for (const auto &component : compoAry) {
            if (const auto record = component.as<Record>())
                records.append(record);
        }
        return records;
    }

    // The items of all components of that kind.
    template <class Record>
    auto valuesOf() const
    {
        decltype(Record::values) values;
        for (const auto &component : componentsOf<Record>())
            values += component->values;
        return values;
    }
};

class VLCmsService : public VLOldService {
public:
    using PageAction = Action<const VLCmsInfo &>;
    using PageNumber = std::optional<int>;

    void listCmsInfo(const QString &pageId, PageAction done); // The home page comes with its further screens.

    // These three go to different addresses, also without a number, filters or a query.
    void listCmsInfo(const QString &pageId, PageNumber number, PageAction done);
    void listCmsInfo(const QString &pageId, PageNumber number, const Params &filterParams, PageAction done);
    void listCmsInfoWithBtnstr(const QString &pageId, PageNumber number, const QString &query, PageAction done);

    void listCmsInfoPad(
        const QString &pageId, PageNumber number, int pageSize, PageAction done); // The tablets' server.
    void listCmsInfoWithScreen(PageAction done); // The home page, from the server of paged ones.

private:
    void request(ServiceCall call, PageAction done);
};

namespace Utilities {

inline constexpr qsizetype NoSuchCompo = 100; // On a long page that can be a real index, too.
qsizetype indexForCompo(const VLCmsInfo &page, CmsKind kind);

// A page without components counts as having them.
bool isContainBtnCompo(const VLCmsInfo &page);
bool isContainHtmlCompo(const VLCmsInfo &page);
bool isContainProductListCompo(const VLCmsInfo &page);

}
