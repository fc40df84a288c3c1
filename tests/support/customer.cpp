#include "support/customer.h"

#include "base/clock.h"
#include "support/held_clock.h"
#include "ui/entry/focus.h"
#include "ui/touch/finger.h"
#include "ui/touch/keys.h"
#include "ui/views/frame.h"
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

struct Reading {
    QString text;
    View *view;
    QRectF place; // What is in sight of the view, in the window.
};

void awaitTransition()
{
    if (Clock::isHeld())
        return;
    for (double waited = 0; Finger::isPaused() && waited < LongestTransition; waited += Clock::FrameSeconds)
        wait(Clock::FrameSeconds);
}

void collectReadings(View &view, QRectF sight, QList<Reading> &readings)
{
    if (view.isHidden() || view.alpha() < FaintestAlpha)
        return;
    const QRectF place = view.convert(view.visibleContent()) & sight;
    if (!place.isEmpty()) {
        for (const QString &text : view.readableTexts()) {
            if (!text.isEmpty())
                readings.append({ text, &view, place });
        }
    }
    for (const auto &subview : view.subviews())
        collectReadings(*subview, view.clips() ? place : sight, readings);
}

// From back to front.
QList<Reading> readings()
{
    Frame::settle();
    QList<Reading> all;
    collectReadings(stage(), stage().bounds(), all);
    return all;
}

std::optional<Reading> frontReading(const QString &text)
{
    const auto all = readings();
    const auto found = std::find_if(all.rbegin(), all.rend(), [&](const Reading &one) { return one.text == text; });
    return found == all.rend() ? std::nullopt : std::optional(*found);
}

void strikeKey(QChar letter)
{
    const auto printed = Qt::Key(letter.toUpper().unicode());
    const Qt::Key key = letter == '\n' ? Qt::Key_Return : letter == '\b' ? Qt::Key_Backspace : printed;
    for (const auto type : { QEvent::KeyPress, QEvent::KeyRelease }) {
        QKeyEvent event(type, key, Qt::NoModifier, letter == '\n' ? QString("\r") : QString(letter));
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
    awaitTransition();
    tap(middleOf(view));
}

void tapText(const QString &text)
{
    awaitTransition();
    const auto reading = frontReading(text);
    if (!reading)
        throw std::runtime_error(QString("No \"%1\" to tap among: %2").arg(text, texts().join(" | ")).toStdString());
    tap(reading->place.center());
}

void tap(QPointF point)
{
    press(point);
    release();
}

void drag(QPointF from, QPointF to, double seconds)
{
    awaitTransition();
    const HeldClock pace; // Only the steps count as time.
    const int steps = std::max(1, int(std::lround(seconds / Clock::FrameSeconds)));
    press(from);
    for (int step = 1; step <= steps; ++step) {
        wait(seconds / steps);
        move(from + (to - from) * step / steps);
    }
    release();
}

void press(QPointF point)
{
    awaitTransition();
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
    const QString text = key == Qt::Key_Tab ? "\t" : key == Qt::Key_Return ? "\r" : QString();
    QKeyEvent down(QEvent::KeyPress, key, modifiers, text), up(QEvent::KeyRelease, key, modifiers, text);
    Keys::press(down);
    Focus::target()->keyEvent(up);
}

QStringList texts()
{
    auto all = readings();
    std::stable_sort(all.begin(), all.end(), [](const Reading &one, const Reading &other) {
        return std::pair(std::round(one.place.center().y()), one.place.x())
            < std::pair(std::round(other.place.center().y()), other.place.x());
    });
    QStringList result;
    for (const Reading &reading : all)
        result.append(reading.text);
    return result;
}

bool reads(const QString &text)
{
    return frontReading(text).has_value();
}

View *viewReading(const QString &text)
{
    const auto reading = frontReading(text);
    return reading ? reading->view : nullptr;
}

QPointF middleOf(const View &view)
{
    Frame::settle();
    return view.convert(view.visibleContent().center());
}

}
