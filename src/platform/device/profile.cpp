/*
 * Builds one profile at first use and keeps it until the program ends; setScreen() changes the
 * very object that profile() refers to.
 */
#include "device/profile.h"

#include "base/configuration.h"
#include "base/user_defaults.h"

#include <QUuid>

namespace device {

static QString deviceNumber()
{
    constexpr auto Key = "device_number";
    // Made once and stored, so later calls give the same number.
    if (UserDefaults::value(Key).text().isEmpty())
        UserDefaults::set(Key, QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper());
    return UserDefaults::value(Key).text();
}

static Profile &ownProfile()
{
    static auto *const profile = new Profile { Configuration::value("device.model").text(), deviceNumber() };
    return *profile;
}

const Profile &profile()
{
    return ownProfile();
}

void setScreen(QSizeF points)
{
    ownProfile().screen = points;
}

}
