#pragma once

#include <QByteArray>

namespace device {

// Makes a WAV file of chimes from a text with a line for each: hertz, start, seconds. Other lines don't count.
QByteArray waveOfTones(const QByteArray &text);

}
