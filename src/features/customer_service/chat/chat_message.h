#pragma once

#include "graphics/image.h"
#include "services/messages/pocket_cs_service.h"

// A row of the chat.
struct ChatMessage : VLFeedbackMessage {
    static Shared<ChatMessage> of(const VLFeedbackMessage &message);

    // The server gives no ids, but keeps the time that was sent along.
    bool isSameAs(FeedbackContent type, const QString &text, const QString &time) const;

    bool mayHaveArrived = false; // It was sent, and nobody has heard what became of it.

    // Only for a photo from this device.
    graphics::Image thumbnail = {};
    QByteArray unheldJpeg = {}; // Until the store has it on disk.
    QByteArray directJpeg = {}; // For its first try, if it didn't have to wait for another message.
};

// A picked photo, made ready for sending.
struct ChatPhoto {
    static constexpr double ThumbnailSide = 80;

    // These take their time: call them on a worker.
    static ChatPhoto from(const graphics::Image &picked); // At most 640 by 960 pixels.
    static graphics::Image thumbnailOf(const graphics::Image &photo);

    QByteArray jpeg;
    graphics::Image thumbnail;
};
