/*
 * Builds a page for each picture address and turns a pull beyond the last one into a call of
 * enterToDetailPage. Each page decides from the pixels of its picture whether to show it whole or
 * filling. The hint label and its arrow exist once and sit on the last page. didScroll() keeps
 * them in step with pull(), and didEndDragging() uses the same threshold, so the text changes
 * exactly where letting go starts to count.
 */
#include "features/product/header/scroller_image_view.h"

#include "core/images/web_image_engine.h"
#include "kit/palette.h"
#include "ui/touch/gesture.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

#include <QPainter>

#include <numbers>

namespace {

constexpr double FullPull = 30;
constexpr auto PullHint = "滑动查看图文详情";

bool areAlike(QColor one, QColor other)
{
    // The three channel differences are added up: 7 in each makes 21 and passes, 8 in each makes
    // 24 and doesn't.
    constexpr int Tolerance = 24;
    return std::abs(one.red() - other.red()) + std::abs(one.green() - other.green())
        + std::abs(one.blue() - other.blue())
        < Tolerance;
}

// Both side edges show nothing but one ground, which may change softly from top to bottom.
bool standsFree(const QImage &pixels)
{
    // Rows are sampled four apart, and each is compared with the one before it, not with the top.
    // The ground may drift far from its first colour as long as no step is abrupt.
    constexpr int Step = 4;
    for (int y = Step; y < pixels.height(); y += Step) {
        const QColor left = pixels.pixelColor(0, y);
        if (!areAlike(left, pixels.pixelColor(pixels.width() - 1, y))
            || !areAlike(left, pixels.pixelColor(0, y - Step)))
            return false;
    }
    return true;
}

// Pictures are square and the pager is wide. A product that stands free shows whole, with its ground carried on to both
// sides; a close-up fills the page.
class PicturePage : public ui::ImageView {
public:
    void setImage(const ui::Image &image) override
    {
        ImageView::setImage(image);
        setFit(standsFree(image.pixels()) ? Whole : Fill);
    }

private:
    ui::Painting painting() const override { return {}; }
    void paint(QPainter &painter, QSizeF size) override
    {
        if (const QImage pixels = image().pixels(); !pixels.isNull()) {
            QLinearGradient ground(0, 0, 0, size.height());
            ground.setStops({ { 0, pixels.pixelColor(0, 0) }, { 1, pixels.pixelColor(0, pixels.height() - 1) } });
            painter.fillRect(QRectF({}, size), ground);
        }
        ImageView::paint(painter, size);
    }
};

}

QString widePictureUrl(const QString &url)
{
    // Only the file name changes: "a_l.jpg/b_l.jpg" gives "a_l.jpg/b_w.jpg". Without a slash
    // lastIndexOf() gives -1, start is 0 and the whole text counts as the name.
    const qsizetype start = url.lastIndexOf('/') + 1;
    return url.left(start) + url.mid(start).replace("_l.jpg", "_w.jpg").replace("_l.png", "_w.png");
}

VLScrollerImageView::VLScrollerImageView(const QStringList &urls, const Actions &actions)
    : Pager({ 0, 0, 320, Height })
    , urls_(urls)
    , actions_(actions)
    , hintLabel_(make<ui::Label>(QRectF(295, 50, 14, 110), PullHint, 11, Palette::mid))
    , hintArrow_(make<ui::ImageView>(QRectF(294, 30, 16, 16), "product_pull_arrow"))
{
    // Bouncing is what lets the content be pulled past its end, so it depends on there being an
    // action to call.
    const bool pulls = bool(actions.enterToDetailPage);
    setBackground(Palette::white);
    scrollView().setBounces(pulls);
    scrollView().setAlwaysBounces(pulls ? Qt::Horizontal : Qt::Orientations());
    pageCtrl().setColors(Palette::grey(170, 128), Palette::red);
    resetPages(urls.size());
    loadAllPages();
}

VLScrollerImageView::~VLScrollerImageView() = default;

ui::Image VLScrollerImageView::currentImage() const
{
    const auto page = as<ui::ImageView>(currentPage());
    return page ? page->image() : ui::Image();
}

Ref<ui::View> VLScrollerImageView::makePage(int pageIndex)
{
    const auto page = make<PicturePage>();
    page->setInteractive(true);
    ui::addTap(*page, { this, [this] { actions_.didTap(); } });
    setImageWithUrl(*page, widePictureUrl(urls_[pageIndex]), { .placeholder = "BigLogo_above" });
    if (actions_.enterToDetailPage && pageIndex == urls_.size() - 1)
        addHint(*page);
    return page;
}

void VLScrollerImageView::addHint(View &page)
{
    page.add(hintLabel_).setLines(0);
    hintLabel_->setAlignment(Qt::AlignCenter);
    page.add(hintArrow_);
}

double VLScrollerImageView::pull() const
{
    // Negative until the end of the content comes into view. With content 960 wide and a visible
    // right edge at 975 it is 15, and the arrow has made half of its half turn.
    return scrollView().visibleContent().right() - scrollView().contentSize().width();
}

void VLScrollerImageView::didScroll(ui::ScrollView &)
{
    hintArrow_->setTransform({ .turn = std::clamp(pull() / FullPull, 0.0, 1.0) * std::numbers::pi });
    hintLabel_->setText(pull() > FullPull ? "释放查看图文详情" : PullHint);
}

void VLScrollerImageView::didEndDragging(ui::ScrollView &, bool)
{
    if (currentPageIndex() == pageCount() - 1 && pull() > FullPull)
        actions_.enterToDetailPage();
}
