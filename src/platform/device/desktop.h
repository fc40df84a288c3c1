#pragma once

#include "base/action.h"
#include "graphics/image.h"

#include <QSet>
#include <QStringList>

#include <optional>

// For the layer itself.
namespace device {

// Somebody sits in front of the program. Without a display, as in tests, no browser, dialog or loudspeaker is touched.
bool hasDesktop();

// What the stand-ins were told, and what they noted.
struct StandInState {
    QStringList record;
    QSet<QString> installedSchemes;
    std::optional<graphics::Image> offeredPhoto;
    QString offeredFile;
    bool arePhotosAllowed = true;
    bool hasCamera = false;
    bool canDial = true;
    std::weak_ptr<Action<const QString &>> listener; // The recogniser that waits for words.
};

StandInState &standInState();

}
