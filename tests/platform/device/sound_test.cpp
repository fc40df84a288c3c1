/*
 * Checks the length computed from a sound file's bytes, and when device::Sound reports its end
 * under a held clock. The fixture writes a two-second file and counts the reports, and endsAfter
 * moves time on, so no test waits for real playback.
 */
#include "device/sound.h"

#include "base/clock.h"
#include "base/files.h"
#include "base/threads.h"
#include "device/sound_length.h"

#include <gmock/gmock.h>

namespace {

// Two seconds of 8,000 bytes each, behind a chunk of odd length.
const QByteArray wav = "RIFF....WAVEfmt " + QByteArray::fromHex("10000000 0100 0100 401f0000 401f0000 0100 0800")
    + "LIST" + QByteArray::fromHex("01000000 0000") + "data" + QByteArray::fromHex("803e0000")
    + QByteArray(16000, '\x80');

TEST(SoundLength, comesFromTheFile)
{
    const QByteArray frame = QByteArray::fromHex("fffb9400").leftJustified(384, '\xff'); // 128 kbit/s, 48 kHz.
    const QByteArray tag = "ID3" + QByteArray::fromHex("030000 00000300") + frame;
    // A frame is 384 bytes at 16,000 bytes a second, or 0.024 s, so 125 make 3 s. The tag contains
    // a frame too, which must not be counted. A shortened wav is measured by the bytes present,
    // not by the size it states.
    const std::pair<QByteArray, double> cases[] = {
        { wav, 2 },
        { wav.chopped(8000), 1 },
        { wav.first(25), 0 },
        { frame.repeated(125), 3 },
        { tag + frame.repeated(125), 3 },
        { tag.first(20), 0 },
        { QByteArray(100, '\xff'), 0 },
        { {}, 0 },
    };
    for (const auto &[file, seconds] : cases)
        EXPECT_NEAR(device::soundLength(file), seconds, 1e-6) << file.size();
}

struct Sound : testing::Test {
    Sound()
    {
        Clock::hold();
        Files::write(path, wav);
        sound->onEnd({ owner.get(), [this] { ++ends; } });
    }

    int endsAfter(double seconds)
    {
        // Work begun by play() must be finished before the clock moves, or the end could be timed
        // from too late a moment.
        Threads::waitForWorkers();
        Clock::advance(seconds);
        return ends;
    }

    const QString path = Files::temporary() + "/sound.wav";
    const Ref<Object> owner = make<Object>();
    // Built before the constructor's body writes the file, so the sound can't count on the file
    // until later.
    std::unique_ptr<device::Sound> sound = std::make_unique<device::Sound>(path);
    int ends = 0;
};

TEST_F(Sound, endsAfterItsLengthWithoutASoundCard)
{
    sound->play();
    // Time stands still while paused: 1.5 s and 0.4 s make 1.9 s, and the next 0.2 s pass the 2 s.
    // Playing again starts from the beginning.
    EXPECT_EQ(endsAfter(1.5), 0);
    sound->pause();
    EXPECT_EQ(endsAfter(5), 0);
    sound->play();
    EXPECT_EQ(endsAfter(0.4), 0);
    EXPECT_EQ(endsAfter(0.2), 1);

    sound->play();
    EXPECT_EQ(endsAfter(1.9), 1);
    EXPECT_EQ(endsAfter(0.2), 2);
}

TEST_F(Sound, reportsNoEndWhenLoopedStoppedOrDropped)
{
    sound->loop();
    EXPECT_EQ(endsAfter(5), 0);
    sound->stop();
    sound->play();
    sound->stop();
    EXPECT_EQ(endsAfter(5), 0);
    sound->play();
    sound.reset();
    EXPECT_EQ(endsAfter(5), 0);
}

TEST_F(Sound, aMissingFileEndsAtOnceAndTheEndMayDropIt)
{
    Files::removeLater(path);
    // The callback destroys the sound that is just reporting its end, so nothing may touch the
    // sound after that call.
    sound->onEnd({ owner.get(), [this] { sound.reset(); } });
    sound->play();
    endsAfter(0.1);
    EXPECT_FALSE(sound);
}

}
