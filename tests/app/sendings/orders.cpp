/*
 * Lists what a customer can send to the shop after an order has been placed: cancelling it,
 * changing its invoice or receiver, reviewing and replying. The lambdas are steps, some leading up
 * to the last tap and some being that tap, and the table at the end pairs them with the request
 * and the words to be read. Nothing runs here, as the steps are only stored and called later by a
 * test.
 */
#include "app/sendings/sent_things.h"
#include "features/account/swiping.h"
#include "features/orders/cancel_reason_controller.h"
#include "features/reviews/my_review_detail_vc.h"
#include "features/reviews/writing/my_review_edit_vc.h"
#include "shell/screens.h"

static constexpr auto Unpaid = "8021457736";

QList<Sent> SentThings::afterOrdering()
{
    // Stops before "提交", because that tap is the row's send step and has to be repeatable on its
    // own.
    const auto chooseReason = [] {
        push(make<CancelReasonController>("8020871265"));
        tap("不想买了");
    };
    const auto changeInvoice = [] {
        constexpr QPointF TitleField(200, 91);
        open(QString("order://id=") + Unpaid);
        scrollTo("抬头  个人");
        tap("抬头  个人");
        tapAt(TitleField);
        type("公司");
    };
    const auto changeReceiver = [] {
        push(screens().receiverChange({ .order_id = Unpaid, .name = "林小", .phone = "13812345678" }, Action<>()));
        type("满");
    };
    // The product is a parameter so that the row can review 1607 and reviewLamp, as the other
    // thing, 1601.
    const auto writeReview = [](const QString &productId) {
        push(make<VLMyReviewEditVC1>(
            ReviewSubject { ReviewType::Merchant, productId, "7912875", {}, "枕头" }, Action<>()));
        typeInto(reviewPrompt(ReviewType::Merchant), "枕头很软，很喜欢\n");
    };
    const auto reviewLamp = [writeReview] {
        writeReview("1601");
        tap("发表评论");
    };
    const auto writeReply = [] {
        show("review-replies");
        tap("回应");
        type("说得很对啊");
    };
    // The newline is what sends, so it is kept out of writeReply, which only leaves the text in
    // the field.
    const auto sendReply = [] {
        tap("回应");
        type("\n");
    };

    // Writes and sends in one go, since its text already ends in the newline.
    const auto replyElsewhere = [] {
        const auto review = make<VLMyReviewDetailVC>("1", ReviewWriter::Anybody);
        push(review);
        review->addFeedBack();
        type("我也这么觉得\n");
    };

    // A row with steps in place of Sent::Harmless says how another thing is sent. For add_cart the
    // button reads 5, which is the 3 pieces of the prepared cart and 2 from the order.
    return {
        { "OrderActions", "cancel_order", opening(QString("order://id=") + Unpaid), tapping({ "取消订单", "取消订单" }),
            "订单已取消，礼券冲抵金额稍后返还账户", Sent::Harmless },
        { "OrderActions", "express_submit", opening("order://id=7921309"), tapping({ "确认收货" }), "确认收货成功",
            Sent::Harmless },
        { "CancelReasonController", "submit_order_cancel_reason", chooseReason, tapping({ "提交" }),
            "提交成功，非常感谢您的反馈", Sent::Harmless, "提交失败" },
        { "VLMyOrderDetailVC", "add_cart", opening("order://id=7912875"), tapping({ "重新购买" }), "去结算(5)",
            addBook },
        { "InvoiceModifyViewController", "update_invoice_receiver", changeInvoice, tapping({ "保存" }), nullptr,
            Sent::Harmless },
        { "AddressEntry", "update_invoice_receiver", changeReceiver, tapping({ "保存" }), nullptr, Sent::Harmless,
            "修改地址失败:系统繁忙" },

        { "ReviewEditor", "add_review", [writeReview] { writeReview("1607"); }, tapping({ "发表评论" }), "评论发表成功",
            reviewLamp, "抱歉，提交失败，再试试吧" },
        { "VLMyReviewDetailVC", "add_review_feedback", writeReply, sendReply, "回应成功", replyElsewhere },
        { "VLMyReviewDetailVC", "add_vote", [] { show("review-replies"); }, tapping({ "赞" }), "赞成功", Sent::Harmless,
            "已经赞过" },
    };
}
