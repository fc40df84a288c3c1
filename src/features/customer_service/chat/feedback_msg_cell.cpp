/*
 * Lays out and fills the rows of the chat. The places are worked out from the message and the
 * window's width by functions that both heightFor and setMsg use, so the height of a row fits what
 * is put into it. setMsg sets everything anew for a reused cell, ending with the photo and the
 * sending status. A tap on the photo decodes the local file in the background before anything is
 * shown.
 */
#include "features/customer_service/chat/feedback_msg_cell.h"

#include "base/files.h"
#include "features/customer_service/service_parts.h"
#include "kit/overlays/photo_view.h"
#include "kit/view_parts.h"
#include "ui/views/window.h"

#include <cmath>

namespace {

constexpr QColor ServiceBubble { 230, 240, 170 };
constexpr QColor ServiceWords { 90, 120, 0 };

// Text or photo, and date, count inside the bubble.
struct BubblePlaces {
    QRectF bubble;
    QRectF content;
    QRectF date;
};

QRectF chatTipsFrame(const ChatMessage &message)
{
    const double width = ui::window().width() - 20;
    return { 10, 10, width, std::ceil(graphics::textSize(message.tipsContent, 12, { width, 0 }).height()) };
}

QRectF chatTextFrame(const QString &text)
{
    constexpr double Widest = 205;
    const QSizeF plain = graphics::textSize(text, 14);
    if (plain.width() <= Widest)
        return { 10, 10, std::ceil(plain.width()), std::ceil(plain.height()) };
    // Wraps by characters, as contentLbl_ does. If the two differed, the measured height would not
    // fit the text shown.
    return { 10, 8, Widest,
        std::ceil(graphics::textSize(text, 14, { Widest, 0 }, ui::LineBreak::Characters).height()) };
}

// A customer's text of 60 by 17 ends at y 27, and its date reaches from 32 to 46. The bubble is
// then 54 high and 115 wide, and in a window of 320 it starts at x 195.
BubblePlaces bubblePlacesOf(const ChatMessage &message)
{
    const QRectF content = message.contentType == FeedbackContent::Text
        ? chatTextFrame(message.content)
        : QRectF(10, 5, ChatPhoto::ThumbnailSide, ChatPhoto::ThumbnailSide);
    const QRectF date(10, content.bottom() + 5, 100, 14);
    // At least 115, as the date below takes 100 from x 10, however short the text is.
    const double width = std::max(content.width() + 20, 115.0);
    const double x = message.roleType == ChatMessage::Role::Customer ? ui::window().width() - 10 - width : 10;
    return { { x, 10, width, date.bottom() + 8 }, content, date };
}

}

VLFeedbackMsgCell::VLFeedbackMsgCell()
    : tipsContentLbl_(&addLabel(content(), {}, {}, 12, Palette::mid))
    , msgView_(&content().add(make<ui::View>()))
    , contentLbl_(&addLabel(*msgView_, {}, {}, 14))
    , urlImageView_(
          &msgView_->add(make<VLURLImageView>(QRectF(0, 0, ChatPhoto::ThumbnailSide, ChatPhoto::ThumbnailSide))))
    , dateLbl_(&addLabel(*msgView_, {}, {}, 12, Palette::dark))
    , indicator_(&content().add(make<ui::Spinner>()))
    , faildSign_(&content().add(make<ui::ImageView>(QRectF(), "fasongshibai")))
{
    setSelectionColor(Palette::clear);
    tipsContentLbl_->setLines(0);
    msgView_->setRadius(6);
    contentLbl_->setLines(0);
    contentLbl_->setLineBreak(ui::LineBreak::Characters);
    urlImageView_->setFit(ui::ImageView::Whole);
    urlImageView_->setInteractive(true);
    urlImageView_->setBShowSpinner(true);
    urlImageView_->setDelegate(this);
}

double VLFeedbackMsgCell::heightFor(const ChatMessage &message)
{
    const bool isTip = message.roleType == ChatMessage::Role::Tips;
    // The bottom rather than the height, so that the 10 above the bubble or tip is counted.
    return (isTip ? chatTipsFrame(message) : bubblePlacesOf(message).bubble).bottom();
}

void VLFeedbackMsgCell::setMsg(const Shared<ChatMessage> &message)
{
    msg_ = message;
    const bool isTip = message->roleType == ChatMessage::Role::Tips;
    tipsContentLbl_->setHidden(!isTip);
    tipsContentLbl_->setText(message->tipsContent);
    tipsContentLbl_->setFrame(chatTipsFrame(*message));

    const BubblePlaces places = bubblePlacesOf(*message);
    const bool isOwn = message->roleType == ChatMessage::Role::Customer;
    const bool isText = message->contentType == FeedbackContent::Text;
    msgView_->setHidden(isTip);
    msgView_->setFrame(places.bubble);
    msgView_->setBackground(isOwn ? Palette::pale : ServiceBubble);
    contentLbl_->setFrame(places.content);
    // Emptied for a photo, whose content can be a path.
    contentLbl_->setText(isText ? message->content : QString());
    contentLbl_->setTextColor(isOwn ? Palette::dark : ServiceWords);
    urlImageView_->setHidden(isText);
    urlImageView_->setPosition(places.content.center());
    dateLbl_->setFrame(places.date);
    dateLbl_->setText(feedbackDateText(message->date, "yyyy-MM-dd HH:mm"));
    showPhoto();
    setStatusView();
}

// A thumbnail from this device goes before the server's address. It is set after startLoading,
// which gets an empty address in that case, so that it is the last image given to the view.
void VLFeedbackMsgCell::showPhoto()
{
    urlImageView_->startLoading(msg_->thumbnail ? QString() : msg_->smallImgurl);
    if (msg_->thumbnail)
        urlImageView_->updateLayer(msg_->thumbnail);
}

// Spinner and failure sign share one place, 20 to the left of the bubble, and the status lets at
// most one of them show. The bubble's frame is read here, so setMsg has to set it before.
void VLFeedbackMsgCell::setStatusView()
{
    const QPointF middle(msgView_->x() - 20, msgView_->frame().center().y());
    indicator_->setPosition(middle);
    msg_->statusflag == ChatMessage::Status::Sending ? indicator_->start() : indicator_->stop();
    faildSign_->setPosition(middle);
    faildSign_->setHidden(msg_->statusflag != ChatMessage::Status::Failed);
}

void VLFeedbackMsgCell::vlURLImageViewDidTap(VLURLImageView &, QPointF, const ui::Image &)
{
    // The message is captured by itself, because the cell may have got another one by the time the
    // file is decoded.
    const auto show = [this, message = msg_](const ui::Image &local) {
        if (!isInWindow())
            return;
        const QRectF from = urlImageView_->convert(urlImageView_->bounds());
        // The local file comes first, then the large picture from the server, then the thumbnail.
        // With none of them, nothing opens.
        if (!local && !message->largeImgurl.isEmpty())
            VLPhotoView::showImageWithUrl(message->largeImgurl, VLPhotoView::Indicator::Yes, from);
        else if (local || message->thumbnail)
            VLPhotoView::showImage(local ? local : message->thumbnail, from);
    };
    // imagePath is asked first, as the outbox clears the content of a photo once it is delivered.
    const QString path = msg_->imagePath.isEmpty() ? msg_->content : msg_->imagePath;
    inBackground([path] { return ui::Image::decode(Files::read(path)); }, { this, show });
}

OlderMessagesCell::OlderMessagesCell()
{
    setSelectionColor(Palette::clear);
    // The pill is 80 wide and starts at 120, which is the middle of a row of 320.
    ui::View &pill = addBox(content(), { 120, 0, 80, Height }, Palette::grey(0, 128));
    pill.setRadius(4);
    loadingIndicator_ = &pill.add(make<ui::Spinner>(QRectF(5, 0, 20, Height), ui::Spinner::White));
    loadingIndicator_->setTransform({ .scale = 0.7 });
    addLabel(pill, { 30, 0, 50, Height }, "加载中..", 12, Palette::white);
}
