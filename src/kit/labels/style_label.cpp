/*
 * Shows styled runs as one line in an inner label that is sized to its text. Alignment therefore
 * means moving that label, which happens anew after each change of the text, the alignment or the
 * view's size.
 */
#include "kit/labels/style_label.h"

VLStyleLabel::VLStyleLabel(QRectF frame, Qt::Alignment alignment)
    : View(frame)
    , alignment_(alignment)
{
    setInteractive(false);
    add(line_).setLineBreak(ui::LineBreak::Clip);
}

void VLStyleLabel::setTextParams(const QList<Run> &runs)
{
    ui::StyledText text;
    for (const Run &run : runs)
        text.append(run.text, run.font, run.color);
    line_->setText(text);
    line_->sizeToFit();
    placeLine();
}

void VLStyleLabel::setTextAlignment(Qt::Alignment alignment)
{
    alignment_ = alignment;
    placeLine();
}

void VLStyleLabel::placeLine()
{
    const QSizeF spare = size() - line_->size();
    const double share = alignment_.testFlag(Qt::AlignRight) ? 1 : alignment_.testFlag(Qt::AlignHCenter) ? 0.5 : 0;
    line_->setFrame({ QPointF(spare.width() * share, spare.height() / 2), line_->size() });
}
