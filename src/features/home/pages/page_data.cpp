/*
 * Reads CMS replies as raw values by path. firstComponent serves shareLink, which serves
 * makeShareButton; a null link passes along, so a page without an offer gets no button.
 * withClientQuery stands apart and returns the data with client details added to a web address
 * inside it.
 */
#include "features/home/pages/page_data.h"

#include "base/text.h"
#include "core/request/identity.h"
#include "core/request/service_call.h"
#include "core/support/data.h"
#include "shell/links/router.h"

Value firstComponent(const Value &pageData, CmsKind kind)
{
    for (const Value &component : pageData["ret"].elements()) {
        if (kindOf(component) == kind)
            return component;
    }
    return {};
}

QString shareLink(const Value &pageData)
{
    const Value offer = firstComponent(pageData, CmsKind::ShareData).at("content.value.0");
    if (!offer)
        return {};
    QStringList pairs;
    const auto append = [&](const QString &key, const QString &value) {
        // Empty fields are left out, so an offer may come down to its title alone.
        if (!value.isEmpty())
            pairs.append(key + '=' + escapeValue(value));
    };
    const QString title = offer["share_title"].text();
    append("link", offer["share_url"].text());
    append("icon", offer["share_icon"].text());
    append("title", title.isEmpty() ? "分享" : title);
    return "share://" + pairs.join('&');
}

Ref<ui::Button> makeShareButton(const Value &pageData, double width)
{
    const QString link = shareLink(pageData);
    // Null means no offer at all: with an offer the link has at least its scheme and a title.
    if (link.isNull())
        return {};
    const auto button = make<ui::Button>(QRectF(0, 0, width, 40));
    button->setImage("share");
    button->on(ui::Tapped, { button.get(), [link] { VLUIUtils::actionForLinkURL(link); } });
    return button;
}

Value withClientQuery(const Value &pageData)
{
    constexpr auto Path = "ret.0.content.value.0.h5_url";
    QString url = pageData.at(Path).text();
    // Data without an address comes back unchanged.
    if (url.isEmpty())
        return pageData;

    const QString permanentId = Client::permanentId();
    // A permanent id of a single character counts as missing and is passed as empty.
    const QByteArray query = formBody({ { "udid", Utilities::vlUniqueIdentifier() },
        { "client_version", Client::version() }, { "union_id", Client::channel() }, { "user_client", Client::kind() },
        { "timestamp", Client::timestamp() }, { "permanent_id", permanentId.size() > 1 ? permanentId : QString() } });
    const QString beforeFragment = url.section('#', 0, 0);
    // The query must stand before the fragment, or it would become part of it. With Q as the
    // query, a?b=1#c becomes a?b=1&Q#c, and a#c becomes a?Q#c.
    url.insert(beforeFragment.size(), (beforeFragment.contains('?') ? "&" : "?") + QString::fromUtf8(query));
    return VLFunction::insertAnObjet(url, pageData, Path);
}
