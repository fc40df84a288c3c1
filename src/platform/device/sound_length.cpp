/*
 * Finds how long a sound lasts from its bytes alone, without decoding it. A file that starts with
 * "RIFF" is walked chunk by chunk until its data can be divided by its byte rate; anything else is
 * searched for MP3 frames, whose durations are summed.
 */
#include "device/sound_length.h"

#include <QtEndian>

namespace device {

static double wavLength(QByteArrayView chunks)
{
    constexpr qsizetype HeadSize = 8;
    constexpr qsizetype RateOffset = 8;
    quint32 bytesPerSecond = 0;
    while (chunks.size() >= HeadSize) {
        // Cut to the bytes that are there, since the chunk may claim more than the file holds.
        const qsizetype size
            = std::min<qsizetype>(qFromLittleEndian<quint32>(chunks.data() + 4), chunks.size() - HeadSize);
        if (chunks.startsWith("fmt ") && size >= RateOffset + 4)
            bytesPerSecond = qFromLittleEndian<quint32>(chunks.data() + HeadSize + RateOffset);
        // The rate must come first, from "fmt ". With 88200 bytes per second, 176400 bytes of data
        // last 2 seconds.
        if (chunks.startsWith("data") && bytesPerSecond > 0)
            return double(size) / bytesPerSecond;
        // Chunks are padded to an even length: one of 5 bytes takes 8 + 5 + 1 = 14. The last may
        // lack its padding, hence the limit.
        chunks = chunks.sliced(std::min(HeadSize + size + size % 2, chunks.size()));
    }
    return 0;
}

struct Mp3Frame {
    qsizetype size = 1; // What is no frame is passed over byte by byte.
    double seconds = 0;
};

static Mp3Frame mp3Frame(quint32 head)
{
    static constexpr int Kilobits[2][16] = {
        { 0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160, 0 }, // MPEG 2 and 2.5.
        { 0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320, 0 }, // MPEG 1.
    };
    static constexpr int Rates[4][4] = { { 11025, 12000, 8000 }, {}, { 22050, 24000, 16000 }, { 44100, 48000, 32000 } };

    const bool isLayer3 = (head & 0xffe60000) == 0xffe20000;
    const int version = head >> 19 & 3;
    const bool isMpeg1 = version == 3;
    const int kilobits = Kilobits[isMpeg1][head >> 12 & 15];
    const int rate = Rates[version][head >> 10 & 3];
    // Forbidden bit rates, sample rates and versions are zeros in the tables, so they end here
    // too, before the division.
    if (!isLayer3 || kilobits == 0 || rate == 0)
        return {};

    const int samples = isMpeg1 ? 1152 : 576;
    const int padding = head >> 9 & 1;
    // At 128 kilobits and 44100 hertz: 144 * 128000 / 44100 gives 417 bytes, or 418 with padding,
    // for 0.026 seconds.
    return { samples / 8 * kilobits * 1000 / rate + padding, double(samples) / rate };
}

// The tag may hold a cover picture, whose bytes can look like frames.
static qsizetype mp3TagSize(QByteArrayView file)
{
    constexpr qsizetype HeadSize = 10;
    if (file.size() < HeadSize || !file.startsWith("ID3"))
        return 0;
    qsizetype size = 0;
    // Seven bits count in each byte: 0, 0, 2, 1 make 2 * 128 + 1 = 257.
    for (const char byte : file.sliced(6, 4))
        size = size << 7 | (byte & 0x7f);
    return HeadSize + size;
}

static double mp3Length(QByteArrayView file)
{
    double seconds = 0;
    for (qsizetype offset = mp3TagSize(file); offset + 4 <= file.size();) {
        const Mp3Frame frame = mp3Frame(qFromBigEndian<quint32>(file.data() + offset));
        seconds += frame.seconds;
        offset += frame.size;
    }
    return seconds;
}

double soundLength(QByteArrayView file)
{
    constexpr qsizetype WavHeadSize = 12;
    return file.startsWith("RIFF") && file.size() >= WavHeadSize ? wavLength(file.sliced(WavHeadSize))
                                                                 : mp3Length(file);
}

}
