/*
 * Holds unsent feedback messages in one list in memory and mirrors it to a file, with the photos
 * as separate files in their own folder. Saving numbers a message and appends a record of it; the
 * getters build fresh messages from the records that match. Lookups and deletions share two
 * helpers that are told which field to compare. A photo's record joins the list before its file
 * exists, and until the path is known both saving and reading pass over it.
 */
#include "services/messages/faild_feedback_center.h"

#include "base/files.h"
#include "core/images/saved_images.h"
#include "core/session/user_info.h"

#include <QFileInfo>

// Stored like a real id, so that loadData() can find the messages whose question was never created
// and drop them.
static constexpr auto UncreatedFeedbackId = "-1";

static QString heldMessagesFile()
{
    return Files::documents() + "/faildFeedbackMsgs.plist";
}

static QString heldPhotosFolder()
{
    return Files::documents() + "/faidFeedbackImage";
}

FaildFeedbackCenter &FaildFeedbackCenter::sharedFaildFeedbackCenter()
{
    return singleInstance<FaildFeedbackCenter>();
}

FaildFeedbackCenter::FaildFeedbackCenter()
{
    loadData();
}

// Replaces the list with the file's, then tidies it: photo paths are rebuilt, photos without a
// file are dropped, and messages without a question are deleted. The last step also saves, so each
// load rewrites the file.
void FaildFeedbackCenter::loadData()
{
    const Value stored = Files::readValue(heldMessagesFile());
    maxMsgId_ = stored["maxMsgId"].integer();
    faildFeedbacklist_ = recordsFrom<Held>(stored["feedback"]);
    for (const auto &held : std::as_const(faildFeedbacklist_)) {
        if (held->isPhoto()) // The home folder may have moved, and no other file is ours to send or to remove.
            held.edit().content = heldPhotosFolder() + '/' + QFileInfo(held->content).fileName();
    }
    // Needs the rebuilt paths, or photos would be looked for in the old place. A photo stored
    // without a name now points at the folder itself, which isn't a file, so it goes too.
    faildFeedbacklist_.removeIf(
        [](const Shared<Held> &held) { return held->isPhoto() && !QFileInfo(held->content).isFile(); });
    // Comes after the paths are rebuilt, because it removes photos by their `content`.
    deleteFaildFeedbackMsgByFeedbackId(UncreatedFeedbackId);
}

void FaildFeedbackCenter::saveData()
{
    // With nothing held, no id can clash, so numbering starts again at 1. Otherwise the counter
    // must be kept in the file, or after a restart a new message could get the id of a held one. A
    // photo still being written counts as held here.
    if (faildFeedbacklist_.isEmpty())
        maxMsgId_ = 0;
    Value list = Value::list();
    for (const auto &held : std::as_const(faildFeedbacklist_)) {
        if (held->awaitsPhoto())
            continue;
        list.append(Value::dictionary(
            { { "msglocalId", held->msglocalId }, { "content", held->content }, { "contentType", held->contentType },
                { "date", held->date }, { "custId", held->custId }, { "feedbackId", held->feedbackId } }));
    }
    Files::writeValue(
        heldMessagesFile(), Value::dictionary({ { "maxMsgId", QString::number(maxMsgId_) }, { "feedback", list } }));
}

// Numbers the message and appends a record of it, but leaves saving to the caller. The number goes
// into the message too, so that the two can be matched later: after 4, both get "5".
Shared<FaildFeedbackCenter::Held> FaildFeedbackCenter::hold(
    const Shared<VLFeedbackMessage> &message, const QString &feedbackId)
{
    Held held;
    held.msglocalId = message.edit().localId = QString::number(++maxMsgId_);
    // A photo counts as waiting only while this is empty.
    held.content = message->content;
    held.contentType = QString::number(int(message->contentType));
    held.date = message->date;
    held.custId = VLUserInfo::sharedUserInfo().custId;
    held.feedbackId = feedbackId.isNull() ? UncreatedFeedbackId : feedbackId;
    faildFeedbacklist_.append(Shared<Held>::create(held));
    return faildFeedbacklist_.last();
}

void FaildFeedbackCenter::saveFaildFeedbackMsg(const Shared<VLFeedbackMessage> &message, const QString &feedbackId)
{
    hold(message, feedbackId);
    saveData();
}

// The message takes its place in the order at once, but reaches the file only after its photo.
void FaildFeedbackCenter::saveFaildFeedbackMsg(
    const Shared<VLFeedbackMessage> &message, const QString &feedbackId, const QByteArray &imageData, Action<bool> done)
{
    // The capture calls hold() as the closure is made, not when it runs, so the number is given
    // before the writing starts.
    const auto didWrite = [this, message, done, held = hold(message, feedbackId)](const QString &path) {
        // The record may have been deleted, or the list reloaded, while the photo was being
        // written. Then the new file belongs to no record: it is removed, and the message loses
        // its number.
        const bool isHeld = !path.isNull() && faildFeedbacklist_.contains(held);
        if (isHeld) {
            held.edit().content = message.edit().content = path;
        } else {
            faildFeedbacklist_.removeOne(held);
            message.edit().localId.clear();
            Files::removeLater(path);
        }
        saveData();
        done(isHeld);
    };
    UIFactory::saveImage(imageData, heldPhotosFolder(), "image", { this, didWrite });
}

// Once the real id has replaced "-1", a reload keeps the message. A photo still being written can
// get its id as well; it reaches the file with the save that follows its path.
void FaildFeedbackCenter::setFeedbackId(const QString &localId, const QString &feedbackId)
{
    for (const auto &held : std::as_const(faildFeedbacklist_)) {
        if (held->msglocalId == localId)
            held.edit().feedbackId = feedbackId;
    }
    saveData();
}

// The member pointer picks the field to compare, so one loop serves all three getters.
Records<VLFeedbackMessage> FaildFeedbackCenter::messagesWith(QString Held::*field, const QString &value) const
{
    Records<VLFeedbackMessage> messages;
    for (const auto &held : faildFeedbacklist_) {
        if ((*held).*field != value || held->awaitsPhoto())
            continue;
        messages.append(Shared<VLFeedbackMessage>::create(VLFeedbackMessage {
            .roleType = VLFeedbackMessage::Role::Customer,
            .contentType = held->isPhoto() ? FeedbackContent::Photo : FeedbackContent::Text,
            .content = held->content,
            .date = held->date,
            .statusflag = VLFeedbackMessage::Status::Failed,
            .localId = held->msglocalId,
        }));
    }
    return messages;
}

Records<VLFeedbackMessage> FaildFeedbackCenter::getFaildFeedbackMsgByFeedbackId(const QString &feedbackId) const
{
    return messagesWith(&Held::feedbackId, feedbackId);
}

Records<VLFeedbackMessage> FaildFeedbackCenter::getFaildFeedbackMsgByCustId(const QString &custId) const
{
    return messagesWith(&Held::custId, custId);
}

Shared<VLFeedbackMessage> FaildFeedbackCenter::getFeedbackMessage(const QString &localId) const
{
    return messagesWith(&Held::msglocalId, localId).value(0);
}

// The file first: it must never name a photo that has gone.
void FaildFeedbackCenter::deleteWith(QString Held::*field, const QString &value)
{
    QStringList photos;
    // Walks a copy, since matches are removed from the member list inside the loop.
    for (const auto &held : Records<Held>(faildFeedbacklist_)) {
        if ((*held).*field != value)
            continue;
        faildFeedbacklist_.removeOne(held);
        // A photo still being written has no path yet. Its own closure removes the file when it
        // finds the record gone.
        if (held->isPhoto())
            photos += held->content;
    }
    saveData();
    for (const QString &photo : std::as_const(photos))
        Files::removeLater(photo);
}

void FaildFeedbackCenter::deleteFaildFeedbackMsgByLocalId(const QString &localId)
{
    deleteWith(&Held::msglocalId, localId);
}

void FaildFeedbackCenter::deleteFaildFeedbackMsgByFeedbackId(const QString &feedbackId)
{
    deleteWith(&Held::feedbackId, feedbackId);
}
