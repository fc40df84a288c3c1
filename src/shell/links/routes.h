#pragma once

#include "shell/links/link_data.h"
#include "ui/screens/navigation_controller.h"

// One link on its way.
struct Trip {
    QString link; // As it is logged.
    const LinkData &data;
    Ref<ui::NavigationController> tab; // The selected one.
    LogEvent event;

    QString operator[](const QString &key) const; // A parameter of the link.
    void push(const Ref<ui::ViewController> &screen, ui::Animated animated = ui::Animated::Yes) const;
    bool
    requireLogin(); // If nobody is logged in: asks for that, routes the link again afterwards, and logs nothing now.
};

// One row of the scheme table.
struct Route {
    enum Access { Anybody, LoggedIn, InPlace }; // The last opens no screen, so what covers the window may stay.
    enum Match { Beginning, Anywhere };

    QStringList prefixes;
    Access access;
    LogEvent event;
    void (*open)(Trip &);
    Match match = Beginning;

    bool fits(const QString &link) const;
};

const QList<Route> &routes(); // In the order in which they are tried.
