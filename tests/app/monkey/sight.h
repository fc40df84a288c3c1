#pragma once

#include "ui/screens/view_controller.h"

// What the window offers to somebody who knows none of its screens.
namespace Sight {

struct Spot {
    QString name; // Its text, or else its class.
    QPointF point; // In the window.
};

QList<Spot> texts(); // Those that a finger can reach.
QList<Spot> controls(); // Likewise; with text fields.
QStringList spinners(); // That turn, each named by the views around it.

ui::ViewController &screen(); // The one in front.
bool isAtTabs(); // Nothing is pushed, presented or open.
QString className(const Object &object);
QString nameAt(QPointF point); // Of the view that a touch would hit, and those around it.

}
