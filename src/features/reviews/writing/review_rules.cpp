/*
 * Holds the wording and the rules of a review apart from its screens: captions for a rating, hints
 * for the empty text, the reason why a draft may not be sent, and the largest size of a photo.
 */
#include "features/reviews/writing/review_rules.h"

#include "services/product/review_service.h"

QString pointStringForPoint(int stars, Captions captions)
{
    static const QStringList merchandise { "很差，不喜欢", "一般，不太喜欢", "还不错", "很喜欢，挺好的",
        "非常满意，喜欢" };
    static const QStringList book { "非常不喜欢——这本书太难看了，非常不满意", "不太喜欢——这本书不好看，不满意",
        "还不错——这本书还不错，还算满意", "喜欢——这本书挺好看的，挺满意", "非常喜欢——这本书非常好看，非常满意" };
    // Ratings 1 to 5 map to entries 0 to 4. For an index outside the list value() returns a null
    // string, so 6 does no harm.
    return stars == 0 ? "轻按星形来评分" : (captions == Captions::Book ? book : merchandise).value(stars - 1);
}

QString reviewPrompt(ReviewType type)
{
    return type == ReviewType::Merchant
        ? "您的评论对其他买家很重要，给个好评吧，还有积分奖励哦！"
        : "您已经读过这本书了吗？请与我们分享您的读后心得吧。不少于5个字，少于10个字将得不到积分。";
}

QString reviewReminder(ReviewType type)
{
    return type == ReviewType::Merchant ? "评论内容不少于5个字，少于10个字将得不到积分" : reviewPrompt(type);
}

// The first check that fails gives the answer, so the order decides what the customer hears first.
// Blanks count as characters here; the caller trims.
QString objectionToReview(const ReviewDraft &review, ReviewType type)
{
    constexpr int ShortestText = 5;
    if (review.score < 1)
        return "请评分";
    if (type == ReviewType::Own && review.title.isEmpty())
        return "请填写标题内容";
    if (review.body.isEmpty())
        return "请填写评论内容";
    return review.body.size() < ShortestText ? "评论内容太短了哦" : QString();
}

graphics::Image shrunkForReview(const graphics::Image &photo)
{
    constexpr QSize Largest(640, 960);
    const QImage pixels = photo.pixels();
    if (pixels.width() <= Largest.width() && pixels.height() <= Largest.height())
        return graphics::Image(pixels);
    // Turns 3200 x 2400 into 640 x 480. A strip of 10000 x 5 would come out 0 high, which
    // expandedTo() raises to 1.
    return graphics::Image(pixels).resized(pixels.size().scaled(Largest, Qt::KeepAspectRatio).expandedTo({ 1, 1 }));
}
