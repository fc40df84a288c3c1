/*
 * Finds the first row of the route table that fits a link, runs its opener and then writes the log
 * entry. The two actionForLinkURL() calls first settle which page and source the entry names, and
 * end in showViewControllerByCMSlink(). A link's state travels in a Trip, whose event the opener
 * may change before it is logged.
 */
#include "shell/links/router.h"

#include "core/logs/user_operate_log.h"
#include "core/support/data.h"
#include "shell/links/link_syntax.h"
#include "shell/links/routes.h"
#include "shell/login_presenter.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"

using VLFunction::checkStringValid;

QString Trip::operator[](const QString &key) const
{
    return VLFunction::getProperty(key, link);
}

void Trip::arrive(const std::function<void()> &open) const
{
    // Holds copies, since the window may run this after the router's local Trip is gone.
    const auto openInSight = [open, isAtHome = data.opensAtHome] {
        if (isAtHome)
            VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
        open();
    };
    ui::window().whenUncovered(Action<>::unowned(openInSight));
}

void Trip::push(const Ref<ui::ViewController> &screen, ui::Animated animated) const
{
    // The tab is looked up when this runs, so with opensAtHome the screen goes onto the Home tab
    // selected just before.
    arrive([=] { VLUIUtils::selectedTab()->push(screen, animated); });
}

bool Trip::requireLogin()
{
    if (VLUIUtils::isLogin())
        return true;
    // Keeps log() from counting this attempt; the repeat gets its event from the table again.
    event = LogEvent::None;
    const auto goOn = [link = link, data = data] { VLUIUtils::showViewControllerByCMSlink(link, data); };
    arrive([goOn] { VLUIUtils::whenLoggedIn(Action<>::unowned(goOn)); }); // What covered it may have been a login.
    return false;
}

bool Route::fits(const QString &link) const
{
    return std::ranges::any_of(prefixes,
        [&](const QString &prefix) { return match == Anywhere ? link.contains(prefix) : link.startsWith(prefix); });
}

static void log(const Trip &trip)
{
    const LinkData &data = trip.data;
    if (data.logPage == LogPage::None || trip.event == LogEvent::None)
        return;

    QStringList others;
    if (data.logPage == LogPage::PushMessage)
        others += UserOperateLog::assumbleMsgUserLogOthers(trip.link);
    if (checkStringValid(data.logOthers))
        others += data.logOthers;
    // An empty piece would leave a stray ";" in the joined text.
    others.removeAll(QString());
    UserOperateLog::addUserOperate(data.logPage, trip.event,
        { .special = data.sourceID, .addition = QString(trip.link).replace('&', '#'), .others = others.join(';') });
}

void VLUIUtils::actionForLinkURL(const QString &link, LinkData data)
{
    const LogPageData source = UserOperateLog::getLogPageDataFromClass(topScreen());
    actionForLinkURL(link, source.curSourceID, source.curLogPageNum, std::move(data));
}

void VLUIUtils::actionForLinkURL(const QString &link, const QString &curSourceID, LogPage curLogPageNum, LinkData data)
{
    if (checkStringValid(curSourceID))
        data.sourceID = curSourceID;
    // LogPage::None leaves a page that the data already names.
    if (curLogPageNum != LogPage::None)
        data.logPage = curLogPageNum;
    showViewControllerByCMSlink(link, data);
}

void VLUIUtils::showViewControllerByCMSlink(const QString &link, const LinkData &data)
{
    if (!checkStringValid(link) || !selectedTab())
        return;
    const QString routed = routedForm(link);
    const auto route = std::ranges::find_if(routes(), [&](const Route &route) { return route.fits(routed); });
    if (route == routes().end())
        return;

    Trip trip { routed, data, route->event };
    if (route->access != Route::LoggedIn || trip.requireLogin())
        route->open(trip);
    // Comes after the opener, which may have set the event to None or to a closer one.
    log(trip);
}
