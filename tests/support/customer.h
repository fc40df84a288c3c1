#pragma once

#include "ui/views/view.h"

#include <QStringList>

// For tests: does what a customer does, and reads what a customer reads.
// What takes time moves the clock, held or not, so a busy machine makes the same drag as an idle one.
// While the clock runs, the customer lets a screen transition end before touching. What has just come over a screen is
// looked at first: it takes no touches until then.
namespace ui::Customer {

void tap(const View &view); // Its middle. Hits whatever lies there.
void tap(QPointF point); // In the window.
void tapAgain(); // At once and in the same place: the second of two quick clicks.
void tapUnread(const QString &text); // As soon as it shows, before anybody can have read what is about it.
void drag(QPointF from, QPointF to, double seconds = 0.2); // Lets go while moving.
void press(QPointF point);
void move(QPointF point);
void wait(double seconds);
void release();
void turnWheel(QPointF point, QPointF distance); // One notch. A negative y goes down the list.
void type(const QString &text); // Into the field that has the focus. "\n" is the return key, "\b" deletes.
void pressKey(Qt::Key key, Qt::KeyboardModifiers modifiers = {}); // Of the desktop: Esc, Tab, an arrow.

QStringList texts(); // All that can be read in the window, from top to bottom.
bool reads(const QString &text); // One of these texts, whole.

// A text, or a picture of the program by its name: an icon, a button. Of several it is the one in front, or with
// `beside` the one in the same row or box as that text. Without any, the views are null, and the taps throw, which
// fails the test.
View *viewReading(const QString &text, const QString &beside = {});
View *viewShowing(const QString &picture, const QString &beside = {});
void tapText(const QString &text, const QString &beside = {});
void tapPicture(const QString &name, const QString &beside = {});
void tap(const std::convertible_to<QString> auto &text) // A template, so that tap({ 10, 20 }) means a point.
{
    tapText(text);
}

struct Seen {
    View *view;
    QRectF place; // What is in sight of it, in the window.
};
QList<Seen> viewsInSight(); // From back to front.

QPointF middleOf(const View &view); // In the window.

}
