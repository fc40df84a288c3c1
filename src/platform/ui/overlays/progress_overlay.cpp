#include "ui/overlays/progress_overlay.h"

#include "ui/controls/spinner.h"
#include "ui/views/animation.h"
#include "ui/views/label.h"

#include <QPainter>

#include <cmath>

namespace ui {

namespace {

constexpr double FadeSeconds = 0.2;

class ProgressRing : public View {
public:
    ProgressRing()
        : View({ 0, 0, 37, 37 })
    {
    }

    void setShare(double share)
    {
        share_ = share > 0 ? std::min(share, 1.0) : 0; // Also for the result of 0 / 0.
        requestPaint();
    }

private:
    void paint(QPainter &painter, QSizeF size) override
    {
        constexpr double Thickness = 3;
        constexpr int FullTurn = 360 * 16;
        const QRectF circle = QRectF({}, size) - (QMarginsF() + Thickness / 2);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(QColor(255, 255, 255, 64), Thickness));
        painter.drawEllipse(circle);
        painter.setPen(QPen(Qt::white, Thickness, Qt::SolidLine, Qt::RoundCap));
        painter.drawArc(circle, FullTurn / 4, -qRound(share_ * FullTurn));
    }

    double share_ = 0;
};

}

ProgressOverlay &ProgressOverlay::show(View &host, const QString &text)
{
    ProgressOverlay &overlay = host.add(make<ProgressOverlay>());
    overlay.setFrame(host.visibleContent());
    overlay.setText(text);
    overlay.box_->setAlpha(0);
    animate(FadeSeconds, [&] { overlay.box_->setAlpha(1); });
    return overlay;
}

void ProgressOverlay::hideAll(View &host)
{
    for (const Ref<View> &view : host.subviews()) {
        if (const auto overlay = as<ProgressOverlay>(view))
            overlay->hide();
    }
}

ProgressOverlay::ProgressOverlay()
    : box_(make<View>())
    , label_(make<Label>(QRectF(), QString(), 14, Qt::white))
{
    box_->setBackground(QColor(0, 0, 0, 179));
    box_->setRadius(8);
    box_->setInteractive(false);
    label_->setLines(0);
    label_->setAlignment(Qt::AlignHCenter);
    add(box_).add(label_);
    hideTimer_.setRunsWhileDragging(true);

    const auto spinner = make<Spinner>(QRectF(), Spinner::LargeWhite);
    spinner->start();
    setPicture(spinner);
}

ProgressOverlay::~ProgressOverlay() = default;

void ProgressOverlay::setText(const QString &text)
{
    label_->setText(text);
    requestLayout();
}

void ProgressOverlay::setPicture(const Ref<View> &view)
{
    if (picture_)
        picture_->removeFromSuperview();
    picture_ = view;
    if (picture_)
        box_->add(picture_);
    requestLayout();
}

void ProgressOverlay::setProgress(double share)
{
    if (!as<ProgressRing>(picture_))
        setPicture(make<ProgressRing>());
    as<ProgressRing>(picture_)->setShare(share);
}

void ProgressOverlay::setOpacity(double opacity)
{
    box_->setBackground(QColor::fromRgbF(0, 0, 0, opacity));
}

void ProgressOverlay::makeLight()
{
    box_->setBackground(Qt::transparent);
    label_->setTextColor(QColor(170, 170, 170));
}

void ProgressOverlay::hide()
{
    if (std::exchange(isLeaving_, true))
        return;
    setInteractive(false);
    animate(FadeSeconds, [this] { box_->setAlpha(0); }, { .done = { this, [this] { removeFromSuperview(); } } });
}

void ProgressOverlay::hideAfter(double seconds)
{
    setInteractive(false);
    hideTimer_.once(seconds, { this, &ProgressOverlay::hide });
}

void ProgressOverlay::layout()
{
    constexpr double Padding = 18;
    constexpr double Gap = 10;
    constexpr double LeastWidthWithText = 120;
    constexpr double MostTextWidth = 240;

    label_->setWidth(MostTextWidth);
    label_->sizeToFit();
    const bool hasText = !label_->text().isEmpty();
    const QSizeF picture = picture_ ? picture_->size() : QSizeF(0, 0);
    const double textTop = Padding + picture.height() + (picture_ && hasText ? Gap : 0);
    const double boxWidth
        = std::max(std::max(picture.width(), label_->width()) + 2 * Padding, hasText ? LeastWidthWithText : 0);

    box_->setSize({ boxWidth, textTop + label_->height() + Padding });
    box_->setPosition(bounds().center());
    label_->setPosition({ boxWidth / 2, textTop + label_->height() / 2 });
    if (picture_)
        picture_->setPosition({ boxWidth / 2, Padding + picture.height() / 2 });
}

void ProgressOverlay::superviewDidResize()
{
    setFrame(superview()->visibleContent());
}

void ProgressOverlay::superviewDidScroll()
{
    superviewDidResize();
}

}
