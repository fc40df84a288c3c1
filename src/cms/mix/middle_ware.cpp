/*
 * Turns a page's "mix_data" into a stack of views. Each item's type picks a template from the
 * library, and UIBuilder draws it against the whole page data, so "mix." paths start at the page's
 * root. Links run from an element to MiddleWare and on to its delegate; MIXTools is such a
 * delegate and holds the MiddleWare, which refers back to it only weakly.
 */
#include "cms/mix/middle_ware.h"

#include "cms/mix/ui_builder.h"
#include "cms/templates/engine.h"
#include "core/support/data.h"
#include "shell/links/router.h"

MiddleWare::MiddleWare(Weak<MiddleWareDelegate> delegate)
    : delegate_(std::move(delegate))
{
}

Value MiddleWare::getAllMixComponents()
{
    return TempleteEngine::bundleFile("mix_components_iphone");
}

QList<Value> MiddleWare::getCurrentCompo_forData(const Value &pageData, const Value &library)
{
    QList<Value> templates;
    const QList<Value> items = pageData["mix_data"].elements();
    for (qsizetype index = 0; index < items.size(); ++index) {
        const QString type = items[index]["type"].text();
        Value compoDic = library[type.toUtf8()];
        if (!VLFunction::checkStringValid(type) || !compoDic)
            continue;
        // The index is the item's place in "mix_data", with skipped items counted: for the third,
        // "mix.mix_data.%d" becomes "mix.mix_data.2".
        if (QString source = compoDic["data_source"].text(); !source.isEmpty())
            compoDic.set("data_source", source.replace("%d", QString::number(index)));
        templates.append(compoDic);
    }
    return templates;
}

void MiddleWare::createTemplate(ui::ScrollView &view, const Value &pageData)
{
    double total = 0;
    for (const Value &compoDic : getCurrentCompo_forData(pageData)) {
        if (const Ref<ui::View> block = UIBuilder::mixDrawElementWithCompoDic(compoDic, pageData, this)) {
            view.add(block).setY(total);
            // The height is read after filling, which may have changed it. Blocks of 100 and 44
            // lie at 0 and 100, and the content is 144 high.
            total += block->height();
        }
    }
    view.setContentSize({ view.width(), total });
}

void MIXTools::createTemplate(ui::ScrollView &view, const Value &pageData)
{
    miware_ = make<MiddleWare>(this);
    miware_->createTemplate(view, pageData);
}

void MIXTools::actionJumpByUrl(const QString &link)
{
    if (!link.isEmpty())
        VLUIUtils::actionForLinkURL(link, {}, LogPage::MixChannel);
}
