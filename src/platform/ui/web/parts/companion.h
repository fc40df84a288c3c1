#pragma once

#include <QString>

// Our scripts in every page. They run in a world of their own, where the page's can neither see nor change them.
namespace ui::web::Companion {

// It writes to the console: `mark`, then "began ADDRESS", "resource", "complete", "choices JSON", or "editing "
// with the kind of field that has the caret, if one has.
QString source(const QString &mark);

QString fitWidth(bool fits); // Shrinks a page made for a large screen, from now on.
QString online(bool isOnline); // For the page's own world: what navigator.onLine says, and the event of a change.
QString placeOf(const QString &selector); // [x, y] of the first such element that a finger can reach, or nothing.
QString choose(int row); // In the list whose choices were reported last.
QString visibleText(); // An expression.
QString stopFramesLater(); // Those that haven't come in 5 seconds, if the page is still there then.
QString spareFrames(); // Takes that back.

}
