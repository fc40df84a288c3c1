/*
 * Supplies the discover pages with their topics and first posts, both from the same data. Topics
 * are read once and shared; posts are built anew on each call, with their times counted back from
 * `now`. Pictures are covers of catalogue items, given as paths.
 */
#include "sampleshop/state/posts.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/covers.h"
#include "sampleshop/data_files.h"
#include "sampleshop/json.h"

namespace sampleshop {

const QList<Topic> &topics()
{
    static const QList<Topic> all = [] {
        const Json file = dataJson("posts.json");
        QList<Topic> topics;
        for (const Json &line : listAt(file, "topics"))
            topics.append(
                { numberAt(line, "id"), textAt(line, "name"), textAt(line, "about"), textAt(line, "search") });
        return topics;
    }();
    return all;
}

const Topic *findTopic(Id id)
{
    // Points into the shared list, which lasts as long as the program.
    const auto topic = std::ranges::find(topics(), id, &Topic::id);
    return topic == topics().end() ? nullptr : &*topic;
}

QList<Post> openingPosts(Time now)
{
    const Json file = dataJson("posts.json");
    QList<Post> posts;
    for (const Json &line : listAt(file, "posts")) {
        // The first product shown is also the one the post is about; with none shown, `product`
        // becomes 0 and there are no photos.
        const QList<Id> shown = idsAt(line, "shows");
        Post &post = posts.emplace_back(Post {
            .topic = numberAt(line, "topic"),
            .author = textAt(line, "author"),
            .avatar = Covers::pathOf(catalogue().item(numberAt(line, "avatar")), "s"),
            .written = now - numberAt(line, "minutes") * Minute,
            .text = textAt(line, "text"),
            .product = shown.value(0),
            .likes = int(numberAt(line, "likes")),
        });
        // A lone product uses view 2 of its cover, several use view 1 each.
        for (const Id product : shown)
            post.photos += Covers::pathOf(catalogue().item(product), "h", shown.size() == 1 ? 2 : 1);
    }
    return posts;
}

}
