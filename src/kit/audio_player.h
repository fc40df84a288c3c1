#pragma once

#include "device/sound.h"

class AudioPlayer;

struct AudioPlayerDelegate {
    virtual ~AudioPlayerDelegate() = default;
    virtual void audioPlayerDidStartPlaying(AudioPlayer &) {}
    virtual void audioPlayerDidPausePlaying(AudioPlayer &) {}
    virtual void audioPlayerDidFinishPlaying(AudioPlayer &) {}
    virtual void audioPlayerReplayStart(AudioPlayer &) {}
};

// Plays short sounds, one at a time: set the sound, then play.
class AudioPlayer : public Object {
public:
    enum class Repeat { Once, Loop };

    AudioPlayer();
    static AudioPlayer &sharedAudioPlayer() { return singleInstance<AudioPlayer>(); }
    static bool hasAudio(const QString &name, const QString &type);

    void setDelegate(Weak<AudioPlayerDelegate> delegate) { delegate_ = std::move(delegate); }
    void setAudio(const QString &name, const QString &type, Repeat repeat = Repeat::Once); // Of "resources/sounds".
    void setLocalURLAudio(const QString &path, Repeat repeat = Repeat::Once);

    void play(); // A sound that hasn't ended goes on, whatever was set since.
    void pause();
    void stop();
    void shutPlayer() { sound_.reset(); } // Stops without telling the delegate.

private:
    void soundDidEnd();

    std::unique_ptr<device::Sound> sound_;
    QString path_;
    Repeat repeat_ = Repeat::Once;
    Weak<AudioPlayerDelegate> delegate_;
};
