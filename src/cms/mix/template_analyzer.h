#pragma once

#include "base/value.h"
#include "graphics/text.h"

// The values of a channel's templates: "local.TEXT", "mix.PATH", or "mix.PATH.local.DEFAULT".
// Rectangles, fonts and alignments are written as on other pages: see templates/forms.h.
namespace TemplateAnalyzer {

// A text, a list or a dictionary; absent if there is none. The key may be a path into the template.
Value getUseableValueInCompoDic(const Value &compoDic, const QString &key, const Value &dataSource);

QString localValueOfCompoValue(const QString &value); // Null if it has no literal.
QString mixPathOfCompoValue(const QString &value); // Null if it has no path.
QString valueFromString(const QString &text, const QString &cliphead); // Null if either is empty.
Value getValueForMIXPath(const QString &value, const Value &dataSource); // Without the default.
Value getUseableValueForPlugin(const QString &value, const Value &dataSource); // "plugin.NAME:mix.PATH"

QColor combineColorForString(const QString &text); // "{r,g,b,1}" or "#rgb". Else invalid.
graphics::LineBreak getBreakmodeFormClipString(const QString &word);

}

namespace MIXPlugin {

Value getValue_Y(const Value &dictionary); // Its "is_display".

}
