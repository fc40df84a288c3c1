/*
 * Holds one set of screen makers; reading it unset throws.
 */
#include "shell/screens.h"

#include <optional>

static std::optional<Screens> allScreens;

void setScreens(Screens all)
{
    allScreens = std::move(all);
}

Screens &screens()
{
    return allScreens.value();
}
