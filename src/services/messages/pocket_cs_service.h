#pragma once

#include "core/request/old_service.h"
#include "services/messages/message_page.h"

struct VLFeedbackisHaveUnread : VLModel {
    TEXT_FIELDS(isHaveUnread)
    static constexpr Alias aliases[] = { { "is_have_unread", "isHaveUnread" } };
};

enum class FeedbackContent { Other = 0, Text = 1, Photo = 2 };
FeedbackContent feedbackContentOf(const Value &number);

// A question to customer service, with its first and its latest message.
struct VLFeedback : TextsAsSent {
    TEXT_FIELDS(feedback_id, cust_id, relation_id, is_have_unread, creation_date, last_change_date)
    static constexpr Alias aliases[] = { { "id", "feedback_id" } };

    // Only in the list, where `creation_date` is that of the latest message.
    QString firstContent, firstDate, lastContent, message_type_id;
    FeedbackContent firstContentType = FeedbackContent::Other;
    FeedbackContent lastContentType = FeedbackContent::Other;
};

struct VLFeedbackMessage {
    enum class Role { Tips = -1, Customer = 1, Service = 2 };
    enum class Status { Delivered = 0, Sending = 1, Failed = 2 };
    static constexpr auto DatePattern = "yyyy-MM-dd HH:mm:ss";

    void setImgurls(const QString &joined); // "small|large", or one address for both.

    Role roleType = Role::Service;
    FeedbackContent contentType = FeedbackContent::Text;
    QString content = {}; // Of a photo that is held for sending: its file.
    QString date = {};
    Status statusflag = Status::Delivered;
    QString smallImgurl = {}, largeImgurl = {};
    QString localId = {}; // In the FaildFeedbackCenter.
    QString imagePath = {}; // The copy for showing a photo that was sent from here.
    QString tipsContent = {};
};

struct VLFeedbacklistInfo : VLMessagePage {
    Records<VLFeedback> feedbacklist;
};

struct VLFeedbackDetail : VLMessagePage {
    QString message_type_id;
    Shared<VLFeedback> feedback;
    Records<VLFeedbackMessage> messagelist; // The reply's order reversed, so the oldest first.
};

// The customer's written questions to customer service.
class VLPocketCSService : public VLOldService {
public:
    using Done = Action<const VLModel &>;

    // One message on its way out.
    struct Post {
        static Post text(const QString &words, const QString &time);
        static Post photo(const QByteArray &bytes, const QString &time);

        FeedbackContent contentType;
        QByteArray body;
        QString time;
    };

    void isHaveUnreadFeedback(const QString &custId, Action<const VLFeedbackisHaveUnread &> done);
    void getFeedbacklist(int page, int pageSize, Action<const VLFeedbacklistInfo &> done);
    void getFeedbackDetail(const QString &feedbackId, int page, int pageSize, Action<const VLFeedbackDetail &> done);
    void chooseRelationId(const QString &feedbackId, const QString &orderId, Done done);

    // These are read from `dictOriginalData`.
    void getFeedbackType(const QString &typeId, Done done);
    void createFeedback(const QString &typeId, const Post &post, Done done);
    void publishFeedback(const QString &feedbackId, const Post &post, Done done);
};
