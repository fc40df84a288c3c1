#pragma once

#include "ui/view.h"

#include <QStringList>

// For tests: does what a customer does, and reads what a customer reads. Works while the clock is held.
namespace ui::Customer {

void tap(const View &view); // Its middle. Hits whatever lies there.
void tap(QPointF point); // In the window.
void drag(QPointF from, QPointF to, double seconds = 0.2); // Lets go while moving.
void press(QPointF point);
void move(QPointF point);
void release();
void type(const QString &text); // Into the field that has the focus. "\n" is the return key.

QStringList texts(); // All that can be read in the window, from top to bottom.
bool reads(const QString &text);

}
