/*
 * Serves pages that are described by data: list_cms_info looks a page up, shapes its components
 * for the viewer, and adds a layout and a list of related screens where they apply. A plain route
 * beside it serves the fixed delivery page.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/composed_pages.h"
#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/pages/page.h"
#include "sampleshop/routes.h"
#include "sampleshop/shapes/page.h"
#include "sampleshop/state/world.h"

// The pages that the shop composes of components.

namespace sampleshop {

static Json screenShape(Id id)
{
    const Json *page = findComposedPage(id);
    // Screen ids come from another page's data, not from the client, so a missing one is an error
    // in the data and is thrown, not refused.
    if (!page)
        throw std::out_of_range("no page " + std::to_string(id));
    return { { "page_id", idText(id) }, { "page_name_show", textAt(*page, "name") } };
}

static Reply listCmsInfo(World &world, const Call &call)
{
    const Json *page = findComposedPage(call.id("pageid"));
    if (!page)
        return Reply::refuse("该活动不存在或已结束");

    // Comes after the check, so that an unknown page completes no task.
    doTask(world.caller(call), "cms=" + call.text("pageid"), world.now());
    const Viewer viewer(world, call);
    Json reply { { "ret", componentsShape(viewer, *page, call.number("page_no"), call.number("page_size")) } };
    // Only pages that name a template have a layout. The push_back makes templetInfo a list of
    // one.
    if (const QString file = textAt(*page, "template"); !file.isNull()) {
        const QString layout = filledIn(viewer, QString::fromUtf8(bytesOf(dataJson(file))));
        reply["templetInfo"].push_back({ { "content", layout } });
    }
    if (call.flag("get_screen"))
        reply["screenInfo"] = listOf(idsAt(*page, "screens"), screenShape);
    return Reply::ok(reply);
}

static Reply deliveryPage(const Visit &)
{
    return pageReply({ "配送说明", Html::from("delivery") });
}

static const Route delivery("/m/delivery.html", deliveryPage, clientParameters() << optional("from"));

static const Area pages {
    { "list_cms_info", Method::Get,
        { required("pageid", Kind::Number), optional("page_no", Kind::Number), optional("page_size", Kind::Number),
            optional("get_screen", Kind::Flag), optional("img_no") },
        Login::Optional, listCmsInfo },
};

}
