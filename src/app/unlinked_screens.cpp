#include "app/unlinked_screens.h"

#include "shell/login_presenter.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"

namespace UnlinkedScreens {
namespace {

enum class For { Anybody, Customers };

struct Row {
    const char *name;
    For whom;
    void (*open)();
};

template <class Screen, class... Args>
void push(Args &&...args)
{
    VLUIUtils::selectedTab()->push(make<Screen>(std::forward<Args>(args)...));
}

const std::initializer_list<Row> Rows = {
    // Promotions.

    // Lists and products.

    // Settlement.

    // Orders and addresses.

    // Wallet and welfare club.

    // Magazines and lottery.

    // For developers.
};

}

QStringList names()
{
    QStringList names;
    for (const Row &row : Rows)
        names += row.name;
    return names;
}

void show(const QString &name)
{
    const auto row = std::ranges::find(Rows, name, [](const Row &row) { return QString(row.name); });
    if (row == Rows.end())
        return;
    if (row->whom == For::Customers)
        VLUIUtils::whenLoggedIn(Action<>::unowned(row->open));
    else
        row->open();
}

}
