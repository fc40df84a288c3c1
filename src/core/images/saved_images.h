#pragma once

#include "base/action.h"
#include <QString>

// Pictures that the client keeps as files of its own.
namespace UIFactory {

// Writes "<name>.png", or "<name>_2.png" and so on if that is taken. `done` hears the path; null if it wasn't written.
void saveImage(const QByteArray &bytes, const QString &folder, const QString &name, Action<const QString &> done);
void savefeedbackImage(const QByteArray &bytes, Action<const QString &> done); // For the chat with customer service.
void deleteFeedbackImagePath(); // All of those.

}
