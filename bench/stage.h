#pragma once

#include "measure.h"

#include "base/clock.h"
#include "base/configuration.h"
#include "base/files.h"
#include "base/program.h"
#include "net/reach.h"
#include "sampleshop/sample_shop.h"
#include "ui/desktop/phone_widget.h"

#include <QApplication>
#include <QTemporaryDir>
#include <QThread>

// What a benchmark against the sample shop plays on: Qt, a window, a fresh home, and a running shop that the client is
// pointed at.
class Stage {
public:
    Stage(int &argc, char **argv, const sampleshop::SampleShop::Options &options = {})
        : application_(argc, argv)
        , shop_(options)
    {
        Program::prepareHeap();
        Files::setHome(home_.path());
        net::overrideReach(net::Reach::Wifi);
        if (!shop_.start())
            qFatal("The sample shop didn't start.");
        Configuration::overlay(Value::fromJson(shop_.settings()));
        window_.emplace(2).show();
    }

    ~Stage()
    {
        window_.reset();
        Program::finish();
    }

    sampleshop::SampleShop &shop() { return shop_; }

private:
    const QTemporaryDir home_;
    const QApplication application_;
    sampleshop::SampleShop shop_;
    std::optional<ui::desktop::PhoneWidget> window_;
};

// The longest time from one frame to the next that the main thread was at work, in the second after `work` has begun.
inline double longestFrame(const std::function<void()> &work)
{
    constexpr int Frames = 75;
    Samples frames;
    for (int frame = 0; frame < Frames; ++frame) {
        frames.measure([&] {
            if (frame == 0)
                work();
            Clock::advance(Clock::FrameSeconds);
            QApplication::processEvents();
        });
        QThread::msleep(8);
    }
    return frames.percentile(100);
}
