#pragma once

#include <QString>

// Unpacks an archive that somebody else has made. False, perhaps halfway, if it is damaged, absurdly large, or names a
// place outside the folder. It makes no links.
bool unzip(const QString &archive, const QString &folder);
