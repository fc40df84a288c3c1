/*
 * Fills containers with elements that UIBuilder draws from nested templates. A sub view draws a
 * list of templates on one record, and hidden children still matter there, because later siblings
 * and the container itself take positions and heights from them. The two title views repeat one
 * template over many entries and place the results by their own sizes, in a scrolling row or in
 * wrapping rows.
 */
#include "cms/mix/container_elements.h"

#include "cms/mix/ui_builder.h"
#include "cms/templates/forms.h"
#include "ui/scrolling/scroll_view.h"

namespace {

// A sub view is "0"; its children count from "1", hidden ones too.
using KeyedViews = QHash<QString, Ref<ui::View>>;

// Null unless the key names a view that is hidden.
Ref<ui::View> hiddenView(const KeyedViews &views, const QString &key)
{
    const Ref<ui::View> view = views.value(key);
    return view && view->isHidden() ? view : nullptr;
}

// "0-2" is the sub view's height less that of its second child. Each key is one character.
void fixViewHeight(const QString &expression, const KeyedViews &views, ui::View &view)
{
    if (expression.isEmpty())
        return;
    double total = 0;
    QChar before;
    for (const QChar letter : expression) {
        // With heights of 100 and 30, "0-2" goes to 100, then to 70. The sign finds no view and is
        // only remembered; a key without a sign before it starts the total anew.
        if (const Ref<ui::View> named = views.value(letter))
            total = before == '+' ? total + named->height() : before == '-' ? total - named->height() : named->height();
        before = letter;
    }
    view.setHeight(std::max(total, 0.0));
}

QList<Ref<ui::View>> elementsForEntries(const MIXCompo &compo, const Weak<MiddleWareDelegate> &target)
{
    QList<Ref<ui::View>> elements;
    for (const Value &entry : compo.value("data_source").elements()) {
        if (const auto element = UIBuilder::mixDrawElementWithCompoDic(compo.compoDic["compo_templete"], entry, target))
            elements.append(element);
    }
    return elements;
}

struct Offsets {
    explicit Offsets(const MIXCompo &compo)
    {
        const QList<double> numbers = TempleteEngine::numbersOfBraceString(compo.text("offsets"));
        start = { numbers.value(0), numbers.value(1) };
        gap = { numbers.value(2), numbers.value(3) };
    }

    QPointF start;
    QPointF gap;
};

}

void MIXSubView::fillingDataForUI(const MIXCompo &compo)
{
    const QList<Value> templates = compo.compoDic.at("compo_templete.layoutInfo").elements();
    if (templates.isEmpty())
        return;
    const Value source = compo.value("data_source");
    const Value record = source ? source : compo.data;

    KeyedViews views { { "0", this } };
    for (const Value &compoDic : templates) {
        const Ref<View> child = UIBuilder::mixDrawElementWithCompoDic(compoDic, record, target());
        if (!child)
            continue;
        // size() is read before the insertion, so the first child gets "1". A child that couldn't
        // be drawn uses up no number.
        views.insert(QString::number(views.size()), child);
        child->setHidden(MIXCompo { compoDic, compo.data }.text("display_depen") == "0");
        // A hidden child is never added, but stays in views for later ones to refer to. The map
        // fills in order, so a child can't name one that comes after it.
        if (child->isHidden())
            continue;
        const MIXCompo part { compoDic, record };
        if (const Ref<View> vacant = hiddenView(views, part.text("frameY_depen")))
            child->setY(vacant->y());
        if (hiddenView(views, part.text("depend_compoIndex")))
            fixViewHeight(part.text("height_depen"), views, *child);
        add(child);
    }

    const QString condition = MIXCompo { compo.compoDic, record }.text("depend_compoIndex");
    // Comes last, so that children computing with "0" see the height before this change. Without a
    // condition the expression applies anyway, whereas a child's needs a hidden view.
    if (condition.isEmpty() || hiddenView(views, condition))
        fixViewHeight(compo.text("height_depen"), views, *this);
}

void MIXHorizTitlesView::fillingDataForUI(const MIXCompo &compo)
{
    setClips(true);
    auto &strip = add(make<ui::ScrollView>(bounds()));
    strip.setAlwaysBounces(Qt::Horizontal);
    strip.setIndicators(false);

    const Offsets offsets(compo);
    QPointF place = offsets.start;
    for (const Ref<View> &element : elementsForEntries(compo, target())) {
        strip.add(element).setFrame({ place, element->size() });
        place.rx() += element->width() + offsets.gap.x();
    }
    // Includes the gap after the last element: from 10, two of 50 with gaps of 5 give 120.
    strip.setContentSize({ place.x(), height() });
}

void MIXVerticalTitlesView::fillingDataForUI(const MIXCompo &compo)
{
    setClips(true);
    const QList<Ref<View>> elements = elementsForEntries(compo, target());
    if (elements.isEmpty())
        return;

    const Offsets offsets(compo);
    QPointF place = offsets.start;
    for (const Ref<View> &element : elements) {
        // At width 300 with a start and gap of 10, elements of 135 lie at 10 and 155; the third
        // has 300 - 300 - 10 = -10 left and opens a row.
        if (element->width() > width() - place.x() - offsets.start.x()) // Also the first one, if it is too wide.
            place = { offsets.start.x(), place.y() + element->height() + offsets.gap.y() };
        add(element).setFrame({ place, element->size() });
        place.rx() += element->width() + offsets.gap.x();
    }
    // Sets the height outright, so the view can also shrink; with no elements it keeps the one it
    // had.
    setHeight(place.y() + elements.last()->height() + offsets.gap.y());
    if (compo.value("bottom_shadow").integer() == 1)
        setShadow({ .offset = { 0, 2 }, .opacity = 0.4 });
}
