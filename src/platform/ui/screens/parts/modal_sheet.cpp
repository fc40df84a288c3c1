#include "ui/screens/parts/modal_sheet.h"

#include "ui/screens/parts/screen_view.h"
#include "ui/views/parts/stage.h"
#include "ui/views/window.h"

namespace ui {

ModalSheet::ModalSheet(ViewController &presenter, const Ref<ViewController> &screen, Entrance entrance)
    : presenter_(&presenter)
    , screen_(screen)
    , entrance_(entrance)
    , orientation_(entrance == Entrance::Landscape ? Qt::LandscapeOrientation : Qt::PortraitOrientation)
    , presentersOrientation_(stage().orientation())
{
    setSize(Stage::sizeWhen(orientation_));
    reportTimer_.setRunsWhileDragging(true);
}

void ModalSheet::open(Action<> done)
{
    didOpen_ = std::move(done);
    presenter_->coveredBy_ = this;
    screen_->shownIn_ = this;
    window().cover(Ref(this), { this, &ModalSheet::makeWay });
    step(&ModalSheet::beginOpening);
}

void ModalSheet::makeWay()
{
    if (!closing_)
        screen_->makeWay();
}

void ModalSheet::close(Animated animated, Action<> done)
{
    didClose_ += std::move(done);
    if (closing_)
        return;
    closing_ = animated;
    proceed();
}

bool ModalSheet::removeAllOver(ViewController &presenter)
{
    const Ref<ModalSheet> sheet = presenter.coveredBy_.get();
    if (!sheet)
        return false;
    removeAllOver(*sheet->screen_);
    sheet->phase_ = Phase::Closed;
    sheet->move_.end();
    sheet->removeSubviews();
    stage().turn(sheet->presentersOrientation_);
    sheet->release();
    return true;
}

// The steps call the screens, which may dismiss at any point: that waits until the step is through.
void ModalSheet::step(void (ModalSheet::*work)())
{
    const Ref<View> keep = this;
    isCallingScreens_ = true;
    (this->*work)();
    isCallingScreens_ = false;
    proceed();
}

void ModalSheet::proceed()
{
    if (isCallingScreens_)
        return;
    if (phase_ == Phase::Opening && (closing_ || !move_.isRunning()))
        step(&ModalSheet::endOpening);
    else if (phase_ == Phase::Open && closing_)
        step(&ModalSheet::beginClosing);
    else if (phase_ == Phase::Closing && !move_.isRunning())
        step(&ModalSheet::endClosing);
}

void ModalSheet::beginOpening()
{
    ScreenView &view = ScreenView::of(*screen_);
    if (presenter_->view_)
        presenter_->view_->beginLeaving();
    view.setFrame(bounds());
    view.beginArrival();
    add(*screen_);
    if (entrance_ != Entrance::AtOnce && !turnsStage())
        startMove(0, 1);
}

void ModalSheet::endOpening()
{
    phase_ = Phase::Open;
    move_.end();
    if (const Ref<View> covered = presenter_->viewIfLoaded(); covered && covered->superview()) {
        presentersPlace_ = covered->superview();
        presentersIndex_ = covered->superview()->subviews().indexOf(covered);
        covered->removeFromSuperview();
    }
    stage().turn(orientation_); // Only now: the covered screen keeps its size.
    ScreenView::of(*screen_).finishArrival();
    after(0, didOpen_);
}

void ModalSheet::beginClosing()
{
    phase_ = Phase::Closing;
    const bool wasCovered = removeAllOver(*screen_);
    ScreenView::of(*screen_).beginLeaving();
    stage().turn(presentersOrientation_);
    if (const Ref<View> place = presentersPlace_.get()) {
        presenter_->view_->beginArrival();
        place->insert(presenter_->view_, std::min<int>(presentersIndex_, place->subviews().size()));
    }
    if (closing_ == Animated::Yes && !wasCovered && !turnsStage())
        startMove(1, 0);
}

void ModalSheet::endClosing()
{
    phase_ = Phase::Closed;
    removeSubviews();
    if (presenter_->view_)
        presenter_->view_->finishArrival();
    release();
}

// From 0, out of sight, to 1.
void ModalSheet::startMove(double from, double to)
{
    move_.start({ this, [this] {
                     move_.end();
                     proceed();
                 } });
    if (entrance_ == Entrance::Fade)
        move_.fade(*this, from, to);
    else
        move_.slide(*this, { 0, (1 - from) * height() }, { 0, (1 - to) * height() });
}

// The empty sheet stays in the window for a moment, so that `done` can still reach the screen that goes.
void ModalSheet::release()
{
    presenter_->coveredBy_ = nullptr;
    screen_->shownIn_ = nullptr;
    setHidden(true);
    reportTimer_.once(0, { this, &ModalSheet::report });
}

void ModalSheet::report()
{
    removeFromSuperview();
    for (const auto &done : std::exchange(didClose_, {}))
        done();
}

}
