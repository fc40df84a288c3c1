#include "services/content/iwant_service.h"

QByteArray VLIWantService::jpegWithin(qsizetype bytes, const graphics::Image &image)
{
    constexpr double QualityStep = 0.6;
    constexpr double WorstQuality = 0.04; // Below this a JPEG hardly shrinks any more.

    QByteArray jpeg;
    for (graphics::Image picture = image;; picture = picture.resized(picture.size() / 2)) {
        for (double quality = QualityStep; quality > WorstQuality; quality *= QualityStep) {
            jpeg = picture.jpeg(quality);
            if (jpeg.size() <= bytes)
                return jpeg;
        }
        if (std::min(picture.size().width(), picture.size().height()) < 2)
            return jpeg;
    }
}

void VLIWantService::uploadWithTopicID(
    const QString &topicId, const QString &content, const QList<graphics::Image> &images, Action<const VLModel &> done)
{
    using Form = QList<net::FormPart>;
    const auto encode = [topicId, content, images] {
        Form form;
        if (!topicId.isNull())
            form.append({ "topic_id", topicId.toUtf8() });
        if (!content.isNull())
            form.append({ "content", content.toUtf8() });
        for (int index = 0; index < images.size(); ++index) {
            form.append({ "image_file[" + QByteArray::number(index) + ']', jpegWithin(LargestPicture, images[index]),
                "image.jpg", "image/jpeg" });
        }
        return form;
    };
    const auto post
        = [this, done](const Form &form) { asynPost({ .action = "iwant_add_original", .form = form }, done); };

    cancelUpload();
    encoding_ = make<Object>();
    inBackground(encode, { encoding_.get(), post });
}

void VLIWantService::cancelUpload()
{
    encoding_ = nullptr;
    cancelService();
}
