#pragma once

#include "net/reach.h"
#include "ui/screens/application.h"

#include <QSizeF>
#include <QStringList>

#include <optional>

namespace ui::desktop {

// What the command line asks for.
struct Options {
    static Options parse(const QStringList &arguments); // The first is the program.
    static QString help(const QString &program);

    QString problem; // Why the command line can't be followed, as a sentence. Empty if it can.
    bool wantsHelp = false;
    bool isVerbose = false;
    bool outlasts = false;
    QString home;
    QStringList configurations;
    std::optional<QSizeF> screen;
    std::optional<double> zoom;
    std::optional<net::Reach> network;
    Arrival arrival;
};

Value readPush(const QString &path); // Absent unless the file holds a JSON dictionary.

}
