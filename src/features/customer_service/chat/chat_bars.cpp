/*
 * Builds the two bars around the chat. The order bar shows the chosen order or asks for one. The
 * input bar limits the text, hands it trimmed to the send action and grows upward with its
 * content, telling the owner whenever that changes the room for the chat.
 */
#include "features/customer_service/chat/chat_bars.h"

#include "base/text.h"
#include "base/value.h"
#include "features/customer_service/service_parts.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "ui/views/image_view.h"

#include <cmath>

ChatOrderBar::ChatOrderBar(double width, Action<> selectOrder)
    : View({ 0, 0, width, Height })
{
    setBackground(Palette::page);
    addRowButton(*this, bounds(), std::move(selectOrder));
    addLabel(*this, { 10, 0, 70, Height }, "订 单 号 :", 14);
    orderIdLbl_ = &addLabel(*this, { 85, 0, 200, Height }, {}, 14, Palette::mid);
    arrow_ = &add(make<ui::ImageView>(QRectF(width - 18, 16, 8, 12), "arrow"));
    addClosingLine(*this, Height - 0.5);
}

void ChatOrderBar::setOrderId(const QString &orderId)
{
    const bool isChosen = integerOf(orderId) != 0;
    orderIdLbl_->setText(isChosen ? orderId : "请选择");
    // hasOrder asks this arrow, so hiding it for another reason would report an order.
    arrow_->setHidden(isChosen);
}

ChatInputBar::ChatInputBar(QRectF frame, Actions actions)
    : View(frame)
    , actions_(std::move(actions))
    , inputTextView_(make<ui::TextField>(QRectF(10, 5, 260, 35), ui::TextField::ManyLines))
{
    setBackground(Palette::white);
    addBox(*this, { 0, 0, width(), 0.5 }, Palette::grey(218));

    add(inputTextView_).setResizing(ui::FlexibleHeight);
    inputTextView_->setBorder(0.5, Palette::line);
    inputTextView_->setRadius(4);
    inputTextView_->setFont(14);
    inputTextView_->setInset({ 8, 9, 8, 9 });
    inputTextView_->setPlaceholder("请输入您的问题");
    inputTextView_->setPlaceholderColor(Palette::mid);
    inputTextView_->setReturnKey(ui::TextField::ReturnKey::Send);
    inputTextView_->setReturnNeedsText(true);
    inputTextView_->setDelegate(this);

    auto &imagePickBtn = add(make<ui::Button>(QRectF(width() - 42, 10, 34, 25)));
    imagePickBtn.setResizing(ui::FlexibleTop);
    imagePickBtn.setImage("chuanzhaopian");
    imagePickBtn.on(ui::Tapped, { this, [this] { actions_.pickPhoto(); } });
}

bool ChatInputBar::shouldChangeText(ui::TextField &field, int from, int length, const QString &replacement)
{
    constexpr qsizetype LongestText = 200;
    // The return key arrives as a line break. It sends the text and is kept out of the field.
    if (replacement == "\n") {
        submit();
        return false;
    }
    const QString wanted = field.text().replace(from, length, replacement);
    if (wanted.size() <= LongestText)
        return true;
    // Too long a text is cut, not refused: 10 characters pasted after 195 make 205, of which the
    // first 200 stay. The field is set here, hence the false below.
    field.setText(leadingCharacters(wanted, LongestText));
    fitText();
    return false;
}

void ChatInputBar::submit()
{
    const QString text = inputTextView_->text().trimmed();
    if (text.isEmpty())
        return VLToast::showToast("不能发送空白消息");
    // The field is emptied and the bar shrunk before the action runs, which gets the copy taken
    // above.
    inputTextView_->setText({});
    fitText();
    actions_.send(text);
}

void ChatInputBar::fitText()
{
    // Content of 50.2 counts as 51, so a field of 35 grows by 16; content of 90 stops at 70. A
    // negative growth shrinks the bar again.
    const double growth = std::clamp(std::ceil(inputTextView_->contentHeight()), 35.0, 70.0) - inputTextView_->height();
    if (growth == 0)
        return;
    // Just the top edge moves. The field follows through its flexible height.
    setFrame(frame().adjusted(0, -growth, 0, 0));
    actions_.didChangeRoom();
}
