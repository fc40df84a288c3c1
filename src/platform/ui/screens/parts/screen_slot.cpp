/*
 * Takes a container from one screen to the next in steps. show() notes what is wanted, and
 * update() loops until that is what is shown: beginChange() puts the new card in, startMove()
 * slides both cards, and endChange() takes the old one out. While screens are being called,
 * isCallingScreens_ turns nested calls away, and the loop that is running picks up what they asked
 * for. A pull by the finger uses the same cards and movement, with a picture in place of the lower
 * screen.
 */
#include "ui/screens/parts/screen_slot.h"

#include "ui/screens/parts/screen_view.h"
#include "ui/views/image_view.h"
#include "ui/views/parts/covers.h"

#include <QScopedValueRollback>

namespace ui {

static constexpr double Parallax = 0.3; // The lower card moves by this share of the upper one's way.
static constexpr double SlideBackSeconds = 0.2;
static constexpr Shadow CardShadow { .offset = { -1, 0 }, .opacity = 0.3, .radius = 4 };

ScreenSlot::ScreenSlot(Callbacks callbacks)
    : callbacks_(std::move(callbacks))
{
    setResizing(FlexibleSize);
}

void ScreenSlot::fill(ViewController &container)
{
    ScreenView &view = ScreenView::of(container);
    setFrame(view.bounds());
    view.insert(this, 0);
    // Brings in a screen that was asked for while the container was outside the window.
    view.setContentLoader({ this, &ScreenSlot::update });
}

void ScreenSlot::show(const Ref<ViewController> &screen, Change change)
{
    wanted_ = screen;
    wantedChange_ = change;
    update();
}

void ScreenSlot::finishChange()
{
    if (isCallingScreens_)
        return;
    // A screen's callback may let go of the slot, which must last until this method is through.
    const Ref<View> keep = this;
    {
        const QScopedValueRollback calling(isCallingScreens_, true);
        endChange();
    }
    // Must come after the block: with the flag still set, it would return at once and leave a
    // screen asked for in a callback waiting.
    update();
}

void ScreenSlot::update()
{
    if (isCallingScreens_)
        return;
    const Ref<View> keep = this;
    const QScopedValueRollback calling(isCallingScreens_, true);
    // If B is asked for while A slides in, the first pass ends A's change and the next begins B's.
    // Of several requests made in between, only the last counts.
    while (wanted_ != shown_.screen) {
        if (isChanging_) {
            endChange();
        } else if (isInWindow()) {
            beginChange();
        } else {
            // Before shown_ is emptied, because dropping the picture still touches the shown card.
            dropPicture();
            discard(std::exchange(shown_, {}));
            return;
        }
    }
}

void ScreenSlot::beginChange()
{
    const Ref<ViewController> screen = wanted_;
    const Ref<ScreenView> view = screen ? &ScreenView::of(*screen) : nullptr;
    if (screen != wanted_)
        return; // While loading, it has left again or pushed another.
    // With a screen on one side only, there is nothing to slide along with it.
    const Change change = shown_.screen && screen ? wantedChange_ : Change::AtOnce;

    isChanging_ = true;
    dropPicture();
    leaving_ = std::exchange(shown_, {});
    if (leaving_.screen)
        ScreenView::of(*leaving_.screen).beginLeaving();

    if (screen) {
        shown_ = { screen, makeCard() };
        // In a pop the new card goes underneath, and the old one slides off it.
        insert(shown_.view, change == Change::Pop ? 0 : subviews().size());
        // Called before the view enters the window, so that viewWillAppear() finds it in its
        // place.
        callbacks_.willShow(*screen, change == Change::AtOnce ? Animated::No : Animated::Yes);
        view->beginArrival();
        shown_.view->add(view);
    }

    // The callbacks above may have taken the slot out of the window, where no movement is needed.
    if (change == Change::AtOnce || !isInWindow())
        endChange();
    else
        startMove(change);
}

void ScreenSlot::startMove(Change change)
{
    const bool pushes = change == Change::Push;
    View &upper = pushes ? *shown_.view : *leaving_.view;
    View &lower = pushes ? *leaving_.view : *shown_.view;
    // A pop after a pull goes on from where the finger left the card. With a width of 320 and the
    // card at 200, it moves from 200 to 320 and the lower one from -36 to 0.
    const double from = pushes ? width() : upper.x();
    const double to = pushes ? 0 : width();
    const bool wasPulled = !pushes && from > 0;

    Covers::noteArrival(*shown_.view); // The touches' pause during a move ends too soon if the program stalls.
    setLifted(upper, true);
    move_.start({ this, &ScreenSlot::finishChange }, wasPulled ? Curve::EaseOut : Curve::EaseInOut);
    move_.slide(upper, { from, 0 }, { to, 0 });
    move_.slide(lower, { xBelow(from), 0 }, { xBelow(to), 0 });
}

void ScreenSlot::endChange()
{
    if (!std::exchange(isChanging_, false))
        return;
    move_.end();
    if (shown_.view)
        setLifted(*shown_.view, false);

    const Card left = std::exchange(leaving_, {}); // Lives until all have been told.
    // Leaving the window brings the old screen its viewDidDisappear(), ahead of the new one's
    // viewDidAppear().
    discard(left);
    if (const Ref<ViewController> screen = shown_.screen) {
        ScreenView::of(*screen).finishArrival();
        callbacks_.didShow(*screen);
    }
}

void ScreenSlot::beginPull(const View &below)
{
    if (isChanging_ || picture_ || !shown_.view)
        return;
    picture_ = makeCard();
    picture_->add(make<ImageView>(below.frame(), below.snapshot()));
    insert(picture_, 0);
    setLifted(*shown_.view, true);
    pull(0);
}

void ScreenSlot::pull(double distance)
{
    if (!picture_)
        return;
    shown_.view->setX(std::clamp(distance, 0.0, width()));
    picture_->setX(xBelow(shown_.view->x()));
}

void ScreenSlot::endPull()
{
    // A pop that has begun has already dropped the picture in beginChange().
    if (!picture_)
        return;
    move_.start({ this, &ScreenSlot::didSlideBack }, Curve::EaseOut, SlideBackSeconds);
    move_.slide(*shown_.view, shown_.view->frame().topLeft(), { 0, 0 });
    move_.slide(*picture_, picture_->frame().topLeft(), { xBelow(0), 0 });
}

void ScreenSlot::didSlideBack()
{
    // The movement changes no frames, so they are set to the resting place before dropPicture()
    // ends it. Otherwise the card would jump back to where the finger left it.
    pull(0);
    dropPicture();
}

void ScreenSlot::dropPicture()
{
    if (const auto picture = std::exchange(picture_, nullptr)) {
        move_.end();
        picture->removeFromSuperview();
        setLifted(*shown_.view, false);
    }
}

// At rest a card is invisible, so that screens in panels can be clear and stick out.
void ScreenSlot::setLifted(View &card, bool lifted)
{
    withoutAnimation([&] { card.setBackground(lifted ? Qt::white : Qt::transparent); });
    card.setShadow(lifted ? CardShadow : Shadow {});
    // Cards that are moved aside must not show beyond the slot's edges.
    setClips(lifted);
}

Ref<View> ScreenSlot::makeCard() const
{
    const auto card = make<View>(bounds());
    card->setResizing(FlexibleSize);
    return card;
}

// With a width of 320, the lower card is at -96 while the upper one is at 0, and reaches 0 when
// the upper one is at 320.
double ScreenSlot::xBelow(double xOnTop) const
{
    return (xOnTop - width()) * Parallax;
}

void ScreenSlot::discard(const Card &card)
{
    if (!card.view)
        return;
    card.view->removeFromSuperview();
    // Frees the screen's view from the old card, since the screen gets a new card each time it is
    // shown.
    card.view->removeSubviews();
}

}
