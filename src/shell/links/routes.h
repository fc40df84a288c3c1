#pragma once

#include "shell/links/link_data.h"
#include "ui/screens/view_controller.h"

// One link on its way.
struct Trip {
    QString link; // As it is logged.
    LinkData data; // A copy: the link may close the screen that has opened it.
    LogEvent event;

    QString operator[](const QString &key) const; // A parameter of the link.

    // Whatever opens a screen or leads to one does so in here, once nothing covers the window. A link that doesn't come
    // so far leaves all as it is.
    void arrive(const std::function<void()> &open) const;
    void push(const Ref<ui::ViewController> &screen, ui::Animated animated = ui::Animated::Yes) const;

    // If nobody is logged in: asks for that, routes the link again afterwards, and logs nothing now.
    bool requireLogin();
};

// One row of the scheme table.
struct Route {
    enum Access { Anybody, LoggedIn };
    enum Match { Beginning, Anywhere };

    QStringList prefixes;
    Access access;
    LogEvent event;
    void (*open)(Trip &);
    Match match = Beginning;

    bool fits(const QString &link) const;
};

const QList<Route> &routes(); // In the order in which they are tried.
