/*
 * Holds what dialogs over the blurred window share, and a queue of actions that wait for a window
 * without dialogs. Opening lays the blurred picture first and the dialog on top; closing gives the
 * picture up and leaves the rest to the subclass's animateOut(). Once that takes the dialog out of
 * the window, didChangeWindow() serves the queue.
 */
#include "kit/dialogs/dialog.h"

#include "base/clock.h"
#include "kit/controls/color_button.h"
#include "kit/palette.h"
#include "ui/entry/focus.h"
#include "ui/touch/finger.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

static QList<Action<>> waitingForFreeWindow;

static void serveNext()
{
    if (waitingForFreeWindow.isEmpty())
        return;
    if (ui::Finger::isPaused()) // The screens are moving, and a dialog keeps the blurred picture that it begins with.
        return after(Clock::FrameSeconds, Action<>::unowned(serveNext));
    // An action that puts up a dialog ends the loop, and the rest wait until it has left. One that
    // shows none lets the next run at once. Each is taken out before it runs, so a nested call
    // can't run it twice.
    while (!waitingForFreeWindow.isEmpty() && overlaysOn<Dialog>(ui::window()).isEmpty())
        waitingForFreeWindow.takeFirst()();
}

void Dialog::whenWindowIsFree(const Action<> &then)
{
    waitingForFreeWindow.append(then);
    serveNext();
}

void Dialog::closeAll()
{
    // Must come first: a dialog that leaves serves the queue, and would bring up the next one.
    waitingForFreeWindow.clear();
    for (const auto &dialog : overlaysOn<Dialog>(ui::window()))
        dialog->close();
}

// In the same moment, so that nothing else comes first.
void Dialog::didChangeWindow()
{
    if (!isInWindow())
        serveNext();
}

Dialog::Dialog()
    : Overlay(ui::window().bounds())
{
    add(panel_).setWidth(width());
}

void Dialog::open(Action<> makeWay)
{
    // Before cover(), so that the dialog is not in the picture and lies above it.
    effect_ = VLEffectView::showEffect();
    ui::window().cover(Ref(this), std::move(makeWay));
    ui::Focus::clear(); // The keyboard would lie over the buttons, and keys would reach the field behind.
    animateIn();
}

void Dialog::close()
{
    // Null before open() and from the first close() on, so a second call changes nothing.
    if (!effect_)
        return;
    std::exchange(effect_, nullptr)->closeEffect();
    panel_->setInteractive(false);
    animateOut();
}

ui::Button &Dialog::addButton(const Choice &choice, QRectF frame, double fontSize)
{
    ui::Button &button = panel_->add(buttonWithColor(Palette::page, Palette::pale));
    button.setFrame(frame);
    button.setFont(fontSize);
    button.setTitle(choice.title);
    button.setTitleColor(Palette::dark);
    button.on(ui::Tapped, { this, [this, action = choice.action] { choose(action); } });
    if (!choice.action || choice.title == "取消")
        ui::Keys::setRole(button, ui::Keys::Role::Cancel);
    return button;
}

void Dialog::addSeparator(ui::View &view, QRectF frame)
{
    ui::View &line = view.add(make<ui::View>(frame));
    line.setBackground(Palette::line);
    line.setInteractive(false);
}

void Dialog::choose(const Action<> &action)
{
    // The dialog is still in the window here, so whatever the action passes to whenWindowIsFree()
    // waits until it has gone.
    action();
    close();
}
