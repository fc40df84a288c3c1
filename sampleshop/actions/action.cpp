/*
 * Keeps one map of actions by name, which Areas fill and findAction reads.
 */
#include "sampleshop/actions/action.h"

namespace sampleshop {

static QMap<QString, Action> &table()
{
    // Built on first use, so that static Areas can enter their actions whichever source file is
    // initialised first.
    static QMap<QString, Action> actions;
    return actions;
}

Area::Area(std::initializer_list<Action> actions)
{
    for (const Action &action : actions) {
        if (table().contains(action.name))
            qFatal("The action %s stands in two areas", qPrintable(action.name));
        table().insert(action.name, action);
    }
}

const Action *findAction(const QString &name)
{
    const auto found = table().constFind(name);
    return found == table().cend() ? nullptr : &*found;
}

QStringList actionNames()
{
    return table().keys();
}

}
