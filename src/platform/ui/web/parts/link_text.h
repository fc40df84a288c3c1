#pragma once

#include <QString>

class QUrl;

namespace ui::web {

// The text from which the engine has just made this address. QUrl itself loses texts such as "item://id=1".
QString linkText(const QUrl &url);

}
