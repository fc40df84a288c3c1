#pragma once

#include <QString>

namespace ui {

class View;

enum class InfoKind { Information = 0, Error = 1 };

// A coloured band that drops in from the top of the host for some seconds, in place of the one before.
void showInfoPanel(View &host, InfoKind kind, const QString &title, double seconds);

}
