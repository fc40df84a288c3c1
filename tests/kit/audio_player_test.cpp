/*
 * Plays sounds on a held clock and compares the order in which the shared player reports their
 * start, repetition and end. A listener gathers the reports as words, and each check moves the
 * clock and takes what has come in since the last one.
 */
#include "base/clock.h"
#include "base/files.h"
#include "base/threads.h"
#include "kit/audio_player.h"

#include <gtest/gtest.h>

namespace {

struct Listener : Object, AudioPlayerDelegate {
    void audioPlayerDidStartPlaying(AudioPlayer &) override { news += "start "; }
    void audioPlayerDidFinishPlaying(AudioPlayer &) override { news += "end "; }
    void audioPlayerReplayStart(AudioPlayer &) override { news += "again "; }

    std::string newsAfter(double seconds)
    {
        // Work on other threads is finished before the clock moves, so its duration cannot change
        // the result.
        Threads::waitForWorkers();
        Clock::advance(seconds);
        // Hands over the news and empties it, so each check sees only its own span.
        return std::exchange(news, {});
    }

    std::string news;
};

QString silence(int seconds)
{
    const QString path = QString("%1/%2.wav").arg(Files::temporary()).arg(seconds);
    Files::write(path,
        "RIFF....WAVEfmt " + QByteArray::fromHex("10000000 0100 0100 401f0000 401f0000 0100 0800") + "data"
            + QByteArray::fromHex("ffffff00") + QByteArray(8000 * seconds, '\x80'));
    return path;
}

}

TEST(AudioPlayer, finishesOneSoundBeforeTheNextAndLoopsUntilStopped)
{
    Clock::hold();
    const auto listener = make<Listener>();
    AudioPlayer &player = AudioPlayer::sharedAudioPlayer();
    player.setDelegate(listener);
    player.setLocalURLAudio(silence(1));
    player.play();
    player.setLocalURLAudio(silence(3));
    player.play();
    // The first sound ends after 1 s; the second, 3 s long, is announced but not yet over at 1.5
    // s.
    EXPECT_EQ(listener->newsAfter(1.5), "start start end ");

    player.setLocalURLAudio(silence(3), AudioPlayer::Repeat::Loop);
    player.play();
    // Within 7 s a sound of 3 s starts over twice, at 3 and 6.
    EXPECT_EQ(listener->newsAfter(7), "start again again ");
    player.stop();
    EXPECT_EQ(listener->newsAfter(7), "end ");
}

TEST(AudioPlayer, playsAnOwnSoundForAsLongAsItsNotesLast)
{
    EXPECT_TRUE(AudioPlayer::hasAudio("msg", "wav"));
    EXPECT_FALSE(AudioPlayer::hasAudio("silence", "wav"));

    Clock::hold();
    const auto listener = make<Listener>();
    AudioPlayer &player = AudioPlayer::sharedAudioPlayer();
    player.setDelegate(listener);
    player.setAudio("msg", "wav");
    player.play();
    EXPECT_EQ(listener->newsAfter(0.1), "start ");
    // Still playing after 0.5 s in all and over by 0.6 s.
    EXPECT_EQ(listener->newsAfter(0.4), "");
    EXPECT_EQ(listener->newsAfter(0.1), "end ");
}
