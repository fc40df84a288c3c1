/*
 * Lays out small parts of a page from the frame they get at construction, measuring text first
 * where a position or a scroll range depends on it. The dashed diagonal is painted by a free
 * function, so other views can draw it in their own colour.
 */
#include "cms/components/small_views.h"

#include "kit/palette.h"

#include <QPainter>

// The strips lie outside the bounds, so they show only while this view doesn't clip. At 100 by 50,
// the right edge has strips at x 100 and 100.5. The resizing flags keep them on their edges when
// CMSComposition stretches a ground later.
void CMSPlainView::addShadowFrame()
{
    const double w = width();
    const double h = height();
    const struct {
        QRectF frame;
        int grey;
        ui::Resizing resizing;
    } strips[] = {
        { { w, -0.5, 0.5, h + 2.5 }, 235, ui::FlexibleLeft | ui::FlexibleHeight },
        { { w + 0.5, -0.5, 0.5, h + 2.5 }, 238, ui::FlexibleLeft | ui::FlexibleHeight },
        { { -1, -0.5, 0.5, h + 2.5 }, 238, ui::FlexibleHeight },
        { { -0.5, -0.5, 0.5, h + 2.5 }, 235, ui::FlexibleHeight },
        { { -0.5, -0.5, w + 1, 0.5 }, 235, ui::FlexibleWidth },
        { { 0, h, w, 0.5 }, 225, ui::FlexibleWidth | ui::FlexibleTop },
        { { 0, h + 0.5, w, 1.5 }, 235, ui::FlexibleWidth | ui::FlexibleTop },
    };
    for (const auto &[frame, grey, resizing] : strips) {
        View &strip = add(make<View>(frame));
        strip.setBackground(Palette::grey(grey));
        strip.setResizing(resizing);
    }
}

CMSStyleLabel::CMSStyleLabel(QRectF frame, const QList<VLStyleLabel::Run> &runs, Qt::Alignment alignment)
    : View(frame)
{
    setInteractive(false);
    VLStyleLabel &line = add(make<VLStyleLabel>(bounds(), alignment));
    line.setTextParams(runs);
    // Needs the runs set first, since they decide textFrame(). With a height of 20 and text ending
    // at 16, the line moves down by 4.
    line.setY(height() - line.textFrame().bottom());
}

CMSTextView::CMSTextView(QRectF frame, const Ref<ui::Label> &text)
    : ScrollView(frame)
{
    constexpr QPointF Inset(5, 8);
    // At least 1, so that a frame narrower than both insets still has a width to wrap at: 200
    // gives 190, 8 gives 1.
    const double lineWidth = std::max(width() - 2 * Inset.x(), 1.0);
    const double textHeight = std::ceil(graphics::textSize(text->text(), text->font(), { lineWidth, 0 }).height());
    text->setLines(0);
    text->setFrame({ Inset, QSizeF(lineWidth, textHeight) });
    add(text);
    setContentSize({ width(), textHeight + 2 * Inset.y() });
}

static Ref<VLStarView> makeStars()
{
    constexpr double Gap = 3;
    const StarImages images { "shangjia_star_on", "shangjia_star_off", "shangjia_star_half" };
    return make<VLStarView>(QRectF(), images, 0, Gap);
}

CMSStarView::CMSStarView(QRectF frame, double starPoint)
    : View(frame)
    , stars_(makeStars())
{
    setInteractive(false);
    add(stars_);
    setStarPoint(starPoint);
}

void CMSStarView::setStarPoint(double rating)
{
    stars_->setHidden(rating == NoRating);
    stars_->setStarPoint(rating);
}

void CMSSpecialLineView::paint(QPainter &painter, QSizeF size)
{
    drawDashedDiagonal(painter, size, Palette::white);
}

void drawDashedDiagonal(QPainter &painter, QSizeF size, QColor color)
{
    constexpr double Width = 2;
    QPen pen(color, Width, Qt::CustomDashLine, Qt::FlatCap);
    pen.setDashPattern({ 3 / Width, 3 / Width }); // In widths of the pen.
    // Starts 1 unit into the first dash of 3, which leaves 2 of it at the corner.
    pen.setDashOffset(1 / Width);
    painter.setPen(pen);
    painter.drawLine(QPointF(), QPointF(size.width(), size.height()));
}
