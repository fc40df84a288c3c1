/*
 * Collects the links that the shop's replies contain, and the messages of its refusals, while the
 * replies pass by unchanged. Each reply is searched to its depths, and linkIn() decides by field
 * name and text what counts as a link. Both lists are handed over and emptied under the mutex that
 * guards the reading.
 */
#include "app/monkey/served_links.h"

#include "sampleshop/json.h"

#include <QRegularExpression>

using sampleshop::Json;

// Null if that field leads nowhere.
static QString linkIn(const QString &key, QString text)
{
    static const QRegularExpression link(R"(\A[\w-]+://)"), number(R"(\A-?\d*\z)"), picture(R"(\.(jpg|png)\z)");
    static const QMap<QString, QString> linksById { { "page_id", "cmsbaseview://" }, { "product_id", "product://pid=" },
        { "apply_id", "local_coupon://apply_id=" } };

    if (text.contains(number))
        return linksById.contains(key) && text.toLongLong() != 0 ? linksById[key] + text : QString();
    if (key == "goto_page" && text.contains('=')) // Of a task.
        return text.replace("cms=", "cms://page_id=").replace("product=", "product://pid=");
    const bool isMeantAsLink = key.endsWith("link_url") || key == "jump"; // So also a misspelt one is found.
    return isMeantAsLink || (text.contains(link) && !text.contains(picture)) ? text : QString();
}

void ServedLinks::listenTo(sampleshop::SampleShop &shop)
{
    const auto readAlong = [this](Json &reply) {
        namespace Code = sampleshop::Code;
        const std::scoped_lock lock(mutex_);
        if (const int code = reply["errorCode"]; code != 0 && code != Code::Nothing && code != Code::LoginNeeded)
            refusals_.append(reply["errorMsg"].get<QString>());
        read(reply, {});
    };
    shop.on("/index.php").edit(readAlong).always();
}

// Takes no lock itself, since it calls itself: the caller must hold the mutex.
void ServedLinks::read(const Json &part, const QString &key)
{
    if (part.is_structured()) {
        // Beside these fields page_id tells which page this is, not where it leads.
        const bool namesOwnPage = part.contains("component_id") || part.contains("page_name_show");
        for (const auto &[name, inner] : part.items()) {
            if (name != "page_id" || !namesOwnPage)
                read(inner, QString::fromStdString(name));
        }
    } else if (part.is_string()) {
        if (const QString link = linkIn(key, part.get<QString>()); !link.isEmpty() && !known_.contains(link)) {
            known_.insert(link);
            new_.append(link);
        }
    }
}

QStringList ServedLinks::takeNew()
{
    const std::scoped_lock lock(mutex_);
    // Known links stay remembered, so none is handed out twice.
    return std::exchange(new_, {});
}

QStringList ServedLinks::takeRefusals()
{
    const std::scoped_lock lock(mutex_);
    return std::exchange(refusals_, {});
}
