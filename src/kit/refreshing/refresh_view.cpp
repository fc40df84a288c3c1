/*
 * Shows a pull's progress at either end of a list. PullControl calls didPull() at a scroll step,
 * which fills a ring, and showState() at a change of state, which sets the text and starts or
 * stops a second, turning ring. placeIn() fits the strip to the list, and layout() measures the
 * parts from the content's edge, so the two ends mirror each other.
 */
#include "kit/refreshing/refresh_view.h"

#include "kit/palette.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

#include <QPainter>

#include <numbers>

// Less than the arming pull of 75, so a strip let go there settles back a little.
static constexpr double HeldOpen = 70;
// More than the arming pull of 75, so the ring is about 88% full when the control arms.
static constexpr double FullRingPull = 85;
static constexpr double BottomHeight = 460;

// A part of a circle, from the top and against the clock.
class RefreshView::Ring : public ui::View {
public:
    // Leaves room for the stroke around the circle: 2 * (6 + 1) makes a view of 14 by 14.
    Ring(QColor color, double share)
        : View({ 0, 0, 2 * (Radius + LineWidth), 2 * (Radius + LineWidth) })
        , color_(color)
        , share_(share)
    {
    }

    void setColor(QColor color)
    {
        color_ = color;
        requestPaint();
    }

    void setShare(double share)
    {
        // The pull may be negative or beyond a full ring: 100 / 85 still draws one whole circle.
        // The ring repaints just when the clamped share differs, since this runs during scrolling.
        share = std::clamp(share, 0.0, 1.0);
        if (std::exchange(share_, share) != share)
            requestPaint();
    }

private:
    static constexpr double Radius = 6;
    static constexpr double LineWidth = 1;
    // QPainter counts angles in sixteenths of a degree, so a circle is 5760.
    static constexpr int FullCircle = 360 * 16;

    void paint(QPainter &painter, QSizeF) override
    {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(color_, LineWidth, Qt::SolidLine, Qt::FlatCap));
        // Zero lies at three o'clock and positive angles run against the clock, so a quarter,
        // 1440, starts at the top. A share of 0.75 spans 4320.
        painter.drawArc(QRectF(LineWidth, LineWidth, 2 * Radius, 2 * Radius), FullCircle / 4, share_ * FullCircle);
    }

    QColor color_;
    double share_;
};

// The label takes its first text from normalString_, which must stay declared before it.
RefreshView::RefreshView(ListEnd position)
    : PullControl(position, { .armingPull = 75, .leastPull = 25, .heldOpen = HeldOpen, .closingSeconds = 0.3 })
    , slogan_(make<ui::ImageView>(QRectF(), "xiangvelora"))
    , statusLabel_(make<ui::Label>(QRectF(), normalString_, ui::bold(12), Palette::mid))
    , track_(make<Ring>(QColor(217, 219, 220), 1))
    , pullProgressRing_(make<Ring>(Palette::mid, 0))
    , loadingRing_(make<Ring>(Palette::mid, 0.75))
{
    setBackground(Palette::gridGround);
    add(slogan_);
    add(statusLabel_).setAlignment(Qt::AlignCenter);
    statusLabel_->setTextShadow(Palette::grey(230), { 0, 1 });
    // The three rings lie on the same spot, so the track goes in first and the others cover it.
    add(track_);
    add(pullProgressRing_);
    add(loadingRing_).setHidden(true);
}

// Defined here, where Ring is complete; the header just declares it.
RefreshView::~RefreshView() = default;

void RefreshView::setNormalString(const QString &text)
{
    normalString_ = text;
    showText();
}

void RefreshView::setReleaseToRefreshString(const QString &text)
{
    releaseToRefreshString_ = text;
    showText();
}

void RefreshView::setLoadingString(const QString &text)
{
    loadingString_ = text;
    showText();
}

void RefreshView::setTextColor(QColor color)
{
    statusLabel_->setTextColor(color);
    pullProgressRing_->setColor(color);
    loadingRing_->setColor(color);
}

void RefreshView::setSloganHidden(bool hidden)
{
    slogan_->setHidden(hidden);
}

void RefreshView::placeIn(const View *host)
{
    const auto *list = dynamic_cast<const ui::ScrollView *>(host);
    // A top strip is as high as the list itself, so its background covers a pull of up to that
    // height, and its lower edge meets the content.
    if (list && refreshPosition() == ListEnd::Top)
        setFrame({ 0, -list->height(), list->width(), list->height() });
    else if (list)
        setFrame({ 0, list->contentSize().height(), list->width(), BottomHeight });
}

void RefreshView::layout()
{
    const bool isTop = refreshPosition() == ListEnd::Top;
    // Counts from the edge that touches the content: in a top strip 600 high, a distance of 40
    // gives y 560, and in a bottom one it gives 40.
    const auto fromContent = [&](double distance) { return isTop ? height() - distance : distance; };
    slogan_->setPosition({ width() / 2 - 10, fromContent(40) });
    statusLabel_->setFrame({ 0, isTop ? height() - 25 : 10, width(), 15 });
    for (const auto &ring : { track_, pullProgressRing_, loadingRing_ })
        ring->setPosition({ 90, fromContent(17) });
}

void RefreshView::showText()
{
    const bool isArmed = refreshState() == RefreshState::ReleaseToRefresh;
    statusLabel_->setText(isLoading() ? loadingString_ : isArmed ? releaseToRefreshString_ : normalString_);
}

void RefreshView::showState()
{
    showText();
    loadingRing_->setHidden(!isLoading());
    if (!isLoading())
        return ui::stop(*loadingRing_, "rotate");
    // Emptied, so that nothing but the track lies under the turning ring; didPull() doesn't fill
    // it again during loading.
    pullProgressRing_->setShare(0);
    // Three whole turns in 2 seconds end where they began, so the repeat shows no jump.
    ui::play(*loadingRing_, "rotate",
        { .property = ui::Property::Turn, .values = { 0, 6 * std::numbers::pi }, .seconds = 2, .repeats = true });
}

// Uses the pull in two ways: during loading, one of 30 lowers the inset from 70 to 30; otherwise,
// one of 42.5 fills half the ring.
void RefreshView::didPull(double pull)
{
    // The inset gives way as the strip scrolls out of sight, or section headers would stick below the edge.
    if (isLoading())
        holdOpen(std::clamp(pull, 0.0, HeldOpen));
    else
        pullProgressRing_->setShare(pull / FullRingPull);
}
