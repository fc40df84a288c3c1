#pragma once

#include "base/value.h"

#include <QStringList>

// Searching and changing parsed JSON, and checks of texts. Value::at() reads by path.
namespace VLFunction {

QList<Value> findValuesForKey(const QByteArray &key, const Value &data); // Depth first; not inside what it has found.
QList<Value> valueOfComponentForDictionary(const Value &component, const QByteArray &key); // Spare. Of "content.value".

// A copy with the object set at a path such as "ret.0.title". Unchanged unless the path ends in a dictionary.
Value insertAnObjet(const Value &object, const Value &data, const QString &path);

bool checkStringValid(const QString &text); // Neither empty nor "(null)", which servers send, too.
bool isPureInt(const QString &text);

bool isCategoryIDBook(const QString &categoryId);
void refreshBookCategoryList(const QStringList &categoryIds); // An empty list changes nothing.

}
