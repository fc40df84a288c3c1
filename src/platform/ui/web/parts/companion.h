#pragma once

#include <QString>

// Our script in every page. It runs in a world of its own, where the page's scripts can neither see nor change it.
namespace ui::web::Companion {

// It writes to the console: `mark`, then "began ADDRESS", "resource", "complete" or "editing 0|1".
QString source(const QString &mark);

QString fitWidth(bool fits); // Shrinks a page made for a large screen, from now on.
QString visibleText(); // An expression.

}
