#include "features/customer_service/feedbacklist_vc.h"

#include "features/customer_service/chat/feedback_vc.h"
#include "features/customer_service/service_parts.h"
#include "kit/tables/plain_table.h"
#include "kit/view_parts.h"
#include "services/messages/message_center.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

namespace {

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

    void resetViewWith(const VLFeedback &question)
    {
        unReadSignView_->setHidden(integerOf(question.is_have_unread) != 1);
        questionLbl_->setText(summaryOf(question.firstContent, question.firstContentType));
        answerLbl_->setText(summaryOf(question.lastContent, question.lastContentType));
        dateLbl_->setText(feedbackDateText(question.creation_date, "yyyy年MM月dd日   HH:mm"));
    }

private:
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
    fillWithTable(*this, tableView_, this);
    tableView_->setBackground(Palette::page);
    tableView_->setSeparatorColor(Palette::clear);
    initEmptyDataView();

    loader_.setUp({ .toast = LoaderOptions::Toast::Always,
        .login = LoaderOptions::Login::Needed,
        .didFail = { this, &VLFeedbacklistVC::didFail },
        .didChange = { this, [this] { ui::StatusBar::setBusy(loader_.isLoading()); } } });
    loader_.loadMoreAtEndOf(*tableView_, 4 * VLFeedbackCell::Height);
    customerWatch_.start(*this, loader_, { this, &VLFeedbacklistVC::clearRows });
}

void VLFeedbacklistVC::initEmptyDataView()
{
    const double width = view().width();
    view().add(emptyDataView_).setFrame({ 0, view().height() / 2 - 65, width, 90 });
    emptyDataView_->setResizing(ui::FlexibleTop | ui::FlexibleBottom);
    emptyDataView_->setInteractive(false);
    emptyDataView_->setHidden(true);
    emptyDataView_->add(make<ui::ImageView>(QRectF((width - 53) / 2, 0, 53, 50), "tiwen"));
    addLabel(*emptyDataView_, { 0, 60, width, 14 }, "您暂无提问记录", 14, Palette::mid, Qt::AlignHCenter);
}

void VLFeedbacklistVC::viewWillAppear()
{
    loader_.refresh();
}

void VLFeedbacklistVC::viewWillDisappear()
{
    ui::StatusBar::setBusy(false);
}

void VLFeedbacklistVC::requestPage(int page)
{
    pocketCSService_.getFeedbacklist(page, 10, loader_.expect(this, &VLFeedbacklistVC::showPage));
}

void VLFeedbacklistVC::showPage(const VLFeedbacklistInfo &reply)
{
    feedbacklist_ = loader_.isFirstPage() ? reply.feedbacklist : feedbacklist_ + reply.feedbacklist;
    loader_.setPageCount(reply.pageCount);
    emptyDataView_->setHidden(!feedbacklist_.isEmpty());
    tableView_->reload();
}

// The old rows would show dots and answers that are no longer true.
void VLFeedbacklistVC::didFail()
{
    if (!loader_.isFirstPage() || !loader_.hasContent())
        return;
    clearRows();
    loader_.dropContent();
    loader_.offerRetry();
}

void VLFeedbacklistVC::clearRows()
{
    feedbacklist_.clear();
    emptyDataView_->setHidden(true);
    tableView_->reload();
}

double VLFeedbacklistVC::heightForRow(ui::TableView &, ui::IndexPath)
{
    return VLFeedbackCell::Height;
}

Ref<ui::TableCell> VLFeedbacklistVC::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<VLFeedbackCell>("question");
    cell->resetViewWith(*elementAt(feedbacklist_, path.row));
    return cell;
}

void VLFeedbacklistVC::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    const auto question = elementAt(feedbacklist_, path.row);
    push(VLFeedbackVC::ofQuestion(question->feedback_id, question->relation_id));
    if (question->is_have_unread == "1")
        VLMessageCenter::readMessage(question->message_type_id, "0", question->feedback_id);
}
