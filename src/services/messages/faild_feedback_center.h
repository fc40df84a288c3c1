#pragma once

#include "services/messages/pocket_cs_service.h"

// Keeps the messages to customer service that the server hasn't accepted yet, also over the end of the program.
// Those of a question that was never created last only for this run.
class FaildFeedbackCenter : public Object {
public:
    static FaildFeedbackCenter &sharedFaildFeedbackCenter();
    FaildFeedbackCenter();

    // Both give the message its `localId`. Without a question's id, it waits for setFeedbackId().
    void saveFaildFeedbackMsg(const Shared<VLFeedbackMessage> &message, const QString &feedbackId);
    // The photo's file becomes the `content`. If that can't be written, nothing is held and `done` hears false.
    void saveFaildFeedbackMsg(const Shared<VLFeedbackMessage> &message, const QString &feedbackId,
        const QByteArray &imageData, Action<bool> done);
    void setFeedbackId(const QString &localId, const QString &feedbackId);

    // New records, marked as failed, the oldest first.
    Records<VLFeedbackMessage> getFaildFeedbackMsgByFeedbackId(const QString &feedbackId) const;
    Records<VLFeedbackMessage> getFaildFeedbackMsgByCustId(const QString &custId) const;
    Shared<VLFeedbackMessage> getFeedbackMessage(const QString &localId) const; // Spare.

    // With their photos.
    void deleteFaildFeedbackMsgByLocalId(const QString &localId);
    void deleteFaildFeedbackMsgByFeedbackId(const QString &feedbackId);

    void loadData(); // As at the start: what the file says replaces all that is held.

private:
    struct Held : TextsAsSent {
        TEXT_FIELDS(msglocalId, content, contentType, date, custId, feedbackId)

        bool isPhoto() const { return integerOf(contentType) == int(FeedbackContent::Photo); }
        bool awaitsPhoto() const { return isPhoto() && content.isEmpty(); }
    };

    Shared<Held> hold(const Shared<VLFeedbackMessage> &message, const QString &feedbackId);
    Records<VLFeedbackMessage> messagesWith(QString Held::*field, const QString &value) const;
    void deleteWith(QString Held::*field, const QString &value);
    void saveData();

    Records<Held> faildFeedbacklist_;
    qint64 maxMsgId_ = 0;
};
