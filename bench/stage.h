#pragma once

#include "base/configuration.h"
#include "base/files.h"
#include "base/program.h"
#include "net/reach.h"
#include "sampleshop/sample_shop.h"
#include "ui/views/frame.h"

#include <QApplication>
#include <QTemporaryDir>

// What a benchmark against the sample shop plays on: Qt, a fresh home, and a running shop that the client is pointed
// at.
class Stage {
public:
    Stage(int &argc, char **argv, const sampleshop::SampleShop::Options &options = {})
        : application_(argc, argv)
        , shop_(options)
    {
        Files::setHome(home_.path());
        net::overrideReach(net::Reach::Wifi);
        if (!shop_.start())
            qFatal("The sample shop didn't start.");
        Configuration::overlay(Value::fromJson(shop_.settings()));
        ui::Frame::setPresenter(Action<const QRegion &>::unowned([](const QRegion &) {})); // Or nothing is painted.
    }

    ~Stage() { Program::finish(); }

    sampleshop::SampleShop &shop() { return shop_; }

private:
    const QTemporaryDir home_;
    const QApplication application_;
    sampleshop::SampleShop shop_;
};
