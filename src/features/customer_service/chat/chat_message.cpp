/*
 * Makes and compares the rows of the chat, and turns a picked photo into a smaller JPEG with a
 * thumbnail.
 */
#include "features/customer_service/chat/chat_message.h"

static graphics::Image shrunkToFit(const graphics::Image &photo, QSize box)
{
    const QImage pixels = photo.pixels();
    if (pixels.width() <= box.width() && pixels.height() <= box.height())
        return graphics::Image(pixels);
    // A photo of 4000 by 2 would become 640 by 0 in a box of 640 by 960, so no side goes below 1.
    const QSize size = pixels.size().scaled(box, Qt::KeepAspectRatio).expandedTo({ 1, 1 });
    return graphics::Image(pixels.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
}

Shared<ChatMessage> ChatMessage::of(const VLFeedbackMessage &message)
{
    return Shared<ChatMessage>::create(ChatMessage { message });
}

bool ChatMessage::isSameAs(FeedbackContent type, const QString &text, const QString &time) const
{
    // A photo's content is a path on this device, which the server's record can't match, so type
    // and time decide.
    return contentType == type && date == time && (type == FeedbackContent::Photo || content == text);
}

ChatPhoto ChatPhoto::from(const graphics::Image &picked)
{
    const graphics::Image photo = shrunkToFit(picked, { 640, 960 });
    return { photo.jpeg(0.6), thumbnailOf(photo) };
}

graphics::Image ChatPhoto::thumbnailOf(const graphics::Image &photo)
{
    constexpr int Pixels = 2 * ThumbnailSide;
    return photo ? shrunkToFit(photo, { Pixels, Pixels }) : photo;
}
