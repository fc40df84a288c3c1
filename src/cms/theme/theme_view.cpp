/*
 * Creates the components of a page in the order of the template's list and places them in a scroll
 * view by their own frames. What the data holds, not the layout item, decides which class draws
 * it.
 */
#include "cms/theme/theme_view.h"

#include "cms/theme/common_component.h"
#include "cms/theme/component_variants.h"
#include "services/content/cms_components.h"

static Ref<ui::View> createComponent(const Value &layoutItem, const Value &data, const ThemePage &page)
{
    switch (kindOf(data)) {
    case CmsKind::Banners:
        return make<Component8>(layoutItem, data, page);
    case CmsKind::Links:
        return make<Component16>(layoutItem, data, page);
    default:
        return make<CommonComponent>(layoutItem, data, page);
    }
}

ThemeView::ThemeView(const Value &templete, const Value &pageData, const ThemePage &page)
{
    setAlwaysBounces(Qt::Vertical);
    double bottom = 0;
    for (const Value &item : templete["layoutInfo"].elements()) {
        const Value data = item["data"] ? pageData.at(item["data"].text()) : Value();
        // An item whose "data" path leads nowhere is left out. One without a path is drawn with
        // absent data.
        if (item.isDictionary() && (data || !item["data"]))
            bottom = std::max(bottom, add(createComponent(item, data, page)).frame().bottom());
    }
    // The height reaches to the lowest edge of all components, which needn't be that of the last
    // one.
    setContentSize({ 0, bottom });
}
