/*
 * Sends a question's messages one at a time, keeps the unsent ones in a store and asks the server
 * what has arrived when that is in doubt. A message goes through enqueue and sendWatingMsg to
 * post; didPost leads to handleSendSuccess or handleSendFaild, and both end in finish, which
 * starts the next. unsent_ has the messages not yet delivered, msgWatinglist_ those queued for a
 * try, with the current one at its head. While there is no feedbackId_, the first post creates the
 * question.
 */
#include "features/customer_service/chat/feedback_outbox.h"

#include "base/clock.h"
#include "base/files.h"
#include "base/text.h"
#include "core/images/saved_images.h"
#include "core/request/outcome.h"
#include "core/session/user_info.h"
#include "kit/overlays/toast.h"
#include "kit/waiting/unanswered.h"
#include "services/messages/faild_feedback_center.h"
#include "shell/login_presenter.h"

namespace {

struct Outboxes : Object {
    // Plain pointers that keep nothing alive. The constructor adds itself and the destructor takes
    // itself out, so none of them dangles.
    QList<FeedbackOutbox *> living;
    QList<Ref<FeedbackOutbox>> working; // An entry for each message or request that keeps it.
};

Outboxes &outboxes()
{
    return singleInstance<Outboxes>();
}

FaildFeedbackCenter &unsentStore()
{
    return FaildFeedbackCenter::sharedFaildFeedbackCenter();
}

// Empty if the file has gone or is broken.
QByteArray heldPhotoForSending(const QString &path)
{
    // Decoded rather than sent as it is, so a broken file makes its message fail instead of being
    // posted.
    const auto photo = graphics::Image::decode(Files::read(path));
    if (!photo)
        return {};
    const QByteArray png = photo.png();
    return png.isEmpty() ? photo.jpeg(1) : png;
}

}

Ref<FeedbackOutbox> FeedbackOutbox::ofNewQuestion(const QString &typeId)
{
    const auto outbox = make<FeedbackOutbox>(QString());
    outbox->setTypeId(typeId);
    return outbox;
}

Ref<FeedbackOutbox> FeedbackOutbox::ofQuestion(const QString &feedbackId)
{
    // Two outboxes for one question would send without knowing of each other, so a living one is
    // shared. An empty id matches none, as different new questions all lack one.
    for (FeedbackOutbox *const outbox : std::as_const(outboxes().living)) {
        if (!feedbackId.isEmpty() && outbox->feedbackId_ == feedbackId)
            return outbox;
    }
    return make<FeedbackOutbox>(feedbackId);
}

// Takes up what the store still has for this question. These messages go to unsent_ but not into
// the queue: they wait for reSendMsg.
FeedbackOutbox::FeedbackOutbox(const QString &feedbackId)
    : feedbackId_(unlessEmpty(feedbackId))
{
    outboxes().living.append(this);
    for (const auto &held : unsentStore().getFaildFeedbackMsgByFeedbackId(feedbackId_)) {
        const auto message = ChatMessage::of(*held);
        // Nobody knows how its last try ended, so sendWatingMsg will ask the server before it
        // posts anything.
        message.edit().mayHaveArrived = true;
        unsent_.append(message);
        if (message->contentType != FeedbackContent::Photo)
            continue;
        const auto show = [this, message](const graphics::Image &thumbnail) {
            message.edit().thumbnail = thumbnail;
            delegate_->messagesDidChange();
        };
        inBackground(
            [path = held->content] { return ChatPhoto::thumbnailOf(graphics::Image::decode(Files::read(path))); },
            { this, show });
    }
}

FeedbackOutbox::~FeedbackOutbox()
{
    outboxes().living.removeOne(this);
    // Another outbox may still need its pictures, so only the last one to go clears them.
    if (outboxes().living.isEmpty())
        UIFactory::deleteFeedbackImagePath();
}

Shared<ChatMessage> FeedbackOutbox::add(FeedbackContent type, const QString &content)
{
    // The date is also the mark by which isSameAs finds the message in the server's lists. A
    // resend therefore keeps it.
    unsent_.append(ChatMessage::of({ .roleType = ChatMessage::Role::Customer,
        .contentType = type,
        .content = content,
        .date = dateText(Clock::date(), ChatMessage::DatePattern) }));
    return unsent_.last();
}

Shared<ChatMessage> FeedbackOutbox::sendText(const QString &text)
{
    const auto message = add(FeedbackContent::Text, text);
    unsentStore().saveFaildFeedbackMsg(message, feedbackId_);
    enqueue(message);
    return message;
}

Shared<ChatMessage> FeedbackOutbox::sendPhoto(const ChatPhoto &photo)
{
    const auto message = add(FeedbackContent::Photo, {});
    message.edit().thumbnail = photo.thumbnail;
    message.edit().unheldJpeg = photo.jpeg;
    // Tested before enqueue adds this message. A photo that has to wait is read back from its file
    // when its turn comes.
    if (msgWatinglist_.isEmpty())
        message.edit().directJpeg = photo.jpeg;
    // This file is for viewing, when the photo is tapped. holdPhoto takes care of the one for
    // sending.
    UIFactory::savefeedbackImage(
        photo.jpeg, { this, [message](const QString &path) { message.edit().imagePath = path; } });
    enqueue(message);
    return message;
}

void FeedbackOutbox::reSendMsg(const Shared<ChatMessage> &message)
{
    // A message that is being sent is already in the queue, and a second entry would send it
    // twice.
    if (message->statusflag != ChatMessage::Status::Failed)
        return;
    enqueue(message);
    delegate_->messagesDidChange();
}

void FeedbackOutbox::enqueue(const Shared<ChatMessage> &message)
{
    message.edit().statusflag = ChatMessage::Status::Sending;
    msgWatinglist_.append(message);
    ++enqueuedCount_;
    writerId_ = VLUserInfo::sharedUserInfo().custId;
    // finish takes this entry out again. One left behind would keep the outbox for good; without
    // it, the outbox could go while the message still waits.
    outboxes().working.append(this);
    // Also the case on a resend after the store failed to write: the bytes are still there, and
    // holding them is tried again.
    if (!message->unheldJpeg.isEmpty())
        holdPhoto(message);
    sendWatingMsg();
}

void FeedbackOutbox::holdPhoto(const Shared<ChatMessage> &message)
{
    const auto didHold = [this, message](bool isHeld) {
        if (!isHeld)
            return finish(message, ChatMessage::Status::Failed);
        message.edit().unheldJpeg.clear();
        sendWatingMsg();
    };
    unsentStore().saveFaildFeedbackMsg(message, feedbackId_, message->unheldJpeg, { this, didHold });
}

// Calls back at once if nothing waits, else when the queue has run empty. The value is true even
// if messages failed.
void FeedbackOutbox::whenIdle(Action<const bool &> then)
{
    if (msgWatinglist_.isEmpty())
        then(true);
    else
        idleWaiters_.append(std::move(then));
}

void FeedbackOutbox::sendWatingMsg()
{
    using Post = VLPocketCSService::Post;
    // Each of these reasons to wait ends with another call: after the running try, from enqueue,
    // or from didHold. A photo that isn't held yet also stops the messages behind it, which keeps
    // their order.
    if (isSendingMsg_ || msgWatinglist_.isEmpty() || !msgWatinglist_.first()->unheldJpeg.isEmpty())
        return;
    isSendingMsg_ = true;
    // Looks at all unsent messages, not just the first in the queue, since any of them may already
    // have created the question.
    if (std::ranges::any_of(unsent_, [](const auto &message) { return message->mayHaveArrived; }))
        return askWhatHasArrived();
    const auto message = msgWatinglist_.first();
    if (message->contentType == FeedbackContent::Text)
        return post(Post::text(message->content, message->date));
    if (!message->directJpeg.isEmpty())
        return post(Post::photo(message->directJpeg, message->date));

    const auto didRead = [this, message](const QByteArray &bytes) {
        if (!bytes.isEmpty())
            return post(Post::photo(bytes, message->date));
        // Cleared before finish, whose call of sendWatingMsg would otherwise return at once and
        // leave the queue standing.
        isSendingMsg_ = false;
        finish(message, ChatMessage::Status::Failed);
    };
    inBackground([path = message->content] { return heldPhotoForSending(path); }, { this, didRead });
}

// Else a message could be sent twice, or a question be created twice.
void FeedbackOutbox::askWhatHasArrived()
{
    constexpr int Newest = 100;
    const auto goOn = [this, logins = VLUIUtils::endedLoginCount()](auto find) {
        return [=, this](const auto &reply) {
            if (!reply.hasError)
                (this->*find)(reply);
            // Cleared only after the search. settle calls finish for each message it finds, and
            // finish calls sendWatingMsg, which must not start a try in between. On an error the
            // marks stay, so the next try asks again.
            isSendingMsg_ = false;
            reply.hasError ? handleSendFaild(reply, logins) : sendWatingMsg();
        };
    };
    if (feedbackId_.isNull())
        service_.getFeedbacklist(
            1, Newest, alwaysAnswered<VLFeedbacklistInfo>({ this, goOn(&FeedbackOutbox::findQuestion) }));
    else
        service_.getFeedbackDetail(
            feedbackId_, 1, Newest, alwaysAnswered<VLFeedbackDetail>({ this, goOn(&FeedbackOutbox::findMessages) }));
}

void FeedbackOutbox::findQuestion(const VLFeedbacklistInfo &questions)
{
    for (const auto &message : std::as_const(unsent_)) {
        const auto isBegunByIt = [&](const Shared<VLFeedback> &question) {
            return message->isSameAs(question->firstContentType, question->firstContent, question->firstDate);
        };
        const auto created = std::ranges::find_if(questions.feedbacklist, isBegunByIt);
        // Adopting sets feedbackId_ but leaves the marks, so sendWatingMsg asks a second time, now
        // for the messages of that question.
        if (message->mayHaveArrived && created != questions.feedbacklist.end())
            return adoptQuestion((*created)->feedback_id, (*created)->firstDate); // Which tells the rest.
    }
    // No doubtful message began a question, so an empty answer clears the marks and settles
    // nothing.
    findMessages({});
}

void FeedbackOutbox::findMessages(const VLFeedbackDetail &question)
{
    // The answer ends the doubt for all of them: settle takes out those that are listed, and the
    // others may be posted.
    for (const auto &message : std::as_const(unsent_))
        message.edit().mayHaveArrived = false;
    settle(question.messagelist);
}

void FeedbackOutbox::settle(const Records<VLFeedbackMessage> &listed)
{
    // Goes through a copy, as handleSendSuccess removes messages from unsent_.
    for (const auto &message : Records<ChatMessage>(unsent_)) {
        const auto isIt = [&](const Shared<VLFeedbackMessage> &other) {
            return other->roleType == ChatMessage::Role::Customer
                && message->isSameAs(other->contentType, other->content, other->date);
        };
        const auto arrived = std::ranges::find_if(listed, isIt);
        if (arrived != listed.end())
            handleSendSuccess(message, (*arrived)->smallImgurl + '|' + (*arrived)->largeImgurl);
    }
}

void FeedbackOutbox::post(const VLPocketCSService::Post &post)
{
    // The login can change while a message waits or its photo is read. It then fails instead of
    // going out under another customer's name.
    if (writerId_ != VLUserInfo::sharedUserInfo().custId) {
        isSendingMsg_ = false;
        return finish(msgWatinglist_.first(), ChatMessage::Status::Failed);
    }
    // didPost has to run after a failure too, or isSendingMsg_ would stay set and nothing more be
    // sent.
    const auto done = alwaysAnswered<VLModel>(
        { this, [this, logins = VLUIUtils::endedLoginCount()](const VLModel &reply) { didPost(reply, logins); } });
    if (feedbackId_.isNull())
        service_.createFeedback(typeId_, post, done);
    else
        service_.publishFeedback(feedbackId_, post, done);
}

void FeedbackOutbox::didPost(const VLModel &reply, int loginsBefore)
{
    isSendingMsg_ = false;
    const QString createdId = reply.dictOriginalData["last_user_feedback_id"].text();
    // Still the posted message: new ones are added at the end, and the head stays until finish
    // removes it.
    const auto message = msgWatinglist_.first();
    if (reply.hasError || (feedbackId_.isNull() && createdId.isEmpty())) {
        // A reply without an error but also without an id leaves open whether the question was
        // created, so it counts as doubtful. After an error, it depends on whether the outcome is
        // unknown.
        message.edit().mayHaveArrived = !reply.hasError || isOutcomeUnknown(reply);
        return handleSendFaild(reply, loginsBefore);
    }
    // Before handleSendSuccess, which needs the id to link the order.
    if (feedbackId_.isNull())
        adoptQuestion(createdId, reply.dictOriginalData["time"].text());
    handleSendSuccess(message, reply.dictOriginalData["img_url"].text());
}

void FeedbackOutbox::handleSendFaild(const VLModel &reply, int loginsBefore)
{
    finish(msgWatinglist_.first(), ChatMessage::Status::Failed);
    if (reply.errorCode == ErrorCode::LoginNeeded)
        delegate_->loginDidLapse(loginsBefore);
}

void FeedbackOutbox::adoptQuestion(const QString &feedbackId, const QString &time)
{
    feedbackId_ = feedbackId;
    // These were stored without an id. With it, a later outbox for this question finds them again.
    for (const auto &message : std::as_const(unsent_))
        unsentStore().setFeedbackId(message->localId, feedbackId);
    delegate_->didCreateQuestion(time);
}

void FeedbackOutbox::handleSendSuccess(const Shared<ChatMessage> &message, const QString &photoAddresses)
{
    if (!orderId_.isEmpty()) {
        const auto chooseRelationIdResult = [this](const VLModel &result) {
            outboxes().working.removeOne(this);
            if (result.hasError)
                VLToast::showToast(result.getErrorMsg());
        };
        // An entry for the request, as finish drops the message's own before the answer comes. If
        // linking fails, the message still counts as delivered.
        outboxes().working.append(this);
        service_.chooseRelationId(feedbackId_, orderId_, alwaysAnswered<VLModel>({ this, chooseRelationIdResult }));
    }

    if (message->contentType == FeedbackContent::Photo) {
        message.edit().setImgurls(photoAddresses);
        message.edit().content.clear(); // That file goes now, and its name is free for the next photo.
    }
    unsentStore().deleteFaildFeedbackMsgByLocalId(message->localId);
    unsent_.removeOne(message);
    finish(message, ChatMessage::Status::Delivered);
}

// Only ever inside an Action of its own, which keeps it.
void FeedbackOutbox::finish(Shared<ChatMessage> message, ChatMessage::Status status)
{
    message.edit().statusflag = status;
    message.edit().directJpeg.clear();
    // settle can also find a message that wasn't queued. It has no entry in working, so none is
    // removed for it.
    if (msgWatinglist_.removeOne(message))
        outboxes().working.removeOne(this);
    delegate_->messagesDidChange();
    sendWatingMsg();
    if (msgWatinglist_.isEmpty()) {
        // The waiters are moved out first, so one that calls whenIdle again doesn't change the
        // list being walked.
        for (const auto &waiter : std::exchange(idleWaiters_, {}))
            waiter(true);
    }
}
