/*
 * Fills a shelf with issues and opens one as a book that flies out of its place. showMagazine()
 * puts up the book and prepares the reader, openFinished() shows the reader once the book has
 * arrived, dismissMagazine() takes it away and sends the book back, and closeFinished() removes
 * the book. book_, reader_ and bookOnShelf_ carry the open issue between these steps, so they have
 * to run in this order. Touches are off during both flights.
 */
#include "features/magazines/shelf/magazine_controller.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "device/profile.h"
#include "features/magazines/magazine_bar.h"
#include "features/magazines/reader/magazine_reader_view.h"
#include "features/magazines/shelf/magazine_on_shelf.h"
#include "features/magazines/shelf/magazine_small.h"
#include "kit/view_parts.h"
#include "shell/tab_bar_controller.h"
#include "ui/views/window.h"

#include <QPainter>

namespace {

constexpr int IssuesInRow = 3;
constexpr double RowHeight = 225;

QPointF slotCentre(int index)
{
    // Index 4 is the second in the second row: x 240, y 398.
    return { 80.0 + 160 * (index % IssuesInRow), 173 + RowHeight * (index / IssuesInRow) };
}

class ShelfBgView : public ui::View {
    void paint(QPainter &painter, QSizeF size) override
    {
        const ui::Image tile = "shelfBg";
        for (double y = 0; y < size.height(); y += tile.size().height()) {
            for (double x = 0; x < size.width(); x += tile.size().width())
                tile.draw(painter, { QPointF(x, y), tile.size() });
        }
    }
};

}

MagazineController::MagazineController(Action<> magazineWillDisappear)
    : magazineWillDisappear_(std::move(magazineWillDisappear))
{
}

MagazineController::~MagazineController() = default;

void MagazineController::viewDidLoad()
{
    view().setSize(device::profile().screen.transposed());
    // The order is the stacking: background, shelf, dimming mask, and the bar on top, where it is
    // not dimmed.
    fillWith(view(), make<ShelfBgView>());
    fillWith(view(), magazineScrollView_);
    fillWith(view(), dimmingMask_);
    dimmingMask_->setBackground(Palette::ink);
    dimmingMask_->setAlpha(0);
    view().add(make<MagazineBar>(view().width(), "Velora画报", "返回", Action<>(this, [this] { leaveShelf(); })));
    // Under the bar, which is the way out.
    loader_.setUp(*magazineScrollView_, { .failure = FailureCover::line(), .login = LoaderOptions::Login::Never });
    loader_.load();
}

void MagazineController::viewWillAppear()
{
    ui::StatusBar::setHidden(true);
}

void MagazineController::viewWillDisappear()
{
    ui::StatusBar::setHidden(false);
}

double MagazineController::margin()
{
    // On a screen 568 wide this is 44.
    return (view().width() - MagazineSize.width()) / 2;
}

void MagazineController::requestForIssueList()
{
    listService_.getMagazineList(loader_.expect(this, &MagazineController::magazineListDidLoad));
}

void MagazineController::magazineListDidLoad(const VLMagazineList &list)
{
    const QPointF shift(margin(), 0);
    const int count = list.issueList.size();
    for (int index = 0; index < count; ++index) {
        // The list is walked backwards, so its last issue gets the first slot.
        auto &item = magazineScrollView_->add(make<MagazineSmall>(*list.issueList[count - 1 - index]));
        item.setPosition(slotCentre(index) + shift);
        item.on(ui::Tapped, { this, [this, &item] { showMagazine(item); } });
    }
    // Takes the slot after the last issue, which is the first one if the list is empty.
    magazineScrollView_->add(make<ui::ImageView>(QRectF(), "BlankIssue")).setPosition(slotCentre(count) + shift);
    addBoards(count);
    // With 4 issues the blank one is in the second row, and the height is 80 + 225 * 2 = 530.
    magazineScrollView_->setContentSize({ view().width(), 80 + RowHeight * ((count + 1) / IssuesInRow + 1) });
}

void MagazineController::addBoards(int issueCount)
{
    // Only rows with an issue get a board: 3 issues make one, 4 make two. The blank slot does not
    // count.
    for (int row = 0; row * IssuesInRow < issueCount; ++row) {
        auto &board = magazineScrollView_->add(make<ui::ImageView>(QRectF(), "MShelfMask"));
        board.setWidth(view().width());
        board.setPosition({ view().width() / 2, 250 + RowHeight * row });
    }
}

void MagazineController::leaveShelf(Action<> done)
{
    // The owner hears of it before the dismissal starts.
    magazineWillDisappear_();
    dismiss(ui::Animated::Yes, std::move(done));
}

void MagazineController::showMagazine(MagazineSmall &item)
{
    if (item.status() != MagazineSmall::Status::Ready)
        return;
    UserOperateLog::addUserOperate(LogPage::Magazines, LogEvent::OpenMagazine);
    // No second tap may start another book while this one flies.
    view().setInteractive(false);

    // The book hangs half its height above its frame.
    const QRectF frame = item.frame().translated(0, 87 - magazineScrollView_->contentOffset().y());
    // The frame was moved from the scrolled content into this view: at an offset of 225, an item
    // at 300 gets 300 + 87 - 225 = 162.
    book_ = &view().add(make<MagazineOnShelf>(frame, item.cover()));
    book_->loadCoverAndInsideContentWithIssueName(item.issue().publish_date);
    book_->startFlipRightToLeft();
    // Kept before the animation moves the book, as dismissMagazine() sends it back there.
    bookOnShelf_ = book_->position();

    // It reads its pages while the book opens.
    const auto selectCart = [] { VLUIUtils::tabBarSelectIndex(Tab::Cart, VLUIUtils::Stack::PopToRoot); };
    // The switch to the cart is handed to the dismissal as its last step, and holds nothing of
    // this controller, which may be gone by then.
    const MagazineReaderView::Host host { .dismissMagazine = { this, &MagazineController::dismissMagazine },
        .goToCart = { this, [this, selectCart] { leaveShelf(Action<>::unowned(selectCart)); } } };
    reader_ = make<MagazineReaderView>(view().size(), item.issue().maz_name, host);
    reader_->loadMagazineResourcesAt(item.issue().publish_date);

    ui::animate(MagazineOnShelf::Seconds, [this] { dimmingMask_->setAlpha(0.7); }, { .curve = ui::Curve::EaseOut });
    ui::animate(MagazineOnShelf::Seconds,
        [this] {
            book_->setPosition({ 305 + margin(), 247 });
        },
        { .done = { this, &MagazineController::openFinished } });
    notify(magazineWillOpenNotice);
}

void MagazineController::openFinished()
{
    view().add(reader_);
    view().setInteractive(true);
}

void MagazineController::dismissMagazine()
{
    notify(magazineWillCloseNotice);
    // Emptied as it is removed, since every opening makes a new reader.
    std::exchange(reader_, nullptr)->removeFromSuperview();
    view().setInteractive(false);
    book_->startFlipLeftToRight();
    const auto putBack = [this] {
        book_->setPosition(bookOnShelf_);
        dimmingMask_->setAlpha(0);
    };
    ui::animate(MagazineOnShelf::Seconds, putBack, { .done = { this, &MagazineController::closeFinished } });
}

void MagazineController::closeFinished()
{
    std::exchange(book_, nullptr)->removeFromSuperview();
    view().setInteractive(true);
}
