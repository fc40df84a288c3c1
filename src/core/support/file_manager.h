#pragma once

#include "base/action.h"

#include <QString>

// The documents folder. Files reads and writes what lies there.
namespace VLFileManager {

QString getPathForFileName(const QString &name); // Of a path, only the last part counts.

// Makes sure that the folder has a copy of this resource, made by this build. `done` hears whether it has.
void checkAndCreateFileForName(const QString &name, Action<bool> done);

}
