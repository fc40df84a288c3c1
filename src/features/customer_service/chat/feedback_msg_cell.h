#pragma once

#include "core/images/url_image_view.h"
#include "features/customer_service/chat/chat_message.h"
#include "ui/controls/spinner.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

// One message: the customer's in a bubble at the right, the shop's at the left, a tip without one.
class VLFeedbackMsgCell : public ui::TableCell, public VLURLImageViewDelegate {
public:
    VLFeedbackMsgCell();

    static double heightFor(const ChatMessage &message);
    void setMsg(const Shared<ChatMessage> &message);

private:
    void vlURLImageViewDidTap(VLURLImageView &, QPointF, const ui::Image &) override;
    void showPhoto();
    void setStatusView();

    Shared<ChatMessage> msg_;
    const Ref<ui::Label> tipsContentLbl_;
    const Ref<ui::View> msgView_;
    const Ref<ui::Label> contentLbl_;
    const Ref<VLURLImageView> urlImageView_;
    const Ref<ui::Label> dateLbl_;
    const Ref<ui::Spinner> indicator_;
    const Ref<ui::ImageView> faildSign_;
};

// The row above the messages while there are older ones.
class OlderMessagesCell : public ui::TableCell {
public:
    static constexpr double Height = 20;

    OlderMessagesCell();

    void setLoading(bool isLoading) { isLoading ? loadingIndicator_->start() : loadingIndicator_->stop(); }

private:
    Ref<ui::Spinner> loadingIndicator_;
};
