/*
 * Answers for a customer's mailbox: news, switches for kinds of messages, unread marks and
 * discounts on wishes. News counts as seen by number, unread marks are removed one by one, and
 * discounts are worked out afresh at each call, with only the products already read being
 * remembered. Reading thus takes a different path for each: getNews moves the seen count that
 * checkNews subtracts, and readMessage removes the marks that countUnread adds up and notes the
 * products that getDiscounts shows as read.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/page.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/state/world.h"

#include <QDateTime>

// The message centre, the switches of push messages, and unread marks.

namespace sampleshop {

// Besides naming the types, this map decides which ones exist: the settings list its keys, and
// switchMessage refuses a type it lacks.
static const QMap<MessageType, QString> typeNames { { MessageType::Order, "订单状态提醒" },
    { MessageType::BackInStock, "收藏商品到货" }, { MessageType::PriceDrop, "收藏商品降价" },
    { MessageType::Answer, "客服回复" }, { MessageType::Club, "福利社消息" }, { MessageType::Promotion, "促销活动" } };

static Reply checkNews(World &world, const Call &call)
{
    const Mailbox &mailbox = world.customer(call).mailbox;
    // With 5 messages of which 3 were seen, 2 are new. The seen number is a plain count, so taking
    // messages out of the list without lowering it would make this wrong. A customer who has
    // switched personal news off is told of none.
    const qsizetype count = mailbox.wantsPersonal ? mailbox.messages.size() - mailbox.seen : 0;
    return Reply::ok({ { "hasNew", { { "person", count } } } });
}

// The message centre reads its dates in UTC+8, wherever the client is.
static QString shopTimeText(Time time)
{
    // The second 0, for example, reads "1970-01-01 08:00:00".
    return QDateTime::fromSecsSinceEpoch(time).toOffsetFromUtc(8 * Hour).toString("yyyy-MM-dd HH:mm:ss");
}

static Reply getNews(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const auto shape = [&](const Message &message) {
        return Json { { "id", idText(message.id) }, { "title", message.title },
            { "content", filledIn(viewer, message.content) }, { "jump", message.link },
            { "creation_date", shopTimeText(message.sent) }, { "template_id", "1" } };
    };
    // Announcements are open to everyone, which is why the action itself does not demand a login
    // and the personal branch below checks for one.
    if (!call.flag("type"))
        return Reply::ok({ { "data", { { "public", listOf(world.announcements, shape) } } } });
    if (!viewer.customer)
        return Reply::error(Code::LoginNeeded, "请先登录");
    Mailbox &mailbox = world.customer(call).mailbox;
    // Fetching the personal news is what marks it as seen, all of it at once.
    mailbox.seen = mailbox.messages.size();
    return Reply::ok({ { "data", { { "person", listOf(mailbox.messages, shape) } } } });
}

static Reply switchNews(World &world, const Call &call)
{
    Mailbox &mailbox = world.customer(call).mailbox;
    // A "set" that lacks the type or the status falls through to the refusal below. Both a
    // complete "set" and a "get" answer with the state of both switches.
    if (call.text("act") == "set" && call.has("type") && call.has("status"))
        (call.flag("type") ? mailbox.wantsPersonal : mailbox.wantsAnnouncements) = call.flag("status");
    else if (call.text("act") != "get")
        return Reply::refuse("设置失败");
    return Reply::ok(
        { { "status", { { "person", mailbox.wantsPersonal }, { "public", mailbox.wantsAnnouncements } } } });
}

static Reply getMessageSettings(World &world, const Call &call)
{
    // Only the types switched off are stored, so a type counts as on until the customer mutes it.
    const QList<MessageType> &muted = world.customer(call).mailbox.muted;
    const auto shape = [&](MessageType type) {
        return Json { { "id", idText(Id(type)) }, { "type_name", typeNames[type] },
            { "switch", int(!muted.contains(type)) } };
    };
    return Reply::ok({ { "settings_list", listOf(typeNames.keys(), shape) } });
}

static Reply switchMessage(World &world, const Call &call)
{
    const auto type = MessageType(call.number("message_type_id"));
    if (!typeNames.contains(type))
        return Reply::refuse("没有这种消息");
    QList<MessageType> &muted = world.customer(call).mailbox.muted;
    // Removing first keeps a type from standing in the list twice when it is muted again. For
    // switching on, the removal is all there is to do.
    muted.removeAll(type);
    if (!call.flag("switch"))
        muted.append(type);
    return Reply::ok();
}

// An id of 0 stands for all.
static Reply readMessage(World &world, const Call &call)
{
    const auto fits = [&](const char *name, Id id) { return call.id(name) == 0 || call.id(name) == id; };
    // Only the message and the relation can be left open by a 0; the type has to match. A message
    // id of 0 with relation 7 removes each mark of that type that belongs to relation 7.
    world.customer(call).mailbox.unread.removeIf([&](const UnreadMark &mark) {
        return call.id("message_type_id") == Id(mark.type) && fits("msg_id", mark.id)
            && fits("relation_id", mark.relation);
    });
    constexpr MessageType Discounts[] = { MessageType::BackInStock, MessageType::PriceDrop, MessageType::Promotion };
    // The discount list is rebuilt at each call, so having read an entry is remembered by its
    // product, which the client sends as the relation.
    if (std::ranges::count(Discounts, MessageType(call.number("message_type_id"))))
        world.customer(call).mailbox.readDiscounts.append(call.id("relation_id"));
    if (call.id("message_type_id") == Id(MessageType::Order)) {
        for (Package *package : findOrdered(world.customer(call), call.id("relation_id")).packages)
            package->isUnread = false;
    }
    return Reply::ok();
}

static Reply countUnread(World &world, const Call &call)
{
    // Marks are gathered by link. Links a, a and b give the counts 2 and 1, and the total sent
    // along is 2, the number of links and not of marks. Without a login both the list and the
    // total are empty.
    QMap<QString, int> counts;
    if (const Customer *customer = world.caller(call)) {
        for (const UnreadMark &mark : customer->mailbox.unread)
            ++counts[mark.link];
    }
    const auto shape = [&](const QString &link) {
        return Json { { "link_url", link }, { "unread_count", counts[link] } };
    };
    return Reply::ok({ { "msg_data", listOf(counts.keys(), shape) }, { "msg_data_count", counts.size() } });
}

// The wishes that are back in stock, cheaper than they usually are, or part of a promotion.
static Reply getDiscounts(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const Mailbox &mailbox = viewer.customer->mailbox;
    // This quote leaves the viewer out, so it serves as the measure for what the viewer would pay.
    const auto usualPrice = [](const Item &item) { return Pricing::quote(item, 0, {}).sale; };
    QList<std::pair<Item, MessageType>> news;
    for (const Wish &wish : viewer.customer->wishes) {
        const Item item = catalogue().item(wish.product);
        // The first reason that fits wins, so a wish is listed once at most. One that is both back
        // in stock and cheaper appears only as back in stock.
        if (mailbox.restocked.contains(item.id()))
            news.append({ item, MessageType::BackInStock });
        else if (viewer.quote(item).pay() < usualPrice(item))
            news.append({ item, MessageType::PriceDrop });
        else if (!world.promotionsOf(*item.product).isEmpty())
            news.append({ item, MessageType::Promotion });
    }
    // The product's id serves as the id of the entry and as its relation, by which readMessage
    // later marks it as read. The date of validity is always three days ahead of the call, so it
    // moves along from day to day.
    const auto shape = [&](const std::pair<Item, MessageType> &entry) {
        const Item &item = entry.first;
        return Json { { "id", idText(item.id()) }, { "cust_id", idText(viewer.customer->id) },
            { "message_type_id", idText(Id(entry.second)) }, { "relation_id", idText(item.id()) },
            { "is_read", int(mailbox.readDiscounts.contains(item.id())) }, { "img_url", viewer.picture(item) },
            { "product_name", item.product->name }, { "added_price", yuanText(usualPrice(item)) },
            { "new_price", yuanText(viewer.quote(item).pay()) },
            { "vaild_date", dateText(world.now() + 3 * Day) + " 23:59:59" } };
    };
    const Paging paging(news.size(), call.number("page"), call.number("page_size"));
    return Reply::ok({ { "pagedata", paging.shapeB() }, { "discount_list", listOf(paging.of(news), shape) } });
}

static const Area messages {
    { "news_notification_check", Method::Get, {}, Login::Needed, checkNews },
    { "news_notification_get", Method::Get, { required("type", Kind::Flag) }, Login::Optional, getNews },
    { "news_notification_switch", Method::Get,
        { required("act"), optional("type", Kind::Flag), optional("status", Kind::Flag) }, Login::Needed, switchNews },
    { "get_message_settings", Method::Get, {}, Login::Needed, getMessageSettings },
    { "switch_message", Method::Get, { required("message_type_id", Kind::Id), required("switch", Kind::Flag) },
        Login::Needed, switchMessage },
    { "read_message", Method::Get,
        { required("message_type_id", Kind::Id), required("msg_id", Kind::Id), required("relation_id", Kind::Id) },
        Login::Needed, readMessage },
    { "get_cms_message_count", Method::Get, { required("pageid", Kind::Number) }, Login::Optional, countUnread },
    { "get_message_discount", Method::Get, { required("page", Kind::Number), required("page_size", Kind::Number) },
        Login::Needed, getDiscounts },
};

}
