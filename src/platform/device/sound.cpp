/*
 * Plays sound files through Qt's media player or, without a usable output, lets a timer stand for
 * the sound so that its end is still announced. The first play() prepares: a ".tones" file is
 * rendered to a WAV file in the background, and then preparation runs again with the new path.
 * Playing, pausing and both kinds of ending share start_, which is set exactly while the sound
 * counts as playing. Results that arrive late from the background look at it to see whether they
 * still matter.
 */
#include "device/sound.h"

#include "base/clock.h"
#include "base/files.h"
#include "device/desktop.h"
#include "device/sound_length.h"
#include "device/tones.h"

#include <QAudioDevice>
#include <QAudioOutput>
#include <QFileInfo>
#include <QMediaDevices>
#include <QMediaPlayer>

namespace device {

// Plays through the loudspeaker. Where there is none, or it fails, the clock counts out the sound's length instead.
class Sound::Player : public Object {
public:
    explicit Player(const QString &path)
        : path_(path)
    {
        silentEnd_.setRunsWhileDragging(true);
    }

    void setEnded(Action<> ended) { ended_ = std::move(ended); }

    void play(bool loops)
    {
        if (!std::exchange(isPrepared_, true))
            prepare();
        loops_ = loops;
        // Set back by the time already played: a sound paused after 2 seconds and resumed at clock
        // 100 gets 98, so one of 5 seconds ends at 103. A play() during playing leaves it alone.
        if (!start_)
            start_ = Clock::now() - played_;
        if (speaker_) {
            speaker_->setLoops(loops ? QMediaPlayer::Infinite : QMediaPlayer::Once);
            speaker_->play();
        }
        planSilentEnd();
    }

    void pause()
    {
        // Emptied at once, so that a second pause() can't overwrite played_.
        if (const auto start = std::exchange(start_, std::nullopt)) {
            played_ = Clock::now() - *start;
            silentEnd_.stop();
            if (speaker_)
                speaker_->pause();
        }
    }

    void stop()
    {
        start_.reset();
        played_ = 0;
        silentEnd_.stop();
        if (speaker_)
            speaker_->stop();
    }

private:
    // Not before the first play(): the sound system takes long to wake up.
    void prepare()
    {
        if (path_.endsWith(".tones"))
            return renderTones();
        if (!hasDesktop() || QMediaDevices::defaultAudioOutput().isNull())
            return playSilently();

        speaker_ = std::make_unique<QMediaPlayer>();
        speaker_->setAudioOutput(new QAudioOutput(speaker_.get()));
        // Both come later, since they may destroy the speaker.
        QObject::connect(speaker_.get(), &QMediaPlayer::errorOccurred, [this] { later(&Player::playSilently); });
        QObject::connect(speaker_.get(), &QMediaPlayer::mediaStatusChanged, [this](QMediaPlayer::MediaStatus status) {
            if (status == QMediaPlayer::EndOfMedia && !loops_)
                later(&Player::end);
        });
        speaker_->setSource(QUrl::fromLocalFile(QFileInfo(path_).absoluteFilePath()));
    }

    // The sound system wants a file that it knows.
    void renderTones()
    {
        const auto render = [path = path_] {
            const QString wave = Files::temporary() + '/' + QFileInfo(path).fileName() + ".wav";
            Files::write(wave, waveOfTones(Files::read(path)));
            return wave;
        };
        inBackground(render, { this, &Player::didRender });
    }

    void didRender(const QString &wave)
    {
        path_ = wave;
        prepare();
        // The play() that began the rendering found no speaker, so it is repeated here. After a
        // pause or stop in the meantime nothing starts.
        if (start_)
            play(loops_);
    }

    void later(void (Player::*step)()) { onMainThread(Action<>(this, step)); }

    void playSilently()
    {
        speaker_.reset();
        inBackground([path = path_] { return soundLength(Files::read(path)); }, { this, &Player::didMeasure });
    }

    // The length may come after playing began. The end is still counted from start_, so the time
    // spent measuring isn't added.
    void didMeasure(double seconds)
    {
        silentLength_ = seconds;
        planSilentEnd();
    }

    // Called whenever one of its conditions may have changed. A change to looping thus cancels an
    // end already planned, and with a speaker there is no silentLength_ and so no timer.
    void planSilentEnd()
    {
        if (start_ && silentLength_ && !loops_)
            silentEnd_.once(*start_ + *silentLength_ - Clock::now(), { this, &Player::end });
        else
            silentEnd_.stop();
    }

    // Stops first, so that ended_ finds the sound rewound and may play it again. If a pause or
    // stop came before this queued call, no end is reported.
    void end()
    {
        const bool wasPlaying = start_.has_value();
        stop();
        if (wasPlaying)
            ended_();
    }

    QString path_;
    Action<> ended_;
    bool isPrepared_ = false;
    bool loops_ = false;
    std::optional<double> start_; // While it plays: when it would have begun without its pauses.
    double played_ = 0; // Before the pause.

    std::optional<double> silentLength_;
    Timer silentEnd_;
    std::unique_ptr<QMediaPlayer> speaker_;
};

Sound::Sound(const QString &path)
    : player_(make<Player>(path))
{
}

Sound::~Sound() = default;

void Sound::play()
{
    player_->play(false);
}

void Sound::loop()
{
    player_->play(true);
}

void Sound::pause()
{
    player_->pause();
}

void Sound::stop()
{
    player_->stop();
}

void Sound::onEnd(Action<> ended)
{
    player_->setEnded(std::move(ended));
}

void vibrate()
{
    standInState().record.append("vibration");
}

}
