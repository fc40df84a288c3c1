#pragma once

#include "sampleshop/http/reply.h"

namespace sampleshop {

// A piece of a page. Text that becomes one is escaped, so what a customer has typed can't turn into markup.
class Html {
public:
    Html() = default;
    Html(const QString &text);
    static Html raw(const QString &markup);

    // The file data/pages/<name>.html, with each {{key}} replaced. Scripts take their values from attributes.
    static Html from(const QString &name, const QMap<QString, Html> &values = {});

    const QString &markup() const { return markup_; }
    Html &operator+=(const Html &more);

private:
    QString markup_;
};

// The part of a page whose forms are posted in the background, with `caller` in front of their fields. The JSON reply
// may bring an error or "news" to show, "html" in place of the part, and a "link" to open. The "data-unanswered"
// of a form or its button is said when no reply comes; a form with "data-on-return" is sent whenever the page shows
// again, and stands in for the element before it until the reply comes.
Html livePart(const Html &body, const QString &caller = {});

struct Page {
    QString title;
    Html body;
    QString backLink = {}; // With one the page has a header of its own; without, it lies under the client's bar.
};

Reply pageReply(const Page &page); // In the shop's frame, with data/pages/style.css and common.js.

}
