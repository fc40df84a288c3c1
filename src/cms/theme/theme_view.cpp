#include "cms/theme/theme_view.h"

#include "cms/theme/common_component.h"
#include "cms/theme/component_variants.h"

static Ref<ui::View> createComponent(const Value &layoutItem, const Value &data, const ThemePage &page)
{
    switch (data["component_id"].integer()) {
    case 8:
        return make<Component8>(layoutItem, data, page);
    case 16:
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
        if (item.isDictionary() && (data || !item["data"]))
            bottom = std::max(bottom, add(createComponent(item, data, page)).frame().bottom());
    }
    setContentSize({ 0, bottom });
}
