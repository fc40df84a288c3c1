#pragma once

#include "base/value.h"

// Paths, and whole files at a time. A missing or broken file reads as nothing.
namespace Files {

void setHome(const QString &folder); // Moves the next three into that folder. Before anything is read.
bool hasOwnHome();

QString documents();
QString caches();
QString temporary();
QString resource(const QString &name); // The path of a file that comes with the program. Null if there is none.

QByteArray read(const QString &path);
bool write(const QString &path, const QByteArray &bytes); // All or nothing, for the owner only; makes missing folders.

// For the main thread: in order for each path, seen by read() at once, finished before the program ends.
void writeLater(const QString &path, const QByteArray &bytes);

// Property lists, as XML.
Value readValue(const QString &path);
void writeValue(const QString &path, const Value &value); // As writeLater().

}
