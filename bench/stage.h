#pragma once

#include "base/configuration.h"
#include "base/files.h"
#include "base/program.h"
#include "net/reach.h"
#include "sampleshop/sample_shop.h"
#include "ui/desktop/phone_widget.h"

#include <QApplication>
#include <QTemporaryDir>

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
