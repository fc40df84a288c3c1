/*
 * Shows the customers' posts as cards on one page, and a plain page for those who follow a shared
 * link. discoverPage checks the address before anything is shown: a refusal goes to the journal
 * and is answered with 403. Otherwise discoverReply selects the posts by action and topic, and
 * postCard draws each one along with its link for sharing.
 */
#include "sampleshop/checks/identity.h"
#include "sampleshop/checks/journal.h"
#include "sampleshop/pages/page.h"
#include "sampleshop/routes.h"
#include "sampleshop/state/guarded_world.h"

#include <QUrl>

// The customers' posts: all of them, a topic's ("action=list"), or one's own ("action=mine"). The client takes the word
// "login" in any address as a wish to log in, so it stands only where that is meant.

namespace sampleshop {

// Without an action, the check of the client is enough. With one, the signature is checked as
// well.
static std::optional<Refusal> checkDiscoverAddress(const Request &request, Time now)
{
    if (const auto refusal = checkClient(request); refusal || !request.has("action"))
        return refusal;
    // The client reloads a page with the address that it has, however old that is by then.
    const auto refusal = checkSignature(request, request.action(), request.value("udid"), now);
    return refusal && refusal->code != Code::BadTime ? refusal : std::nullopt;
}

static QString ageText(Time age)
{
    // Whole units, rounded down: 119 seconds are one minute. A post dated slightly ahead has a
    // negative age and also counts as just written.
    if (age < Minute)
        return "刚刚";
    if (age < Hour)
        return QString("%1 分钟前").arg(age / Minute);
    return age < Day ? QString("%1 小时前").arg(age / Hour) : QString("%1 天前").arg(age / Day);
}

static QString shareLinkOf(const Post &post, const QString &root)
{
    const auto escaped = [](const QString &text) { return QString(QUrl::toPercentEncoding(text)); };
    // The author's name can hold any word, and percent-encoding leaves plain letters as they are,
    // so this one has to be cut out here.
    const QString title = QString("%1在 Velora 的分享").arg(post.author).remove("login");
    // All three go in with one call. Escaped text is full of percent signs and digits, such as
    // "%20", which a second call would take for places to fill.
    return QString("share://title=%1&link=%2&icon=%3")
        .arg(escaped(title), escaped(root + "/m/iwant_shared.html"),
            post.photos.isEmpty() ? QString() : escaped(root + post.photos.first()));
}

static Html postCard(const Post &post, Time now, const QString &root)
{
    Html photos;
    for (const QString &photo : post.photos)
        photos += Html::from("discover/photo", { { "picture", photo } });
    return Html::from("discover/post",
        { { "avatar", post.avatar }, { "author", post.author }, { "age", ageText(now - post.written) },
            { "topic_id", idText(post.topic) }, { "topic", findTopic(post.topic)->name }, { "text", post.text },
            { "photos", photos }, { "likes", post.likes ? QString("%1 人喜欢").arg(post.likes) : QString() },
            { "product", post.product ? Html::from("discover/product", { { "id", idText(post.product) } }) : Html() },
            { "share", shareLinkOf(post, root) } });
}

static Reply discoverReply(World &world, const Call &call)
{
    const bool isOwn = call.request.action() == "mine";
    // A missing or unknown topic gives null. The page then lists all posts, under the heading of
    // the first topic.
    const Topic *const asked = findTopic(call.id("topic_id"));
    const Topic &topic = asked ? *asked : topics().first();
    const Customer *const customer = world.caller(call);

    Html posts;
    for (const Post &post : std::as_const(world.posts)) {
        // One's own posts are chosen by customer alone, whatever the topic. A guest matches none
        // of them and so gets the guest's text below.
        if (isOwn ? customer && post.customer == customer->id : !asked || post.topic == asked->id)
            posts += postCard(post, world.now(), call.root());
    }
    if (posts.markup().isEmpty())
        posts = Html::from(isOwn && !customer ? "discover/guest" : "discover/empty");

    const Html body = Html::from("discover/page",
        { { "topic_id", idText(topic.id) }, { "topic", topic.name }, { "about", topic.about },
            { "keyword", topic.keyword }, { "posts", posts } });
    // From one's own posts or a topic, the way back leads to all posts; from there it leads out of
    // the page.
    return pageReply({ isOwn ? "我的发布"
            : asked          ? "话题"
                             : "发现",
        body, isOwn || asked ? "/m/iwant.php" : "back://" });
}

static Reply discoverPage(const Visit &visit)
{
    return visit.world.with([&](World &world) {
        const auto refusal = checkDiscoverAddress(visit.request, world.now());
        if (!refusal)
            return discoverReply(world, Call(visit.request));
        visit.journal.complain(visit.request, refusal->reason);
        return Reply::failure(403);
    });
}

// A signed address names the device twice.
static const Route discoverSite("/m/iwant.php", discoverPage,
    { optional("action"), optional("topic_id", Kind::Id), required("user_client"), required("client_version"),
        { .name = "udid", .isRequired = true, .mayBeRepeated = true }, required("union_id"), optional("permanent_id"),
        optional("token_id"), optional("time_code"), optional("timestamp", Kind::Number) });

// Where a shared post leads those who have no client.
static const Route sharedPost("/m/iwant_shared.html", [](const Visit &) {
    return pageReply({ "发现", Html::from("discover/shared") });
});

}
