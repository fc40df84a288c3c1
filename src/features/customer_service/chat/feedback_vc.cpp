/*
 * Runs the chat screen about one question: it loads messages page by page, shows them in a table
 * and hands what the customer writes to the outbox. requestPage chooses the request: the greeting
 * of the question type while there is no question id, the newest page once the outbox is idle, or
 * an older page. A first reply rebuilds messagelist_ with the unsent messages at its end, and
 * older pages go in front. What the customer sends is appended at once and redrawn when its state
 * changes. setUpLoader must run before the first load, and again when the question gets its id.
 */
#include "features/customer_service/chat/feedback_vc.h"

#include "base/notices.h"
#include "features/customer_service/chat/feedback_msg_cell.h"
#include "features/customer_service/feedback_select_order_vc.h"
#include "features/customer_service/image_picker_vc.h"
#include "kit/containers/own_screen.h"
#include "kit/dialogs/action_sheet.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/login_presenter.h"

// The requests and countBeforePage must use the same size, otherwise olderCount_ would not match
// the pages that arrive.
static constexpr int ChatPageSize = 10;

static Records<ChatMessage> chatRowsOf(const Records<VLFeedbackMessage> &messages)
{
    Records<ChatMessage> rows;
    for (const auto &message : messages)
        rows.append(ChatMessage::of(*message));
    return rows;
}

// Counts the server's messages that are older than the whole given page. With a total of 23, page
// 1 leaves 13 before it and page 2 leaves 3; page 3 would give -7, which becomes 0.
static int countBeforePage(const VLFeedbackDetail &reply, int page)
{
    return int(std::max<qint64>(0, qint64(reply.total) - page * ChatPageSize));
}

Ref<VLFeedbackVC> VLFeedbackVC::ofNewQuestion(const QString &typeId)
{
    return make<VLFeedbackVC>(FeedbackOutbox::ofNewQuestion(typeId), QString());
}

Ref<VLFeedbackVC> VLFeedbackVC::ofQuestion(const QString &feedbackId, const QString &relationId)
{
    return make<VLFeedbackVC>(FeedbackOutbox::ofQuestion(feedbackId), relationId);
}

VLFeedbackVC::VLFeedbackVC(const Ref<FeedbackOutbox> &outbox, const QString &relationId)
    : outbox_(outbox)
    , openersRelationId_(relationId)
{
    setTitle("我要提问");
    setHidesTabBarWhenViewWillAppear(*this);
}

// Everything lies in room_, so the keyboard has to change only one height: the table stretches
// with it and the input bar keeps to the lower edge. Loading starts last, because the replies use
// the bars made here.
void VLFeedbackVC::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), room_);
    const double width = room_->width();
    const double barTop = room_->height() - ChatInputBar::LeastHeight;

    room_->add(tableView_).setFrame({ 0, ChatOrderBar::Height, width, barTop - ChatOrderBar::Height });
    tableView_->setResizing(ui::FlexibleHeight);
    tableView_->setBackground(Palette::white);
    tableView_->setSeparatorColor(Palette::clear);
    tableView_->setFooterView(make<ui::View>(QRectF(0, 0, width, 10)));
    tableView_->setDataSource(this);
    tableView_->setDelegate(this);

    selectOrderView_ = &room_->add(make<ChatOrderBar>(width, Action<>(this, &VLFeedbackVC::selectOrder)));
    selectOrderView_->setOrderId(openersRelationId_);

    const ChatInputBar::Actions actions { .send = { this, &VLFeedbackVC::sendText },
        .pickPhoto = { this, &VLFeedbackVC::showImagePickerController },
        .didChangeRoom = { this, &VLFeedbackVC::fitTable } };
    toolBar_ = &room_->add(make<ChatInputBar>(QRectF(0, barTop, width, ChatInputBar::LeastHeight), actions));
    toolBar_->setResizing(ui::FlexibleTop);

    observe(ui::keyboardWillMove, { this, &VLFeedbackVC::keyboardWillChange });
    setUpLoader();
    loader_.load();
}

void VLFeedbackVC::viewWillAppear()
{
    setBarHidden(false, ui::Animated::Yes);
    // A chat about the same question shares this outbox, which has a single delegate, so the
    // screen that appears claims it again. Changes may have gone unreported here until now, hence
    // the reload.
    outbox_->setDelegate(this);
    tableView_->reload();
}

// The failure cover depends on whether the question exists. Without an id there is none, as
// didFailToLoad then either keeps the greeting or closes the screen.
void VLFeedbackVC::setUpLoader()
{
    loader_.setUp({ .failure = feedback_id().isNull() ? FailureCover::none() : FailureCover::picture(),
        .toast = LoaderOptions::Toast::Always,
        .login = LoaderOptions::Login::Needed,
        .didFail = { this, &VLFeedbackVC::didFailToLoad },
        .didChange = { this, &VLFeedbackVC::showOlderMessagesState } });
}

// Page 1 waits until no message is under way. Older pages need no wait, since moreDataDidLoad
// takes only messages from before those that show. Without an id, every page number leads to the
// request for the type.
void VLFeedbackVC::requestPage(int page)
{
    if (feedback_id().isNull())
        service_.getFeedbackType(outbox_->typeId(), loader_.expect(this, &VLFeedbackVC::getFeedbackTypeResult));
    else if (page == 1)
        outbox_->whenIdle(loader_.step<bool>({ this, &VLFeedbackVC::requestNewest }));
    else
        service_.getFeedbackDetail(
            feedback_id(), page, ChatPageSize, loader_.expect(this, &VLFeedbackVC::moreDataDidLoad));
}

// A list that has crossed a message on its way would double or lose it, so it is asked for again.
void VLFeedbackVC::requestNewest()
{
    const auto show = loader_.expect(this, &VLFeedbackVC::getFeedbackDetailResult);
    // If the count was 3 when the request left and is 4 when the reply comes, the reply is dropped
    // and page 1 is requested anew, which waits for the outbox again.
    const auto check = [this, show, before = outbox_->enqueuedCount()](const VLFeedbackDetail &reply) {
        outbox_->enqueuedCount() == before ? show(reply) : requestPage(1);
    };
    service_.getFeedbackDetail(feedback_id(), 1, ChatPageSize, loader_.step<VLFeedbackDetail>({ this, check }));
}

// Fills a new chat with the type's tips and greeting, each left out when empty, and then the
// unsent messages. Once the question has an id the reply is dropped, because clearing messagelist_
// would remove messages that were sent and are no longer in unsent().
void VLFeedbackVC::getFeedbackTypeResult(const VLModel &reply)
{
    if (!feedback_id().isNull()) // Created meanwhile.
        return;
    const Value type = reply.dictOriginalData["result"];
    if (const QString id = type["id"].text(); !id.isEmpty())
        outbox_->setTypeId(id);
    firstServiceContent_ = type["first_content"].text();

    messagelist_.clear();
    if (const QString tips = type["tips_content"].text(); !tips.isEmpty())
        messagelist_ += ChatMessage::of({ .roleType = ChatMessage::Role::Tips, .tipsContent = tips });
    if (const QString greeting = type["system_content"].text(); !greeting.isEmpty())
        messagelist_ += ChatMessage::of({ .content = greeting, .date = type["time"].text() });
    messagelist_ += outbox_->unsent();
    tableView_->reload();
}

void VLFeedbackVC::getFeedbackDetailResult(const VLFeedbackDetail &reply)
{
    // Must come before unsent() is read: a message that failed here but is in the server's list
    // would otherwise show twice.
    outbox_->settle(reply.messagelist);
    messagelist_ = chatRowsOf(reply.messagelist) + outbox_->unsent();
    olderCount_ = countBeforePage(reply, 1);
    loader_.setPageCount(reply.pageCount);
    // An order picked in this chat wins over the one in the reply, which may not know of it yet.
    const QString &picked = outbox_->attachedOrder();
    selectOrderView_->setOrderId(picked.isEmpty() ? reply.feedback->relation_id : picked);
    tableView_->reload();
    scrollToBottom(ui::Animated::No);
}

// Pages count from the newest message, so each one written meanwhile pushes one that shows into this page.
void VLFeedbackVC::moreDataDidLoad(const VLFeedbackDetail &reply)
{
    // With 23 messages, olderCount_ is 13 after page 1. If two more are written, page 2 comes with
    // a total of 25 and before is 5, so only its first 13 - 5 = 8 messages are added; the other
    // two already show. If ten or more are written, nothing is added and olderCount_ stays 13,
    // which is what the min is for.
    const int before = countBeforePage(reply, loader_.page());
    const auto older = chatRowsOf(reply.messagelist.mid(0, std::max(0, olderCount_ - before)));
    olderCount_ = std::min(olderCount_, before);
    messagelist_ = older + messagelist_;
    loader_.setPageCount(reply.pageCount);
    tableView_->reload();
    // Keeps the customer near the old place: the end of the added messages goes to the top, with
    // the formerly first one shortly below. If nothing was added, this is row 0.
    tableView_->scrollRowToTop({ 0, std::max<int>(0, older.size() - 1) }, ui::Animated::No);
}

// Acts only on a failed first page; an older one is asked for again by willDisplay. A new question
// whose greeting has loaded stays usable, and without it the screen is locked and closes after a
// short delay.
void VLFeedbackVC::didFailToLoad()
{
    if (!loader_.isFirstPage())
        return;
    if (!feedback_id().isNull()) {
        view().endEditing();
        if (loader_.hasContent())
            loader_.offerRetry();
    } else if (!loader_.hasContent()) {
        room_->setInteractive(false); // What was typed now would go with the screen.
        closing_.once(3, { this, [this] { closeOwnScreen(*this); } });
    }
}

void VLFeedbackVC::showOlderMessagesState()
{
    // Row 0 holds a message when nothing older is left; the cast then gives null and the cell
    // stays as it is.
    if (auto *const cell = dynamic_cast<OlderMessagesCell *>(tableView_->cellAt({ 0, 0 })))
        cell->setLoading(loader_.isLoading());
}

void VLFeedbackVC::didCreateQuestion(const QString &time)
{
    // The options were chosen while there was no id, so they are set anew to give later failures
    // the picture cover.
    setUpLoader();
    if (firstServiceContent_.isEmpty())
        return;
    messagelist_ += ChatMessage::of({ .content = firstServiceContent_, .date = time });
    tableView_->reload();
    scrollToBottom(ui::Animated::Yes);
}

void VLFeedbackVC::loginDidLapse(int endedLoginsBefore)
{
    // Not over a screen that the customer has gone on to, nor again after giving up.
    if (isOnStack() && view().isInWindow())
        VLUIUtils::shareLogin(
            endedLoginsBefore, { this, [this](bool isLoggedIn) { isLoggedIn ? reloadData() : leave(); } });
}

void VLFeedbackVC::showSent(const Shared<ChatMessage> &message)
{
    messagelist_ += message;
    view().endEditing();
    tableView_->reload();
    scrollToBottom(ui::Animated::Yes);
}

void VLFeedbackVC::selectOrder()
{
    // Runs when the order screen hands back its choice. The id goes out as a message of its own,
    // stays with the outbox for later successes and fills the bar.
    const auto attach = [this](const QString &orderId) {
        sendText("订单号：" + orderId);
        outbox_->attachOrder(orderId);
        selectOrderView_->setOrderId(orderId);
    };
    if (!selectOrderView_->hasOrder())
        push(make<VLFeedbackSelectOrderVC>(Action<const QString &>(this, attach)));
}

void VLFeedbackVC::showImagePickerController()
{
    view().endEditing();
    VLActionSheet::callWithTitle({},
        { { "拍照", { this, [this] { takeImageFrom(device::PhotoSource::Camera); } } },
            { "从相册选择", { this, [this] { takeImageFrom(device::PhotoSource::Library); } } } });
}

void VLFeedbackVC::takeImageFrom(device::PhotoSource source)
{
    if (!device::hasPhotos(source)) {
        const bool isCamera = source == device::PhotoSource::Camera;
        return VLAlertView::callAlert("提示", isCamera ? "您的设备不支持拍照功能" : "您的设备无法读取相册", { "确定" });
    }
    push(make<VLImagePickerVC>(source, Action<const ui::Image &>(this, &VLFeedbackVC::didPickImage)), ui::Animated::No);
}

void VLFeedbackVC::didPickImage(const ui::Image &image)
{
    // Runs once the background work is done. Without JPEG data there is nothing to send, so the
    // customer gets a notice and no message is queued.
    const auto send = [this](const ChatPhoto &photo) {
        if (photo.jpeg.isEmpty())
            return VLToast::showToast("无法读取这张照片");
        showSent(outbox_->sendPhoto(photo));
    };
    inBackground([image] { return ChatPhoto::from(image); }, { this, send });
}

void VLFeedbackVC::keyboardWillChange(const Value &keyboard)
{
    // With a view of 800 and a keyboard of 300, room_ gets 500. Off the window the keyboard is
    // ignored and room_ takes the full height.
    const double height = view().height() - (view().isInWindow() ? keyboard["height"].real() : 0);
    if (height == room_->height())
        return;
    ui::animate(keyboard["seconds"].real(), [&] { room_->setHeight(height); });
    // Scrolling during a drag would pull the table from under the finger.
    if (!tableView_->isDragging())
        scrollToBottom(ui::Animated::Yes);
}

void VLFeedbackVC::fitTable()
{
    // The table ends where the input bar begins: with the table at 40 and the bar at 600, it is
    // 560 high.
    tableView_->setHeight(toolBar_->y() - tableView_->y());
    scrollToBottom(ui::Animated::Yes);
}

void VLFeedbackVC::scrollToBottom(ui::Animated animated)
{
    // Content of 900 in a table of 400 gives an offset of 500; content shorter than the table
    // gives 0 instead of a negative offset.
    const double end = std::max(0.0, tableView_->contentSize().height() - tableView_->height());
    tableView_->setContentOffset({ 0, end }, view().isInWindow() ? animated : ui::Animated::No);
}

// Going back through the messages puts the keyboard away.
void VLFeedbackVC::didScroll(ui::ScrollView &table)
{
    const double position = table.contentOffset().y();
    // Moves that are not a drag only shift the mark, so scrolling by code never closes the
    // keyboard. In a drag the mark stays at the lowest point, so small steps add up: from 300,
    // offsets of 280 and 260 do nothing, and 249 ends the editing.
    if (position > lastPosition_ || !table.isDragging()) {
        lastPosition_ = position;
    } else if (position < lastPosition_ - 50) {
        lastPosition_ = position;
        view().endEditing();
    }
}

double VLFeedbackVC::heightForRow(ui::TableView &, ui::IndexPath path)
{
    // The row for older messages gives -1 here, which is how the table methods tell it from a
    // message.
    const int index = path.row - firstMessageRow();
    return index < 0 ? OlderMessagesCell::Height : VLFeedbackMsgCell::heightFor(*elementAt(messagelist_, index));
}

Ref<ui::TableCell> VLFeedbackVC::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const int index = path.row - firstMessageRow();
    if (index < 0) {
        const auto cell = table.reuse<OlderMessagesCell>("older");
        cell->setLoading(loader_.isLoading());
        return cell;
    }
    const auto cell = table.reuse<VLFeedbackMsgCell>("message");
    cell->setMsg(elementAt(messagelist_, index));
    return cell;
}

// A failure doesn't redraw the rows, so its page is asked for again only when this row comes back.
void VLFeedbackVC::willDisplay(ui::TableView &, ui::TableCell &cell, ui::IndexPath)
{
    if (auto *const older = dynamic_cast<OlderMessagesCell *>(&cell)) {
        // Comes before setLoading, so that the row shows the state this call leaves behind.
        loader_.loadMore();
        older->setLoading(loader_.isLoading());
    }
}

void VLFeedbackVC::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    if (const int index = path.row - firstMessageRow(); index >= 0)
        outbox_->reSendMsg(elementAt(messagelist_, index));
}
