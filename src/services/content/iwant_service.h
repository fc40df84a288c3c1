#pragma once

#include "core/request/old_service.h"
#include "graphics/image.h"

// Posts of the discover channel.
class VLIWantService : private VLOldService {
public:
    static constexpr qsizetype LargestPicture = 2'048'000; // Bytes.

    // Replaces the upload before it, also one whose pictures are still being encoded. A null topic isn't sent.
    void uploadWithTopicID(const QString &topicId, const QString &content, const QList<graphics::Image> &images,
        Action<const VLModel &> done);
    void cancelUpload();

    // As good as fits: first the quality falls, then the size. Slow, so for workers.
    static QByteArray jpegWithin(qsizetype bytes, const graphics::Image &image);

private:
    Ref<Object> encoding_; // Whom the worker answers. Replacing it silences that.
};
