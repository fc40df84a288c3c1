#pragma once

#include "ui/web/link_source.h"

namespace ui::web {

struct Question;

// Works out who is behind a navigation. The engine names nobody: it calls a redirect by the cause of the first request,
// a script's jump a redirect, and a frame's link for the whole page the page's own. So the companion tells of each
// departure before the engine asks, and only what nobody has announced is a server's redirect.
class LinkTracer {
public:
    void documentDidBegin(const QString &address, bool announcesAll);
    void pageDidAnnounce(const QString &link) { announced_.append(link); }
    bool hasAnnouncement() const { return !announced_.isEmpty(); } // That no question has followed yet.
    void somebodyWillLeave() { ++departures_; } // The page, a frame or the program.
    void didRequest(const QString &address) { requested_ = address; } // For the whole page; also after a redirect.
    bool awaitsDocument() const { return !requested_.isNull(); } // None has begun since that request.
    void didAllowInFrame(const QString &address);

    LinkSource sourceOf(const Question &question); // Once for each question.
    LinkSource sourceOfWindow() const { return { LinkSource::Way::NewWindow, frames_ + QStringList(page_) }; }
    LinkSource sourceInPage() const { return { LinkSource::Way::Page, { page_ } }; }

private:
    QString page_; // The document whose scripts run. The engine's own address changes before that has gone.
    bool announcesAll_ = true;
    QStringList announced_;
    int departures_ = 0; // Those that no question has accounted for.
    QString requested_;
    QStringList frames_; // All that they have ever loaded in this document.
};

}
