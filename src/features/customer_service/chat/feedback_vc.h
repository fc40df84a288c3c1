/*
 * Declares the chat screen, which connects a table, a page loader and the outbox of one question.
 * The loader calls requestPage, the outbox reports through the delegate methods, and the table
 * reads its rows from messagelist_. The screen holds the outbox by a strong reference and is held
 * by it only weakly, so the two don't keep each other alive.
 */
#pragma once

#include "base/clock.h"
#include "device/photos.h"
#include "features/customer_service/chat/chat_bars.h"
#include "features/customer_service/chat/feedback_outbox.h"
#include "shell/loading/loader.h"
#include "shell/screens.h"
#include "ui/tables/table_view.h"

// The chat about one question. Its opener marks the answer as read.
class VLFeedbackVC : public ui::ViewController,
                     public QuestionScreen,
                     public FeedbackOutboxDelegate,
                     public ui::TableDataSource,
                     public ui::ScrollDelegate {
public:
    static Ref<VLFeedbackVC> ofNewQuestion(const QString &typeId);
    static Ref<VLFeedbackVC> ofQuestion(const QString &feedbackId, const QString &relationId = {});

    VLFeedbackVC(const Ref<FeedbackOutbox> &outbox, const QString &relationId);

    // Null until a new question has been created, and requestPage and the failure handling turn on
    // that.
    QString feedback_id() const override { return outbox_->feedbackId(); }
    void reloadData() override { loader_.refresh(); }

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void setUpLoader();

    void requestPage(int page);
    void requestNewest();
    void getFeedbackTypeResult(const VLModel &reply);
    void getFeedbackDetailResult(const VLFeedbackDetail &reply);
    void moreDataDidLoad(const VLFeedbackDetail &reply);
    void didFailToLoad();
    void showOlderMessagesState();

    // The rows share their ChatMessage objects with the outbox, so a redraw is enough to show a
    // new state.
    void messagesDidChange() override { tableView_->reload(); }
    void didCreateQuestion(const QString &time) override;
    void loginDidLapse(int endedLoginsBefore) override;

    void sendText(const QString &text) { showSent(outbox_->sendText(text)); }
    void showSent(const Shared<ChatMessage> &message);
    void selectOrder();
    void showImagePickerController();
    void takeImageFrom(device::PhotoSource source);
    void didPickImage(const ui::Image &image);

    void keyboardWillChange(const Value &keyboard);
    void fitTable();
    void scrollToBottom(ui::Animated animated);
    void didScroll(ui::ScrollView &table) override;

    // While there are more pages, row 0 is the row for older messages and message i lies in row i
    // + 1; otherwise it lies in row i. The table must be reloaded when this changes, or rows and
    // messages no longer match.
    int firstMessageRow() const { return loader_.hasMore() ? 1 : 0; }
    int numberOfRows(ui::TableView &, int) override { return firstMessageRow() + messagelist_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void willDisplay(ui::TableView &, ui::TableCell &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    Ref<FeedbackOutbox> outbox_;
    const QString openersRelationId_;
    Records<ChatMessage> messagelist_; // The oldest first.
    // Tells moreDataDidLoad how much of the next page is not yet in messagelist_.
    int olderCount_ = 0; // The server's messages before the first that shows.
    QString firstServiceContent_; // Said as soon as a new question is created.

    const Ref<ui::View> room_ = make<ui::View>(); // What the keyboard leaves.
    const Ref<ui::TableView> tableView_ = make<ui::TableView>();
    Ref<ChatOrderBar> selectOrderView_;
    Ref<ChatInputBar> toolBar_;
    // The offset from which didScroll measures how far the customer has dragged back.
    double lastPosition_ = 0;

    Timer closing_;
    VLPocketCSService service_;
    Loader loader_ { this, &VLFeedbackVC::requestPage };
};
