/*
 * Finds the file for a named sound and plays it through one device::Sound. play() makes that
 * object if there is none, and pause() keeps it so that the next play() goes on with it. A path
 * set meanwhile takes effect after stop(), shutPlayer() or the end of a sound played once. At the
 * end of a sound, soundDidEnd() either stops or starts it again, as the repeat mode says.
 */
#include "kit/audio_player.h"

#include "base/files.h"
#include "base/program.h"

// The program's own sounds are texts, whatever type a caller or a push names.
static QString pathOfAudio(const QString &name, const QString &type)
{
    const QString stem = "sounds/" + name + '.';
    const QString recording = Files::resource(stem + type);
    return recording.isNull() ? Files::resource(stem + "tones") : recording;
}

AudioPlayer::AudioPlayer()
{
    Program::atFinish(Program::Stage::Screens, Action<>(this, &AudioPlayer::shutPlayer));
}

bool AudioPlayer::hasAudio(const QString &name, const QString &type)
{
    return !pathOfAudio(name, type).isNull();
}

void AudioPlayer::setAudio(const QString &name, const QString &type, Repeat repeat)
{
    setLocalURLAudio(pathOfAudio(name, type), repeat);
}

void AudioPlayer::setLocalURLAudio(const QString &path, Repeat repeat)
{
    path_ = path;
    repeat_ = repeat;
}

void AudioPlayer::play()
{
    if (!sound_ && !path_.isEmpty()) {
        sound_ = std::make_unique<device::Sound>(path_);
        sound_->onEnd({ this, &AudioPlayer::soundDidEnd });
    }
    if (sound_)
        sound_->play();
    delegate_->audioPlayerDidStartPlaying(*this);
}

void AudioPlayer::pause()
{
    if (!sound_)
        return;
    sound_->pause();
    delegate_->audioPlayerDidPausePlaying(*this);
}

void AudioPlayer::stop()
{
    if (!sound_)
        return;
    // Freed before the delegate hears of it, so a delegate that calls play() from there gets a new
    // sound.
    shutPlayer();
    delegate_->audioPlayerDidFinishPlaying(*this);
}

void AudioPlayer::soundDidEnd()
{
    if (repeat_ == Repeat::Once) {
        stop();
        return;
    }
    sound_->play();
    delegate_->audioPlayerReplayStart(*this);
}
