/*
 * Lists the customer's questions page by page and opens the one that is tapped. Each time the
 * screen is about to appear the loader refreshes; requestPage then asks the service, and the reply
 * goes to showPage. The rows live in the list while the loader tracks pages and content, so the
 * two have to be changed together.
 */
#include "features/customer_service/feedbacklist_vc.h"

#include "features/customer_service/chat/feedback_vc.h"
#include "features/customer_service/service_parts.h"
#include "kit/view_parts.h"
#include "services/messages/message_center.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

namespace {

// A photo becomes a fixed word. A type that is neither photo nor text gives an empty line,
// whatever its content holds.
QString summaryOf(const QString &content, FeedbackContent type)
{
    if (type == FeedbackContent::Photo)
        return "[图片]";
    return type == FeedbackContent::Text ? content : QString();
}

class VLFeedbackCell : public ui::TableCell {
public:
    static constexpr double Height = 85;

    VLFeedbackCell()
    {
        setBackground(Palette::page);
        content().add(make<ui::ImageView>(QRectF(15, 10, 16, 16), "kefu_questionSign"));
        content().add(make<ui::ImageView>(QRectF(15, 38, 16, 16), "kefu_answerSign"));
        addClosingLine(content(), Height - 1);
    }

    // Sets all four views on each call, so nothing stays from a question that the cell showed
    // before.
    void show(const VLFeedback &question)
    {
        unReadSignView_->setHidden(integerOf(question.is_have_unread) != 1);
        questionLbl_->setText(summaryOf(question.firstContent, question.firstContentType));
        answerLbl_->setText(summaryOf(question.lastContent, question.lastContentType));
        dateLbl_->setText(feedbackDateText(question.creation_date, "yyyy年MM月dd日   HH:mm"));
    }

private:
    // Declared before the labels, as members are initialized in this order and the label frames
    // need it. With a window of 320 the texts are 269 wide and end 15 from the right edge.
    const double width_ = ui::window().width();
    const Ref<ui::ImageView> unReadSignView_ = &content().add(make<ui::ImageView>(QRectF(3, 14, 8, 8), "kefu_tishi"));
    const Ref<ui::Label> questionLbl_ = &addLabel(content(), { 36, 10, width_ - 51, 16 }, {}, 14, Palette::mid);
    const Ref<ui::Label> answerLbl_ = &addLabel(content(), { 36, 38, width_ - 51, 16 }, {}, 14);
    const Ref<ui::Label> dateLbl_
        = &addLabel(content(), { 15, 63, width_ - 30, 14 }, {}, 12, Palette::mid, Qt::AlignRight);
};

}

VLFeedbacklistVC::VLFeedbacklistVC()
{
    setTitle("我的提问");
}

void VLFeedbacklistVC::viewDidLoad()
{
    list_->fill<VLFeedbackCell>(
        *this, { "tiwen", { 53, 50 }, "您暂无提问记录" }, { this, &VLFeedbacklistVC::openQuestion });
    list_->table().setBackground(Palette::page);
    list_->table().setSeparatorColor(Palette::clear);

    loader_.setUp({ .toast = LoaderOptions::Toast::Always,
        .login = LoaderOptions::Login::Needed,
        .didFail = { this, &VLFeedbacklistVC::didFail } });
    // Four rows of 85 make 340, and the distance follows if the cell's height changes.
    loader_.loadMoreAtEndOf(list_->table(), 4 * VLFeedbackCell::Height);
}

void VLFeedbacklistVC::viewWillAppear()
{
    loader_.refresh();
}

void VLFeedbacklistVC::requestPage(int page)
{
    pocketCSService_.getFeedbacklist(page, 10, loader_.expect(this, &VLFeedbacklistVC::showPage));
}

void VLFeedbacklistVC::showPage(const VLFeedbacklistInfo &reply)
{
    loader_.setPageCount(reply.pageCount);
    list_->showPage(reply.feedbacklist, loader_.isFirstPage());
}

// The old rows would show dots and answers that are no longer true.
void VLFeedbacklistVC::didFail()
{
    // Only a failed first page with content still on show goes further. If a later page fails the
    // rows stay, and without content there is nothing to clear.
    if (!loader_.isFirstPage() || !loader_.hasContent())
        return;
    list_->clear();
    loader_.dropContent();
    loader_.offerRetry();
}

void VLFeedbacklistVC::openQuestion(const VLFeedback &question)
{
    push(VLFeedbackVC::ofQuestion(question.feedback_id, question.relation_id));
    // The row's own dot isn't touched here; the refresh on coming back fetches the flag anew.
    if (question.is_have_unread == "1")
        VLMessageCenter::readMessage(question.message_type_id, "0", question.feedback_id);
}
