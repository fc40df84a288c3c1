/*
 * Shows an issue as a strip of pages with hot-spots, lying over a product view that stays hidden
 * until a spot is tapped. loadMagazineResourcesAt() reads the page table in the background,
 * addPages() builds the views from it, and from then on scrolling decides which pages hold a
 * picture. The bar and the hot-spots share one alpha, driven by taps and disappearTimer_.
 * showProduct() slides the strip aside, and productViewShouldCenter() brings it back.
 */
#include "features/magazines/reader/magazine_reader_view.h"

#include "core/logs/user_operate_log.h"
#include "features/magazines/files/issue_files.h"
#include "features/magazines/magazine_bar.h"
#include "features/magazines/product/hori_product_view.h"
#include "features/magazines/reader/mini_product_view.h"
#include "kit/palette.h"
#include "ui/controls/button.h"
#include "ui/touch/gesture.h"
#include "ui/touch/keys.h"

MagazineReaderView::MagazineReaderView(QSizeF size, const QString &title, const Host &host)
    : View({ QPointF(), size })
    , productView_(make<HoriProductView>(host.goToCart))
    , upView_(make<MiniProductView>(Action<>(this, &MagazineReaderView::productViewShouldCenter)))
    , topBar_(make<MagazineBar>(size.width(), title, "Velora画报", host.dismissMagazine))
{
    setBackground(Palette::black);
    // Keeps the fixed layout in the middle of a larger screen. Clipping hides the part of the
    // strip that slides out of it.
    auto &sheet = add(make<ui::View>(QRectF(QPointF(), MagazineSize)));
    sheet.setPosition(bounds().center());
    sheet.setClips(true);
    sheet.add(productView_).setHidden(true);
    sheet.add(upView_);
    add(topBar_).setAlpha(0);

    upView_->pages().setDelegate(this);
    ui::addTap(upView_->pages(), { this, &MagazineReaderView::tapPressed });
    ui::Keys::setRole(*upView_, ui::Keys::Role::Cancel); // While it is aside.
    ui::Keys::onCancel(*this, host.dismissMagazine);
}

// Defined here, where the types that the header only declares are complete.
MagazineReaderView::~MagazineReaderView() = default;

void MagazineReaderView::loadMagazineResourcesAt(const QString &date)
{
    date_ = date;
    inBackground([date] { return IssueFiles::pageTable(date); }, { this, &MagazineReaderView::addPages });
}

void MagazineReaderView::addPages(const Value &pageTable)
{
    ui::ScrollView &strip = upView_->pages();
    for (const Value &entry : pageTable.elements()) {
        const QPointF origin(pages_.size() * MagazineSize.width(), 0);
        pages_.append({ make<ui::ImageView>(QRectF(origin, MagazineSize)) });
        strip.add(pages_.last().view).setFit(ui::ImageView::Whole);
        for (const Value &item : entry["items"].elements())
            addHotSpot(item, origin.x());
    }
    strip.setContentSize({ pages_.size() * MagazineSize.width(), MagazineSize.height() });
    // Nothing has been scrolled yet, so the first pages are asked for here.
    loadPagesInReach();
}

void MagazineReaderView::addHotSpot(const Value &item, double pageX)
{
    const qint64 productId = item["pid"].integer();
    if (productId == 0)
        return;
    auto &spot = upView_->pages().add(make<ui::Button>(QRectF(0, 0, 43, 43)));
    // px and py give the upper left corner: px 100 on the second page puts the centre at 480 + 100
    // + 21 = 601.
    spot.setPosition({ pageX + item["px"].real() + 21, item["py"].real() + 21 });
    spot.setImage("Mtap");
    // Pages may arrive while the bar is showing, and the spots must match it.
    spot.setAlpha(topBar_->alpha());
    spot.on(ui::Tapped, { this, [this, productId] { showProduct(QString::number(productId)); } });
    hotSpots_.append(&spot);
}

// A decoded page takes some megabytes.
void MagazineReaderView::loadPagesInReach()
{
    // Up to five pages keep a picture: around index 5 these are 3 to 7.
    constexpr int Reach = 2;
    const int current = qRound(upView_->pages().contentOffset().x() / MagazineSize.width());
    for (int index = 0; index < pages_.size(); ++index) {
        const bool isInReach = std::abs(index - current) <= Reach;
        // Scrolling leads here again and again, so a page is touched only when it enters or leaves
        // the reach.
        if (std::exchange(pages_[index].isInReach, isInReach) == isInReach)
            continue;
        // The page may have left the reach while its picture was being read, and the late picture
        // is then dropped.
        const auto show = [this, index](const ui::Image &image) {
            pages_[index].view->setImage(pages_[index].isInReach ? image : ui::Image());
        };
        if (isInReach)
            inBackground([date = date_, index] { return IssueFiles::pageImage(date, index + 1); }, { this, show });
        else
            show({});
    }
}

void MagazineReaderView::tapPressed()
{
    // An active timer means the controls are showing, so this tap sends them away early.
    if (disappearTimer_.isActive())
        return hideControls(1);
    setControlsAlpha(1);
    disappearTimer_.once(1.5, { this, [this] { hideControls(1); } });
}

void MagazineReaderView::setControlsAlpha(double alpha)
{
    topBar_->setAlpha(alpha);
    for (const auto &spot : hotSpots_)
        spot->setAlpha(alpha);
}

void MagazineReaderView::hideControls(double seconds)
{
    disappearTimer_.stop();
    ui::animate(seconds, [this] { setControlsAlpha(0); });
}

void MagazineReaderView::showProduct(const QString &productId)
{
    UserOperateLog::addUserOperate(LogPage::MagazineReader, LogEvent::MagazineProduct);
    productView_->update(productId);
    productView_->setHidden(false);
    upView_->setAside(true);
    hideControls(0.4); // The bar would lie over the name and the price.
}

void MagazineReaderView::productViewShouldCenter()
{
    // The product view is not hidden again; the strip simply covers it.
    upView_->setAside(false);
    hideControls(0.5);
}
