/*
 * Accepts new posts for the discover topics and answers the client's question about news in the
 * bargain channel. A post passes its checks on topic, length and photos before anything is stored;
 * then its photos are kept and it goes to the front of world.posts.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/covers.h"
#include "sampleshop/json.h"
#include "sampleshop/state/photos.h"
#include "sampleshop/state/world.h"

// New posts, which pages/discover_site.cpp shows, and the dot on the discover list.

namespace sampleshop {

static Reply addPost(World &world, const Call &call)
{
    constexpr int LongestText = 500;
    constexpr int MostPhotos = 6;
    constexpr int LargestPhoto = 2'048'000;
    constexpr Id UsualAvatar = 1909;

    // Without a topic_id the post goes to the first topic, so topics() must not be empty. An id
    // that finds no topic is refused instead of falling back to the first.
    const Topic *topic = call.has("topic_id") ? findTopic(call.id("topic_id")) : &topics().first();
    if (!topic)
        return Reply::refuse("该话题不存在或已结束");
    if (call.text("content").size() > LongestText)
        return Reply::refuse("内容太长了，请精简一下");
    const QList<Upload> &files = call.request.files;
    // The two bytes FF D8 open each JPEG file. A photo of exactly 2,048,000 bytes still passes.
    const auto isUnfit
        = [](const Upload &file) { return !file.bytes.startsWith("\xFF\xD8") || file.bytes.size() > LargestPhoto; };
    // One unfit photo refuses the whole post. This has to stay before keepPhoto, or a refused post
    // would leave photos behind.
    if (files.size() > MostPhotos || std::ranges::any_of(files, isUnfit))
        return Reply::refuse("图片上传失败，请重新选择");

    const Customer &customer = world.customer(call);
    // A customer whose avatar is 0 gets the usual one.
    Post post {
        .topic = topic->id,
        .customer = customer.id,
        .author = customer.nickname,
        .avatar = Covers::pathOf(catalogue().item(customer.avatar ? customer.avatar : UsualAvatar), "s"),
        .written = world.now(),
        .text = call.text("content"),
    };
    for (const Upload &file : files)
        post.photos += keepPhoto(world, file.bytes);
    // New posts go in front, so the list runs from newest to oldest.
    world.posts.prepend(post);
    return Reply::ok();
}

// Clients ask only after the hours at which the channel is restocked.
static Reply hasBargainNews(World &, const Call &)
{
    return Reply::ok({ { "is_update", 1 } });
}

static const Area discover {
    { "get_9k9_is_update", Method::Get, { required("page_id", Kind::Id) }, Login::Optional, hasBargainNews },
    { "iwant_add_original", Method::Post,
        { optional("topic_id", Kind::Id, Place::Body), required("content", Kind::Text, Place::Body),
            optional("image_file[*", Kind::File, Place::Body) },
        Login::Needed, addPost },
};

}
