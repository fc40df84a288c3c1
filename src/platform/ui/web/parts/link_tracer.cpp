#include "ui/web/parts/link_tracer.h"

#include "ui/web/parts/engine_page.h"

namespace ui::web {

void LinkTracer::documentDidBegin(const QString &address, bool announcesAll)
{
    *this = {};
    page_ = address;
    announcesAll_ = announcesAll;
}

// A blank frame is filled by whoever made it.
void LinkTracer::didAllowInFrame(const QString &address)
{
    if (!address.startsWith("about:") && !frames_.contains(address))
        frames_.append(address);
}

LinkSource LinkTracer::sourceOf(const Question &question)
{
    using enum LinkSource::Way;
    if (question.isInFrame)
        return { Frame, frames_ + QStringList(page_), true };

    const bool followsDeparture = departures_ > 0;
    departures_ -= followsDeparture;
    if (announced_.removeOne(question.link))
        return sourceInPage();

    const QStringList requested = requested_.isNull() ? QStringList() : QStringList(requested_);
    if (question.cause == Question::OwnLoad) // No page can pass for the program.
        return { Redirect, requested };
    if (followsDeparture || requested.isEmpty())
        return { Frame, frames_ + QStringList(page_) + requested };

    // A page that wants to could have made us miss a departure, with the help of a frame.
    const bool mayBePage = !announcesAll_ || !frames_.isEmpty();
    return { Redirect, mayBePage ? requested + QStringList(page_) : requested };
}

}
