#pragma once

#include "sampleshop/json_fwd.h"

#include <QString>

namespace sampleshop {

// The files in "data". The shop can't do without them: one that is missing or broken ends the program, with its name.
QByteArray dataFile(const QString &name);
Json dataJson(const QString &name);

}
