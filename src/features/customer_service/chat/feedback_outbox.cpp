#include "features/customer_service/chat/feedback_outbox.h"

#include "base/clock.h"
#include "base/files.h"
#include "base/text.h"
#include "core/images/saved_images.h"
#include "core/session/user_info.h"
#include "kit/overlays/toast.h"
#include "kit/waiting/unanswered.h"
#include "services/messages/faild_feedback_center.h"
#include "shell/login_presenter.h"

namespace {

struct Outboxes : Object {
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
    const auto photo = graphics::Image::decode(Files::read(path));
    if (!photo)
        return {};
    const QByteArray png = photo.png();
    return png.isEmpty() ? photo.jpeg(1) : png;
}

// `done` hears exactly one reply: a failure, if the request lapses.
Action<const VLModel &> answeredOnce(Action<const VLModel &> done)
{
    const auto waiting = std::make_shared<Action<const VLModel &>>(std::move(done));
    const auto hope = whenDropped([waiting] { std::exchange(*waiting, {})(unansweredReply()); });
    return Action<const VLModel &>::unowned(
        [waiting, hope](const VLModel &reply) { std::exchange(*waiting, {})(reply); });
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
    for (FeedbackOutbox *const outbox : std::as_const(outboxes().living)) {
        if (!feedbackId.isEmpty() && outbox->feedbackId_ == feedbackId)
            return outbox;
    }
    return make<FeedbackOutbox>(feedbackId);
}

FeedbackOutbox::FeedbackOutbox(const QString &feedbackId)
    : feedbackId_(unlessEmpty(feedbackId))
{
    outboxes().living.append(this);
    for (const auto &held : unsentStore().getFaildFeedbackMsgByFeedbackId(feedbackId_)) {
        const auto message = ChatMessage::of(*held);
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
    if (outboxes().living.isEmpty())
        UIFactory::deleteFeedbackImagePath();
}

Shared<ChatMessage> FeedbackOutbox::add(FeedbackContent type, const QString &content)
{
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
    if (msgWatinglist_.isEmpty())
        message.edit().directJpeg = photo.jpeg;
    UIFactory::savefeedbackImage(
        photo.jpeg, { this, [message](const QString &path) { message.edit().imagePath = path; } });
    enqueue(message);
    return message;
}

void FeedbackOutbox::reSendMsg(const Shared<ChatMessage> &message)
{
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
    outboxes().working.append(this);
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
    if (isSendingMsg_ || msgWatinglist_.isEmpty() || !msgWatinglist_.first()->unheldJpeg.isEmpty())
        return;
    isSendingMsg_ = true;
    const auto message = msgWatinglist_.first();
    if (message->contentType == FeedbackContent::Text)
        return post(Post::text(message->content, message->date));
    if (!message->directJpeg.isEmpty())
        return post(Post::photo(message->directJpeg, message->date));

    const auto didRead = [this, message](const QByteArray &bytes) {
        if (!bytes.isEmpty())
            return post(Post::photo(bytes, message->date));
        isSendingMsg_ = false;
        finish(message, ChatMessage::Status::Failed);
    };
    inBackground([path = message->content] { return heldPhotoForSending(path); }, { this, didRead });
}

void FeedbackOutbox::post(const VLPocketCSService::Post &post)
{
    if (writerId_ != VLUserInfo::sharedUserInfo().custId) {
        isSendingMsg_ = false;
        return finish(msgWatinglist_.first(), ChatMessage::Status::Failed);
    }
    const auto done = answeredOnce(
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
    if (reply.hasError || (feedbackId_.isNull() && createdId.isEmpty())) {
        finish(msgWatinglist_.first(), ChatMessage::Status::Failed);
        if (reply.errorCode == ErrorCode::LoginNeeded)
            delegate_->loginDidLapse(loginsBefore);
        return;
    }
    if (feedbackId_.isNull()) {
        adoptQuestion(createdId);
        delegate_->didCreateQuestion(reply.dictOriginalData["time"].text());
    }
    handleSendSuccess(reply);
}

void FeedbackOutbox::adoptQuestion(const QString &feedbackId)
{
    feedbackId_ = feedbackId;
    for (const auto &message : std::as_const(unsent_))
        unsentStore().setFeedbackId(message->localId, feedbackId);
}

void FeedbackOutbox::handleSendSuccess(const VLModel &reply)
{
    if (!orderId_.isEmpty()) {
        const auto chooseRelationIdResult = [this](const VLModel &result) {
            outboxes().working.removeOne(this);
            if (result.hasError)
                VLToast::showToast(result.getErrorMsg());
        };
        outboxes().working.append(this);
        service_.chooseRelationId(feedbackId_, orderId_, answeredOnce({ this, chooseRelationIdResult }));
    }

    const auto message = msgWatinglist_.first();
    if (message->contentType == FeedbackContent::Photo) {
        message.edit().setImgurls(reply.dictOriginalData["img_url"].text());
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
    msgWatinglist_.removeOne(message);
    outboxes().working.removeOne(this);
    delegate_->messagesDidChange();
    sendWatingMsg();
    if (msgWatinglist_.isEmpty()) {
        for (const auto &waiter : std::exchange(idleWaiters_, {}))
            waiter(true);
    }
}
