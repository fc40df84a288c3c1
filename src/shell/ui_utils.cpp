/*
 * Small helpers for screens that don't hold the tab bar controller themselves: they look it up,
 * and do nothing if it is missing. Two plain queries, about the device and about dates, stand
 * beside them.
 */
#include "shell/ui_utils.h"

#include "base/text.h"
#include "device/profile.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"

#include <QLocale>

void VLUIUtils::showSearchResultViewController(const QString &keyword)
{
    // Comes first: only after the pop is the tab's first screen the top one that the cast can
    // find.
    tabBarSelectIndex(Tab::Search, Stack::PopToRoot);
    if (auto *const search = dynamic_cast<SearchScreen *>(topScreen()))
        search->showSearchResultViewController(keyword);
}

void VLUIUtils::setVlTabBarHidden(ui::ViewController &screen, bool hidden, double seconds)
{
    VLTabBarController *const tabs = VLTabBarController::current();
    if (!tabs || !screen.navigationController() || screen.navigationController()->parent() != tabs)
        return;
    if (seconds > 0)
        ui::animate(seconds, [&] { tabs->setTabBarHidden(screen, hidden); });
    else
        tabs->setTabBarHidden(screen, hidden);
}

bool VLUIUtils::checkIsFastDevice()
{
    const device::Profile &phone = device::profile();
    // A screen of 568 by 320 passes; 480 by 320 is exactly 1.5 and doesn't, save for the named
    // model.
    return phone.screen.height() > 1.5 * phone.screen.width() || phone.model == "iPhone4,1";
}

QString VLUIUtils::getElement(DateElement element, const QString &text, const QString &format)
{
    // In the order of DateElement. Month of "2015-03-09 08:05:00" gives "3", Minute gives "5".
    static const QStringList patterns { "yyyy", "M", "d", "H", "m", "s" };
    const QDateTime date = dateFrom(text, format);
    const QString pattern = patterns.value(int(element));
    return date.isValid() && !pattern.isNull() ? QLocale::c().toString(date, pattern) : QString();
}
