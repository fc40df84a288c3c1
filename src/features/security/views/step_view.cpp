/*
 * Draws a 320 by 86 band with two numbered discs joined by a line, and colours the disc and name
 * of the current step: red for verification, teal for the change.
 */
#include "features/security/views/step_view.h"

#include "kit/view_parts.h"

Ref<ui::View> makeStepView(Step current, const QString &step2Name)
{
    const auto band = make<ui::View>(QRectF(0, 0, 320, 86));
    band->setBackground(Palette::page);
    addBox(*band, { 100, 31, 120, 1 }, Palette::soft);
    UIFactory::addLine(*band, UIFactory::AtBottom);

    const QColor highlight = current == Step::Verification ? Palette::red : Palette::teal;
    const auto addStep = [&](Step step, double middle, const QString &name) {
        // Centred on `middle`: 92.5 gives 85 to 100, where the joining line begins, and 227.5
        // gives 220 to 235, where it ends.
        const QRectF disc(middle - 7.5, 24, 15, 15);
        addBox(*band, disc, step == current ? highlight : Palette::soft).setRadius(7.5);
        addLabel(*band, disc, QString::number(int(step) + 1), 12, Palette::white, Qt::AlignCenter);
        addLabel(
            *band, { middle - 40, 47, 80, 16 }, name, 12, step == current ? highlight : Palette::dark, Qt::AlignCenter);
    };
    addStep(Step::Verification, 92.5, "身份验证");
    addStep(Step::Change, 227.5, step2Name);
    return band;
}
