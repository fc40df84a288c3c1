#include "services/content/cms_service.h"

static constexpr int PagedPort = 8585;
static constexpr int TabletPort = 8285;

static VLCmsInfo assemblePage(const Value &reply, const QString &pageNumber)
{
    VLCmsInfo page;
    for (const Value &component : reply["ret"].elements()) {
        if (const auto record = componentFrom(component, pageNumber))
            page.compoAry.append(record);
    }
    if (reply["templetInfo"].isList())
        page.templetInfo = reply["templetInfo"];
    if (reply["screenInfo"].isList())
        page.screenInfo = reply["screenInfo"];
    return page;
}

static Params wholePage(const QString &pageId)
{
    return { { "pageid", pageId }, { "get_screen", pageId == CmsPage::Home ? "1" : QString() } };
}

static Params partOfPage(const QString &pageId, VLCmsService::PageNumber number)
{
    return { { "pageid", pageId }, { "page_no", number ? QString::number(*number) : QString() } };
}

static QString valueIn(const Params &params, const QString &key)
{
    const auto found = std::ranges::find(params, key, &Param::key);
    return found == params.end() ? QString() : found->value;
}

void VLCmsService::listCmsInfo(const QString &pageId, PageAction done)
{
    request({ .params = wholePage(pageId) }, done);
}

void VLCmsService::listCmsInfo(const QString &pageId, PageNumber number, PageAction done)
{
    request({ .params = partOfPage(pageId, number), .port = PagedPort }, done);
}

void VLCmsService::listCmsInfo(const QString &pageId, PageNumber number, const Params &filterParams, PageAction done)
{
    const Params size { { "img_size", valueIn(filterParams, "img_size").isNull() ? "l" : QString() } };
    request({ .params = partOfPage(pageId, number) + filterParams, .tail = size }, done);
}

void VLCmsService::listCmsInfoWithBtnstr(
    const QString &pageId, PageNumber number, const QString &query, PageAction done)
{
    const Params own = partOfPage(pageId, number);
    request({ .params = own + foreignParams(query, own) }, done);
}

void VLCmsService::listCmsInfoPad(const QString &pageId, PageNumber number, int pageSize, PageAction done)
{
    request({ .params = partOfPage(pageId, number) + Params { { "page_size", pageSize } }, .port = TabletPort }, done);
}

void VLCmsService::listCmsInfoWithScreen(PageAction done)
{
    request({ .params = wholePage(CmsPage::Home), .port = PagedPort }, done);
}

void VLCmsService::request(ServiceCall call, PageAction done)
{
    call.action = "list_cms_info";
    const QString number = valueIn(call.params, "page_no");
    asynRead(call, done, [number](const Value &reply) { return assemblePage(reply, number); });
}

namespace Utilities {

static bool isEmptyOrHas(const VLCmsInfo &page, const QList<CmsKind> &kinds)
{
    const auto fits = [&](const Shared<Compo> &component) { return kinds.contains(component->kind()); };
    return page.compoAry.isEmpty() || std::ranges::any_of(page.compoAry, fits);
}

qsizetype indexForCompo(const VLCmsInfo &page, CmsKind kind)
{
    for (qsizetype index = 0; index < page.compoAry.size(); ++index) {
        if (page.compoAry[index]->kind() == kind)
            return index;
    }
    return NoSuchCompo;
}

bool isContainBtnCompo(const VLCmsInfo &page)
{
    return isEmptyOrHas(page, { CmsKind::Buttons, CmsKind::Buttons21 });
}

bool isContainHtmlCompo(const VLCmsInfo &page)
{
    return isEmptyOrHas(page, { CmsKind::Html, CmsKind::Html18 });
}

bool isContainProductListCompo(const VLCmsInfo &page)
{
    return isEmptyOrHas(page, { CmsKind::Products, CmsKind::Products22 });
}

}
