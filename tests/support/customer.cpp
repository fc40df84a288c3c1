/*
 * Simulates a person at the window: it finds views by what they show, touches them through Finger
 * and types through the focus. A search walks the tree from the stage, keeps the part of each view
 * that is in sight and picks the one in front. Gestures share the last finger position and move
 * the clock themselves.
 */
#include "support/customer.h"

#include "base/clock.h"
#include "support/held_clock.h"
#include "ui/controls/button.h"
#include "ui/entry/focus.h"
#include "ui/touch/finger.h"
#include "ui/touch/keys.h"
#include "ui/touch/parts/touch_dispatcher.h"
#include "ui/views/frame.h"
#include "ui/views/image_view.h"
#include "ui/views/parts/covers.h"
#include "ui/views/parts/stage.h"

#include <QInputMethodEvent>
#include <QKeyEvent>

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

namespace ui::Customer {

namespace {

constexpr double FaintestAlpha = 0.01;
constexpr double LongestTransition = 2;

QPointF fingerPoint;

// Under a held clock the test decides when time passes, so nothing is waited for. Otherwise frames
// are stepped until the finger is no longer paused, or two seconds of clock time are over.
void awaitTransition()
{
    if (Clock::isHeld())
        return;
    for (double waited = 0; Finger::isPaused() && waited < LongestTransition; waited += Clock::FrameSeconds)
        wait(Clock::FrameSeconds);
}

// Nobody answers what has only just come.
void awaitReadable(QPointF point)
{
    // The view at the point is looked up anew for each frame, since another may lie there by then.
    // Unlike a transition, this is waited for even while the clock is held.
    const auto hasJustCome = [](const View *view) { return view && Covers::hasJustCome(*view); };
    while (!Finger::isPaused() && hasJustCome(TouchDispatcher::viewAt(point)))
        wait(Clock::FrameSeconds);
}

// A parent is added before its subviews, which gives the order from back to front. Only a clipping
// view narrows what its subviews may show: in one 100 high, a subview from 80 to 120 keeps 20.
// Without clipping, they can be seen outside their parent.
void collectSeen(View &view, QRectF sight, QList<Seen> &seen)
{
    if (view.isHidden() || view.alpha() < FaintestAlpha)
        return;
    const QRectF place = view.convert(view.visibleContent()) & sight;
    if (!place.isEmpty())
        seen.append({ &view, place });
    for (const auto &subview : view.subviews())
        collectSeen(*subview, view.clips() ? place : sight, seen);
}

std::optional<Seen> findInFront(const std::function<bool(const View &)> &fits, const QString &beside)
{
    const auto all = viewsInSight();
    const auto findIn = [&](const View &part) {
        const auto found = std::find_if(
            all.rbegin(), all.rend(), [&](const Seen &one) { return one.view->isInside(part) && fits(*one.view); });
        return found == all.rend() ? std::nullopt : std::optional(*found);
    };
    if (beside.isNull())
        return findIn(stage());
    // Climbs from the view that reads the neighbouring text and stops at the first ancestor
    // holding a match, so the closest row or box wins over one further out.
    for (const View *part = viewReading(beside); part; part = part->superview()) {
        if (const auto found = findIn(*part))
            return found;
    }
    return {};
}

std::optional<Seen> findText(const QString &text, const QString &beside = {})
{
    const auto fits = [&](const View &view) { return !text.isEmpty() && view.readableTexts().contains(text); };
    return findInFront(fits, beside);
}

std::optional<Seen> findPicture(const QString &name, const QString &beside)
{
    const Image picture = name;
    // A misspelt name must fail loudly, or it would look like a picture that just isn't shown.
    if (!picture)
        throw std::runtime_error(QString("There is no picture \"%1\"").arg(name).toStdString());
    const auto fits = [&](const View &view) {
        if (const auto *const button = dynamic_cast<const Button *>(&view))
            return button->image() == picture || button->backgroundImage() == picture;
        const auto *const imageView = dynamic_cast<const ImageView *>(&view);
        return imageView && imageView->image() == picture;
    };
    return findInFront(fits, beside);
}

void tapFound(const std::optional<Seen> &found, const QString &what)
{
    if (!found)
        throw std::runtime_error(QString("No \"%1\" to tap among: %2").arg(what, texts().join(" | ")).toStdString());
    tap(found->place.center());
}

void strikeKey(QChar letter)
{
    // Qt numbers letter keys by their capitals, so both "a" and "A" give Key_A, while the event's
    // text keeps the case.
    const auto printed = Qt::Key(letter.toUpper().unicode());
    const Qt::Key key = letter == '\n' ? Qt::Key_Return : letter == '\b' ? Qt::Key_Backspace : printed;
    for (const auto type : { QEvent::KeyPress, QEvent::KeyRelease }) {
        QKeyEvent event(type, key, Qt::NoModifier, letter == '\n' ? QString("\r") : QString(letter));
        // The focus is asked for each event, because the press may have moved it.
        Focus::target()->keyEvent(event);
    }
}

void commitFromInputMethod(const QString &text)
{
    QInputMethodEvent event;
    event.setCommitString(text);
    Focus::target()->inputMethodEvent(event);
}

}

void tap(const View &view)
{
    // The wait comes before measuring, as a view may still be moving during a transition.
    awaitTransition();
    tap(middleOf(view));
}

void tapText(const QString &text, const QString &beside)
{
    awaitTransition();
    tapFound(findText(text, beside), text);
}

void tapPicture(const QString &name, const QString &beside)
{
    awaitTransition();
    tapFound(findPicture(name, beside), name);
}

void tap(QPointF point)
{
    press(point);
    release();
}

void tapAgain()
{
    // Goes straight to Finger, without the waits in press, so no time passes after the tap before.
    Finger::press(fingerPoint);
    release();
}

void tapUnread(const QString &text)
{
    const auto found = findText(text);
    if (!found)
        throw std::runtime_error(QString("No \"%1\" to tap").arg(text).toStdString());
    fingerPoint = found->place.center();
    tapAgain();
}

void drag(QPointF from, QPointF to, double seconds)
{
    // This has to come before the clock is held, since under a held clock it returns at once.
    awaitTransition();
    const HeldClock pace; // Only the steps count as time.
    // At least one step is made, however short the drag. With frames of 1/60 second, 0.2 seconds
    // would give 12 steps.
    const int steps = std::max(1, int(std::lround(seconds / Clock::FrameSeconds)));
    press(from);
    for (int step = 1; step <= steps; ++step) {
        // Time passes before each move, so the release follows the last move immediately and the
        // finger is still in motion.
        wait(seconds / steps);
        move(from + (to - from) * step / steps);
    }
    release();
}

void press(QPointF point)
{
    awaitTransition();
    awaitReadable(point);
    fingerPoint = point;
    Finger::press(point);
}

void move(QPointF point)
{
    fingerPoint = point;
    Finger::move(point);
}

void wait(double seconds)
{
    // Stops the running clock, so that exactly the given seconds pass. Inside a drag it is held
    // already and stays so afterwards.
    const HeldClock pace;
    Clock::advance(seconds);
}

void release()
{
    Finger::release(fingerPoint);
}

void turnWheel(QPointF point, QPointF distance)
{
    awaitTransition();
    Finger::scroll(point, distance, Finger::Wheel::Notched);
}

// What has no key comes from the input method, a word at a time.
void type(const QString &text)
{
    const auto hasKey = [](QChar letter) { return letter.unicode() < 0x80; };
    // For "ab你好c" this strikes a and b, commits 你好 in one piece, then strikes c.
    for (auto next = text.begin(); next != text.end();) {
        if (hasKey(*next)) {
            strikeKey(*next++);
        } else {
            const auto end = std::find_if(next, text.end(), hasKey);
            commitFromInputMethod(QString(next, end - next));
            next = end;
        }
    }
}

void pressKey(Qt::Key key, Qt::KeyboardModifiers modifiers)
{
    awaitTransition();
    awaitReadable(stage().bounds().center());
    const QString text = key == Qt::Key_Tab ? "\t" : key == Qt::Key_Return ? "\r" : QString();
    QKeyEvent down(QEvent::KeyPress, key, modifiers, text), up(QEvent::KeyRelease, key, modifiers, text);
    Keys::press(down);
    Focus::target()->keyEvent(up);
}

QStringList texts()
{
    auto all = viewsInSight();
    // Heights are rounded so that texts of one row, say at 99.8 and 100.2, are ordered from left
    // to right.
    std::stable_sort(all.begin(), all.end(), [](const Seen &one, const Seen &other) {
        return std::pair(std::round(one.place.center().y()), one.place.x())
            < std::pair(std::round(other.place.center().y()), other.place.x());
    });
    QStringList result;
    for (const Seen &seen : all)
        result += seen.view->readableTexts();
    result.removeAll(QString());
    return result;
}

bool reads(const QString &text)
{
    return findText(text).has_value();
}

View *viewReading(const QString &text, const QString &beside)
{
    const auto found = findText(text, beside);
    return found ? found->view : nullptr;
}

View *viewShowing(const QString &picture, const QString &beside)
{
    const auto found = findPicture(picture, beside);
    return found ? found->view : nullptr;
}

QList<Seen> viewsInSight()
{
    // Pending layout has to be finished first, or the places would be out of date.
    Frame::settle();
    QList<Seen> all;
    collectSeen(stage(), stage().bounds(), all);
    return all;
}

QPointF middleOf(const View &view)
{
    // This is the middle of the whole visible content, even where an ancestor clips it. A tap by
    // text or picture aims at the part in sight instead.
    Frame::settle();
    return view.convert(view.visibleContent().center());
}

}
