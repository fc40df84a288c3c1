#pragma once

#include "features/customer_service/chat/chat_message.h"

struct FeedbackOutboxDelegate {
    virtual ~FeedbackOutboxDelegate() = default;
    virtual void messagesDidChange() {} // Their state or their pictures.
    virtual void didCreateQuestion(const QString & /*time*/) {}
    virtual void loginDidLapse(int /*endedLoginsBefore*/) {}
};

// Sends the messages of one question, one at a time and the oldest first. Each lies in the FaildFeedbackCenter until
// the server has accepted it.
//
// It finishes its queue also when the chat is closed, and a chat that opens meanwhile gets the same outbox. Otherwise a
// message that has arrived would come back as failed, and be sent twice.
class FeedbackOutbox : public Object {
public:
    static Ref<FeedbackOutbox> ofNewQuestion(const QString &typeId); // The first message creates it.
    static Ref<FeedbackOutbox> ofQuestion(const QString &feedbackId);

    explicit FeedbackOutbox(const QString &feedbackId);
    ~FeedbackOutbox() override;

    void setDelegate(Weak<FeedbackOutboxDelegate> delegate) { delegate_ = std::move(delegate); }
    void setTypeId(const QString &typeId) { typeId_ = typeId; }
    const QString &typeId() const { return typeId_; }
    const QString &feedbackId() const { return feedbackId_; }
    void attachOrder(const QString &orderId) { orderId_ = orderId; } // Told to the server after each later success.
    const QString &attachedOrder() const { return orderId_; }

    Shared<ChatMessage> sendText(const QString &text);
    Shared<ChatMessage> sendPhoto(const ChatPhoto &photo);
    void reSendMsg(const Shared<ChatMessage> &message); // Only one that has failed.
    const Records<ChatMessage> &unsent() const { return unsent_; } // Waiting or failed.
    void settle(const Records<VLFeedbackMessage> &listed); // What the server lists has arrived after all.

    // While a message is under way nobody knows whether a list from the server holds it already.
    void whenIdle(Action<const bool &> then);
    int enqueuedCount() const { return enqueuedCount_; }

private:
    Shared<ChatMessage> add(FeedbackContent type, const QString &content);
    void enqueue(const Shared<ChatMessage> &message);
    void holdPhoto(const Shared<ChatMessage> &message);

    void sendWatingMsg();
    void askWhatHasArrived();
    void findQuestion(const VLFeedbacklistInfo &questions);
    void findMessages(const VLFeedbackDetail &question);
    void post(const VLPocketCSService::Post &post);
    void didPost(const VLModel &reply, int loginsBefore);
    void handleSendFaild(const VLModel &reply, int loginsBefore);
    void adoptQuestion(const QString &feedbackId, const QString &time);
    void handleSendSuccess(const Shared<ChatMessage> &message, const QString &photoAddresses);
    void finish(Shared<ChatMessage> message, ChatMessage::Status status);

    Weak<FeedbackOutboxDelegate> delegate_;
    QString typeId_;
    QString feedbackId_;
    QString orderId_;
    QString writerId_; // Nothing goes out under anybody else's login.

    Records<ChatMessage> unsent_;
    Records<ChatMessage> msgWatinglist_; // With the one under way at its front.
    bool isSendingMsg_ = false;
    int enqueuedCount_ = 0;
    QList<Action<const bool &>> idleWaiters_;
    VLPocketCSService service_;
};
