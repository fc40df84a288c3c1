#pragma once

#include <QString>

namespace device {

void copyText(const QString &text); // To the desktop's clipboard. An empty text leaves it as it is.

}
