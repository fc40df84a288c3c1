/*
 * Holds the accent colour in one variable; a change notifies nobody.
 */
#include "ui/views/tint.h"

namespace ui {

static QColor chosenTint(0, 122, 255);

QColor tint()
{
    return chosenTint;
}

void setTint(QColor color)
{
    chosenTint = color;
}

}
