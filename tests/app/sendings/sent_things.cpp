/*
 * Makes the steps that several tables share; links and texts are copied, because the steps run
 * much later.
 */
#include "app/sendings/sent_things.h"

Sent::Steps SentThings::opening(const QString &link)
{
    return [link] {
        open(link);
        waitForReplies();
    };
}

void SentThings::addBook()
{
    open("addcart://pid=1401");
}

Sent::Steps SentThings::tapping(const QStringList &texts)
{
    return [texts] {
        for (const QString &text : texts)
            tap(text);
    };
}
