#include "app/sendings/sent_things.h"

Sent::Steps SentThings::opening(const QString &link)
{
    return [link] {
        open(link);
        waitForReplies();
    };
}

Sent::Steps SentThings::tapping(const QStringList &texts)
{
    return [texts] {
        for (const QString &text : texts)
            tap(text);
    };
}
