/*
 * Makes the view that a template's "component_type" names. The table leads from that name to a
 * drawElement for the class, which sets up what all elements share and then lets the element fill
 * itself from the data.
 */
#include "cms/mix/ui_builder.h"

#include "cms/mix/container_elements.h"
#include "cms/mix/leaf_elements.h"
#include "cms/templates/forms.h"

template <class Element>
static Ref<ui::View> drawElement(const MIXCompo &compo, const Weak<MiddleWareDelegate> &target)
{
    const auto element = make<Element>();
    element->setTarget(target);
    // Set before filling, because elements measure and place their parts by their own width and
    // height.
    element->setFrame(TempleteEngine::combineRectForString(compo.text("rect")));
    if (const QColor ground = compo.color("bg_color"); ground.isValid())
        element->setBackground(ground);
    const Value takesTouches = compo.value("user_enable");
    // Touches are on unless the template gives a value that reads as 0.
    element->setInteractive(!takesTouches || takesTouches.integer() != 0);
    // Without data the element is still returned, with its frame and ground but unfilled.
    if (compo.data)
        element->fillingDataForUI(compo);
    return element;
}

Ref<ui::View> UIBuilder::mixDrawElementWithCompoDic(
    const Value &compoDic, const Value &data, Weak<MiddleWareDelegate> target)
{
    static const QHash<QString, decltype(&drawElement<MIXLabel>)> elements {
        { "MIXLabel", drawElement<MIXLabel> },
        { "MIXButton", drawElement<MIXButton> },
        { "MIXImageView", drawElement<MIXImageView> },
        { "MIXSpecialView", drawElement<MIXSpecialView> },
        { "MIXSpecialLineView", drawElement<MIXSpecialLineView> },
        { "MIXSubView", drawElement<MIXSubView> },
        { "MIXHorizTitlesView", drawElement<MIXHorizTitlesView> },
        { "MIXVerticalTitlesView", drawElement<MIXVerticalTitlesView> },
    };
    const MIXCompo compo { compoDic, data };
    // An unknown name gives a null pointer, which is tested before the call.
    const auto draw = elements.value(compoDic["component_type"].text());
    return draw && !compo.text("rect").isEmpty() ? draw(compo, target) : nullptr;
}
