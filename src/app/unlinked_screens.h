#pragma once

#include <QStringList>

// The screens that nothing in the client opens. `./run --show NAME` and the device menu do, with arguments that fit the
// sample shop. No link, page or push may lead here: some of these screens believe whatever they are given.
namespace UnlinkedScreens {

QStringList names();
void show(const QString &name); // On the selected tab, after a login if the screen needs one.

}
