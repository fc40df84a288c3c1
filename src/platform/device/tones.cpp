/*
 * Turns lines of text into chimes and these into a WAV file with one channel of 16-bit samples.
 * The chimes are added up in a list of doubles that grows as needed, so they may overlap and come
 * in any order; rounding to 16 bits waits until the end.
 */
#include "device/tones.h"

#include <QDataStream>
#include <QIODevice>
#include <QList>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace device {

static constexpr quint32 SamplesPerSecond = 44100;
static constexpr quint16 SampleBytes = 2;

// It swells briefly and dies away to nothing, since a jump at either end would click.
static void addChime(QList<double> &samples, double hertz, double start, double seconds)
{
    constexpr double Loudness = 0.3;
    constexpr double SwellSeconds = 0.005;

    const qsizetype first = start * SamplesPerSecond;
    const qsizetype count = seconds * SamplesPerSecond;
    // Only ever grows: a short chime after a long one must not cut it off. New samples start at
    // zero.
    samples.resize(std::max(samples.size(), first + count));
    for (qsizetype index = 0; index < count; ++index) {
        const double time = double(index) / SamplesPerSecond;
        // Rises from 0 to full within 5 milliseconds, while the cube falls to an eighth halfway
        // through.
        const double level = std::min(time / SwellSeconds, 1.0) * std::pow(1 - time / seconds, 3);
        samples[first + index] += Loudness * level * std::sin(2 * std::numbers::pi * hertz * time);
    }
}

static QByteArray waveOf(const QList<double> &samples)
{
    // 4 bytes for "WAVE", 8 + 16 for the format chunk and 8 for the head of the data chunk.
    constexpr quint32 HeadBytes = 36; // From "WAVE" to the first sample.
    constexpr quint32 FormatBytes = 16;
    constexpr quint16 Uncompressed = 1;
    constexpr quint16 Channels = 1;
    const quint32 dataBytes = samples.size() * SampleBytes;

    QByteArray file;
    QDataStream out(&file, QIODevice::WriteOnly);
    out.setByteOrder(QDataStream::LittleEndian);
    out.writeRawData("RIFF", 4);
    out << HeadBytes + dataBytes;
    out.writeRawData("WAVEfmt ", 8);
    out << FormatBytes << Uncompressed << Channels << SamplesPerSecond << SamplesPerSecond * SampleBytes << SampleBytes
        << quint16(8 * SampleBytes);
    out.writeRawData("data", 4);
    out << dataBytes;
    // Three chimes at once reach at most 0.9, but more could pass 1 and would wrap round without
    // the clamp.
    for (const double sample : samples)
        out << qint16(std::clamp(sample, -1.0, 1.0) * std::numeric_limits<qint16>::max());
    return file;
}

QByteArray waveOfTones(const QByteArray &text)
{
    QList<double> samples;
    for (const QByteArray &line : text.split('\n')) {
        const QByteArrayList words = line.simplified().split(' ');
        // A word that is no number reads as 0, so a line of text fails at the hertz.
        if (words.size() == 3 && words[0].toDouble() > 0 && words[1].toDouble() >= 0)
            addChime(samples, words[0].toDouble(), words[1].toDouble(), words[2].toDouble());
    }
    return waveOf(samples);
}

}
