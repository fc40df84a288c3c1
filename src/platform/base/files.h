#pragma once

#include "base/value.h"

// Paths, and whole files at a time. A missing or broken file reads as nothing.
namespace Files {

void setHome(const QString &folder); // Moves the next three into that folder. Before anything is read.
bool hasOwnHome();

QString documents();
QString caches();
QString temporary();
QString
unfinished(); // For what a killed program leaves in vain, such as half a download. Each run has a folder of its own.
QString resource(const QString &name); // The path of a file that comes with the program. Null if there is none.

// On any thread. They see at once what the calls that end in "Later" were asked for.
bool exists(const QString &path);
QByteArray read(const QString &path); // Null if it is missing.
bool write(const QString &path, const QByteArray &bytes); // All or nothing, for the owner only; makes missing folders.

// Has a worker fetch the small resources and documents. The first read() of each then comes from memory, so that the
// main thread may ask for it when it is needed.
void readAhead();

// For the main thread, which must not wait for the disk: done in order, and before the program ends.
void writeLater(const QString &path, const QByteArray &bytes);
void appendLater(const QString &path, const QByteArray &bytes); // All or nothing. A read() right after it waits.
void removeLater(const QString &path); // A file, or a folder with all that is in it.
void removeUnfinished(); // What earlier runs have left there.
void flush(); // Waits until all that is on disk: for workers, and for what a crash must not lose.

// Property lists, as XML.
Value readValue(const QString &path);
void writeValue(const QString &path, const Value &value); // As writeLater().

}
