#pragma once

#include "core/request/old_service.h"
#include "services/product/review_records.h"

enum class ReviewFilter { All = 1, Good, Middling, Bad };
enum class ReviewWriter { Anybody, Me };

// What a customer says about something that they have bought.
struct ReviewDraft {
    static constexpr double PhotoQuality = 0.6;

    QString orderId;
    QString productId;
    int score = 5; // The number of stars: here 5 is the best.
    QString title = {};
    QString body = {};
    QList<QByteArray> photos = {}; // JPEG files. Making them is slow: leave it to a worker.
};

// Reading and writing reviews, and telling the shop what one thinks of the app.
class VLReviewService : public VLOldService {
public:
    using Done = Action<const VLModel &>;

    void getReviewListByProductId(const QString &productId, Action<const VLProductReviewsInfo &> done); // First page.
    void getReviewListByProductId(const QString &productId, int page, int pagesize, ReviewFilter filter,
        Action<const VLProductReviewsInfo &> done);
    void getReviewDetailWithReviewId(
        const QString &reviewId, int page, int pageSize, ReviewWriter writer, Action<const VLReviewDetail &> done);
    void getMyReviewsForPage(int page, int pageSize, Action<const VLMyReviewsInfo &> done);

    void addReview(const ReviewDraft &review, Done done);
    void add_voteByReviewID(const QString &reviewId, Done done); // It was helpful.
    void add_review_feedback_actionByReviewID(const QString &reviewId, const QString &reply, Done done);
    void addFeedback(const QString &content, const QString &feedbackType, const QString &mobile, Done done);

    // The server's older interface. The last two are read from `dictOriginalData`.
    void getWonderfulReview(const QString &productId, Action<const WonderfulReview &> done);
    void getReviewListById(
        const QString &productId, int page, int pageSize, const QString &sort, Action<const VLReviewList &> done);
    void getReviewDetailByReviewID(
        const QString &reviewId, ReviewWriter writer, int page, Action<const VLReviewDetail &> done);
    void getMyReviewListForPage(int page, int pageSize, Done done);
    void getUnReviewListForPage(int page, int pageSize, Done done);
};
