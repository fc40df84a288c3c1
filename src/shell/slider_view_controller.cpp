/*
 * Slides a front view sideways over two rear ones, by finger or by call. A pan moves the front
 * directly, and on its end stateAfterPan picks a state that setCurrentState then animates to. The
 * front's x tells which rear view shows: from 0 up the left one, below 0 the right one. The front
 * screen takes touches only while at rest in the closed state; otherwise a tap on its container
 * closes the drawer.
 */
#include "shell/slider_view_controller.h"

#include "device/profile.h"
#include "ui/views/image_view.h"

static constexpr double RearWidth = 270;
static constexpr double ShadowWidth = 9;
static constexpr double SlideSeconds = 0.25;
static constexpr double PanGain = 1.7;
static constexpr double FlickSpeed = 1000;

VLSliderViewController::VLSliderViewController()
{
    const QSizeF screen = device::profile().screen;
    left_.view->setFrame({ 0, 0, RearWidth, screen.height() });
    right_.view->setFrame({ screen.width() - RearWidth, 0, RearWidth, screen.height() });
    front_.view->setSize(screen);
    // The shadows lie just outside the front's own edges, so they travel with it and fall on the
    // rear views.
    front_.view->add(make<ui::ImageView>(QRectF(-ShadowWidth, 0, ShadowWidth, screen.height()), "nav_shadow_bg"));
    front_.view->add(
        make<ui::ImageView>(QRectF(screen.width(), 0, ShadowWidth, screen.height()), "slider_right_shadow"));
}

void VLSliderViewController::viewDidLoad()
{
    // The front comes last, so that it lies above both rear views.
    for (const Slot *slot : { &left_, &right_, &front_ })
        view().add(slot->view);
    ui::addPan(view(), { this, &VLSliderViewController::didPan }).setDelegate(this);
    ui::addTap(*front_.view, { this, [this] { setCurrentState(State::Closed, ui::Animated::Yes); } }).setDelegate(this);
}

void VLSliderViewController::fill(Slot &slot, const Ref<ui::ViewController> &screen)
{
    // The new screen is stored before the old one's view goes. A null screen just empties the
    // slot.
    if (const auto old = std::exchange(slot.screen, screen))
        old->view().removeFromSuperview();
    if (!screen)
        return;
    screen->view().setFrame(slot.view->bounds());
    screen->view().setResizing(ui::FlexibleSize);
    slot.view->add(*screen);
}

void VLSliderViewController::setLeftRearWidth(double width)
{
    left_.view->setWidth(width);
    // The front's open position depends on this width, so it is placed again.
    setCurrentState(state_);
}

void VLSliderViewController::showRearFor(double frontX)
{
    left_.view->setHidden(frontX < 0);
    right_.view->setHidden(frontX >= 0);
}

void VLSliderViewController::setFrontInteractive(bool interactive)
{
    if (front_.screen)
        front_.screen->view().setInteractive(interactive);
}

void VLSliderViewController::setCurrentState(State state, ui::Animated animated)
{
    state_ = state;
    // Stays off until slideTo has ended in the closed state.
    setFrontInteractive(false);
    const double seconds = animated == ui::Animated::Yes ? SlideSeconds : 0;
    const double from = front_.view->x();
    const double to = state == State::Closed ? 0
        : state == State::LeftRear           ? left_.view->width()
                                             : -right_.view->width();
    showRearFor(from);
    // Both on one side, or one of them 0: a single slide is enough.
    if (from * to >= 0)
        return slideTo(to, seconds);

    // From one side to the other the rear screens change places while the front covers both.
    const double secondLeg = seconds * std::abs(from) / (std::abs(from) + std::abs(to));
    // If something interrupts the first leg, the second doesn't start.
    const auto goOn = [=, this](bool finished) {
        if (finished)
            slideTo(to, secondLeg);
    };
    ui::animate(seconds - secondLeg, [this] { front_.view->setX(0); }, { .done = { this, goOn } });
}

void VLSliderViewController::slideTo(double frontX, double seconds)
{
    // On the way to 0 the rear view that shows must stay. Closing from -270, showRearFor(0) would
    // swap in the left one while the right is still uncovered.
    if (frontX != 0)
        showRearFor(frontX);
    // Reads state_ at the end of the slide, so the latest call decides whether the front wakes up.
    ui::animate(seconds, [&] { front_.view->setX(frontX); },
        { .done = { this, [this] { setFrontInteractive(state_ == State::Closed); } } });
}

// A pan must be more sideways than upright, which leaves vertical scrolling alone. An open drawer
// can be dragged even when sliderEnbled_ is false. The tap counts only while open.
bool VLSliderViewController::gestureShouldBegin(ui::Gesture &gesture)
{
    const bool isOpen = state_ != State::Closed;
    if (const auto *pan = dynamic_cast<ui::PanGesture *>(&gesture))
        return std::abs(pan->translation().x()) > std::abs(pan->translation().y()) && (sliderEnbled_ || isOpen);
    return isOpen;
}

void VLSliderViewController::didPan(ui::PanGesture &pan)
{
    if (pan.state() == ui::Gesture::Began) {
        setFrontInteractive(false);
    } else if (pan.state() == ui::Gesture::Changed) {
        // A side without a screen has the limit 0, so the front can't be pulled off it.
        const double least = right_.screen ? -right_.view->width() : 0;
        const double most = left_.screen ? left_.view->width() : 0;
        front_.view->setX(std::clamp(front_.view->x() + pan.translation().x() * PanGain, least, most));
        showRearFor(front_.view->x());
    } else {
        setCurrentState(stateAfterPan(pan.velocity().x()), ui::Animated::Yes);
    }
    // Each event then brings only the movement since the last one: 10 points of finger move the
    // front by 17.
    pan.setTranslation({});
}

VLSliderViewController::State VLSliderViewController::stateAfterPan(double velocity) const
{
    // A fast flick decides by direction: away from the middle opens, back towards it closes, and
    // at x 0 it closes. Otherwise half the width decides: with 270, the front must be beyond 135.
    const double x = front_.view->x();
    if (std::abs(velocity) > FlickSpeed)
        return x * velocity <= 0 ? State::Closed : x > 0 ? State::LeftRear : State::RightRear;
    if (x > left_.view->width() / 2)
        return State::LeftRear;
    return x < -right_.view->width() / 2 ? State::RightRear : State::Closed;
}
