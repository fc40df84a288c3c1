/*
 * Moves one shared keyboard in and out at the bottom of the stage, for the view that has the
 * focus. request() dresses the keys and the accessory for it, update() compares the height now
 * wanted with the one last announced, and moveTo() tells the listeners and animates the move.
 * Losing the focus takes the same path with a wanted height of 0, after which didMove() takes the
 * view off the stage.
 */
#include "ui/entry/parts/keyboard.h"

#include "base/clock.h"
#include "base/notices.h"
#include "ui/entry/focus.h"
#include "ui/entry/parts/key_panel.h"
#include "ui/views/animation.h"
#include "ui/views/parts/stage.h"

namespace ui::Keyboard {

namespace {

constexpr double MoveSeconds = 0.25;

// The keys with the accessory on top. It rises at once, but leaves or changes its height only a loop turn later, so
// that it stays still while the focus goes from one field to the next.
class KeyboardView : public View {
public:
    KeyboardView();

    void request(const Style &style, const Ref<View> &accessory);
    View *ownerOfAccessoryAround(const View &view) const;

    View *hitTest(QPointF point) override;

private:
    void updateSoon();
    void update();
    void showAccessory(const Ref<View> &accessory);
    void moveTo(double newHeight);
    void didMove();

    const Ref<KeyPanel> keys_ = make<KeyPanel>();
    Ref<View> accessory_;
    Weak<View> client_;
    // Differs from client_ while the focus is in the accessory itself.
    Weak<View> accessoryOwner_;
    // 0 also while it is still on its way out. With an accessory of 44 it is 216 + 44 = 260.
    double announcedHeight_ = 0;
    Timer update_;
};

KeyboardView::KeyboardView()
    : View({ 0, stage().height(), stage().width(), Height })
{
    add(keys_);
    update_.setRunsWhileDragging(true);
    // A client that is gone compares equal to nobody having the focus, hence the second test.
    observe(Focus::didChange, { this, [this] {
                                   if (Focus::view() != client_.get() || !client_)
                                       updateSoon();
                               } });
}

void KeyboardView::request(const Style &style, const Ref<View> &accessory)
{
    // Asked before client_ changes. The same field asking again keeps its page, unless it wants
    // other keys.
    const bool isNewClient = client_.get() != Focus::view() || announcedHeight_ == 0;
    client_ = Focus::view();
    withoutAnimation([&] {
        keys_->setStyle(style);
        if (isNewClient)
            keys_->showFirstPage();
        // A field inside the accessory must not replace the accessory it lives in.
        if (!accessory_ || !Focus::view()->isInside(*accessory_))
            showAccessory(accessory);
    });
    if (announcedHeight_ == 0)
        update();
    else
        updateSoon();
}

View *KeyboardView::ownerOfAccessoryAround(const View &view) const
{
    return accessory_ && view.isInside(*accessory_) ? accessoryOwner_.get() : nullptr;
}

// The accessory lies above this view's top edge, so that the keys stand still when it changes.
View *KeyboardView::hitTest(QPointF point)
{
    if (accessory_ && isInteractive() && point.y() < 0)
        return accessory_->hitTest(convert(point, accessory_.get()));
    return View::hitTest(point);
}

void KeyboardView::updateSoon()
{
    if (!update_.isActive())
        update_.once(0, { this, &KeyboardView::update });
}

void KeyboardView::update()
{
    const bool isWanted = client_ && client_.get() == Focus::view();
    const double newHeight = isWanted ? Height + (accessory_ ? accessory_->height() : 0) : 0;
    if (newHeight != announcedHeight_)
        moveTo(newHeight);
}

void KeyboardView::showAccessory(const Ref<View> &accessory)
{
    accessoryOwner_ = client_;
    if (accessory_ && accessory_ != accessory && accessory_->superview() == this)
        accessory_->removeFromSuperview();
    accessory_ = accessory;
    if (!accessory)
        return;
    accessory->setFrame({ 0, -accessory->height(), width(), accessory->height() });
    if (accessory->superview() != this)
        add(accessory);
}

void KeyboardView::moveTo(double newHeight)
{
    announcedHeight_ = newHeight;
    // The accessory sticks out above, so on a stage 480 high one of 44 sends this view down to
    // 524.
    const double yOutside = stage().height() + (accessory_ ? accessory_->height() : 0);
    if (!superview()) {
        withoutAnimation([&] { setY(yOutside); });
        stage().put(this, Stage::Level::Keyboard);
    }
    notify(keyboardWillMove, Value::dictionary({ { "height", newHeight }, { "seconds", MoveSeconds } }));

    setInteractive(newHeight > 0);
    animate(MoveSeconds, [&] { setY(newHeight > 0 ? stage().height() - Height : yOutside); },
        { .done = { this, &KeyboardView::didMove } });
}

void KeyboardView::didMove()
{
    // A newer move may have overtaken this one: then the keyboard is wanted again or still moving,
    // and must stay.
    if (announcedHeight_ > 0 || isAnimating(*this))
        return;
    showAccessory({});
    removeFromSuperview();
}

}

void request(const Style &style, const Ref<View> &accessory)
{
    if (Focus::view())
        singleInstance<KeyboardView>().request(style, accessory);
}

View *ownerOfAccessoryAround(const View &view)
{
    return singleInstance<KeyboardView>().ownerOfAccessoryAround(view);
}

}
