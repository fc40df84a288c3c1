#pragma once

#include <QByteArrayView>

namespace device {

// The seconds that a WAV or MP3 file lasts; 0 for anything else. Needs no sound system.
double soundLength(QByteArrayView file);

}
