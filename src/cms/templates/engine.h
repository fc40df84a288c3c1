#pragma once

#include "base/value.h"

// Finds the template of a page, and the components that it says to draw. docs/cms.md describes the format.
namespace TempleteEngine {

// A file of "resources/cms", read once. ".json" may be left out. Absent unless that is the plain name of such a file.
Value bundleFile(const QString &name);

Value templeteForData(const Value &pageData, const Value &fallback); // The page's own, unless it is missing or broken.
bool isDataDrive(const Value &templete); // The page's data says which components it has, and in what order.

// What to draw, in order: the template's own list, or one assembled from the data.
QList<Value> layoutInfo(const Value &templete, const Value &pageData);

Value compoDicForComponentID(const QString &key, const Value &templete); // The template's own, else the library's.

}
