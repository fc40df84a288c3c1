/*
 * Sorts links by their scheme and passes each to whatever can take it. open() asks canOpen()
 * first, then lets handOver() try the routes in a fixed order: a configured program, a web app,
 * the desktop, the phone's dialler. A link that went through is added to the shared record; one
 * that did not raises a notice instead.
 */
#include "device/apps.h"

#include "base/configuration.h"
#include "base/notices.h"
#include "base/text.h"
#include "device/desktop.h"
#include "device/stand_ins.h"

#include <QDesktopServices>
#include <QProcess>
#include <QRegularExpression>
#include <QUrl>

namespace device {

// It begins with a letter, so no program can take a link for an option.
static QString schemeOf(const QString &link)
{
    static const QRegularExpression scheme("^([A-Za-z][A-Za-z0-9+.-]*):");
    // Lower case lets "HTTPS:" match the lists below. Without a match the result is empty, which
    // canOpen() refuses.
    return scheme.match(link).captured(1).toLower();
}

static bool isForDesktop(const QString &scheme)
{
    return scheme == "http" || scheme == "https" || scheme == "mailto";
}

static bool isForPhone(const QString &scheme)
{
    return scheme == "tel" || scheme == "telprompt";
}

// The program and its arguments. Empty if none is listed.
static QStringList commandFor(const QString &scheme)
{
    return QProcess::splitCommand(Configuration::value("device.programs")[scheme.toUtf8()].text());
}

// Its "page" and "sender". Absent if none is listed.
static Value webAppFor(const QString &link)
{
    // The first entry that fits wins, and one without a page is passed over.
    for (const auto &[beginning, app] : Configuration::value("device.web_apps").entries()) {
        if (link.startsWith(QString::fromUtf8(beginning)) && !app["page"].text().isEmpty())
            return app;
    }
    return {};
}

static QString numberOf(const QString &link)
{
    const QString number = link.section(':', 1).remove('/');
    const QString plain = unescape(number);
    return plain.isNull() ? number : plain;
}

bool canOpen(const QString &link)
{
    const QString scheme = schemeOf(link);
    if (isForPhone(scheme))
        return StandIns::allowsCalls();
    return !scheme.isEmpty()
        && (isForDesktop(scheme) || standInState().installedSchemes.contains(scheme) || !commandFor(scheme).isEmpty()
            || webAppFor(link));
}

static bool handOver(const QString &link)
{
    const QString scheme = schemeOf(link);
    // The link goes last, as one argument of its own, after those from the setting.
    if (const QStringList command = commandFor(scheme); !command.isEmpty())
        return QProcess::startDetached(command.first(), command.sliced(1) << link);
    if (const Value app = webAppFor(link)) {
        // Keeps all that follows the first "?", so "x?a=1?b" hands on "a=1?b".
        const QString address = app["page"].text() + '?' + link.section('?', 1);
        notify(StandIns::willOpenWebApp, Value::dictionary({ { "address", address }, { "sender", app["sender"] } }));
        return true;
    }
    if (isForDesktop(scheme) && hasDesktop()) // No browser would find a host that is reserved as invalid.
        return !QUrl(link).host().endsWith(".invalid") && QDesktopServices::openUrl(QUrl(link));
    if (isForPhone(scheme))
        notify(StandIns::willDial, numberOf(link));
    // Also reached by an installed scheme without a route, and by a web link without a desktop:
    // both count as opened and are only recorded.
    return true;
}

bool open(const QString &link)
{
    if (!canOpen(link) || !handOver(link)) {
        notify(StandIns::couldNotOpen, link.section('?', 0, 0).section('#', 0, 0)); // A query may hold a secret.
        return false;
    }
    standInState().record.append(link);
    return true;
}

}
