/*
 * Treats links as plain text: cuts them at fixed signs and brings them into the form that the
 * router compares with its prefixes.
 */
#include "shell/links/link_syntax.h"

#include "core/support/data.h"

#include <QRegularExpression>

namespace VLUIUtils {

static QStringList ticketPieces(const QString &link)
{
    return link.section("://", 1).split('|');
}

QString getParameterInLinkUrl(const QString &link)
{
    return link.split("://").value(1, "");
}

QString getTicketIdFormLinkURL(const QString &link)
{
    return ticketPieces(link).first().split('=').value(1);
}

QString getLotteryIdFormLinkURL(const QString &link)
{
    const QString id = ticketPieces(link).value(1);
    return id.isEmpty() ? QString() : id;
}

bool shouldChangeToLowerCaseForURL(const QString &link)
{
    return VLFunction::checkStringValid(link) && !link.startsWith("http://") && !link.startsWith("https://")
        && !link.startsWith("share://");
}

QString routedForm(const QString &link)
{
    // Takes line breaks off both ends and leaves those within.
    static const QRegularExpression outerNewlines(R"(\A\v+|\v+\z)");
    return shouldChangeToLowerCaseForURL(link) ? link.toLower().remove(outerNewlines) : link;
}

}
