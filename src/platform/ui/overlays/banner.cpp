/*
 * show() sends away any banner still on the stage and slides in a new one from above the top edge.
 * The view works out its size from its texts and image when it is built. Its timer, a tap and a
 * newer banner all end in leave(), which acts only the first time.
 */
#include "base/clock.h"
#include "ui/controls/control.h"
#include "ui/overlays/notice.h"
#include "ui/views/animation.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"
#include "ui/views/parts/stage.h"

namespace ui {

namespace {

constexpr double SlideSeconds = 0.3;
constexpr double LeastHeight = 64;
constexpr double Margin = 12;
constexpr QRectF ImageFrame(Margin, 13, 38, 38);
constexpr double TitleHeight = 18;
constexpr double TextSize = 13;
constexpr double MostTextHeight = 32; // Two lines.

// Slides in over the status bar, and out again when its time is up or it is tapped.
class BannerView : public Control {
public:
    explicit BannerView(const Banner &banner);

    void enter(double seconds);
    void leave();

private:
    Action<> tapped_;
    Timer stay_;
};

BannerView::BannerView(const Banner &banner)
    : tapped_(banner.tapped)
{
    const double left = banner.image ? ImageFrame.right() + 10 : Margin;
    const double textWidth = stage().width() - left - Margin;
    const double titleHeight = banner.title.isEmpty() ? 0 : TitleHeight;
    const double textHeight
        = std::ceil(std::min(MostTextHeight, graphics::textSize(banner.text, TextSize, { textWidth, 999 }).height()));
    const double height = std::max(LeastHeight, titleHeight + textHeight + 2 * Margin);
    // The texts sit 3 above the middle. A title and two lines, 18 + 32, make the height 74 and the
    // top 12 - 3 = 9.
    const double top = std::floor((height - titleHeight - textHeight) / 2) - 3;

    setFrame({ 0, -height, stage().width(), height });
    setBackground(QColor(45, 45, 45, 245));
    add(make<ImageView>(ImageFrame, banner.image)).setFit(ImageView::Whole);
    add(make<Label>(QRectF(left, top, textWidth, titleHeight), banner.title, bold(14), Qt::white));
    add(make<Label>(QRectF(left, top + titleHeight + 1, textWidth, textHeight), banner.text, TextSize, Qt::white))
        .setLines(2);

    on(Tapped, { this, [this] {
                    leave();
                    tapped_();
                } });
}

void BannerView::enter(double seconds)
{
    stage().put(this, Stage::Level::Banner);
    animate(SlideSeconds, [this] { setY(0); }, { .curve = Curve::EaseOut });
    stay_.setRunsWhileDragging(true);
    // Counted from the end of the slide, so that `seconds` is the time at rest.
    stay_.once(SlideSeconds + seconds, { this, &BannerView::leave });
}

void BannerView::leave()
{
    // A leaving banner stays on the stage until its slide is over, so show() may find it and call
    // this again.
    if (!isInteractive())
        return;
    stay_.stop();
    setInteractive(false);
    animate(SlideSeconds, [this] { setY(-height()); }, { .done = { this, &BannerView::removeFromSuperview } });
}

}

void show(const Banner &banner)
{
    for (const auto &view : stage().subviews()) {
        if (const auto older = as<BannerView>(view))
            older->leave();
    }
    make<BannerView>(banner)->enter(banner.seconds);
}

}
