#pragma once

#include <QString>

namespace artwork {

char32_t glyphNamed(const QString &name); // Its place in the icon font. 0 if the table doesn't list it.

}
