#pragma once

#include "base/action.h"
#include "ui/entry/text_field.h"
#include "ui/views/label.h"

// Above the chat: the order that the question is about, or the way to choose one.
class ChatOrderBar : public ui::View {
public:
    static constexpr double Height = 45;

    ChatOrderBar(double width, Action<> selectOrder);

    void setOrderId(const QString &orderId); // "0" is none.
    bool hasOrder() const { return arrow_->isHidden(); }

private:
    Ref<ui::Label> orderIdLbl_;
    Ref<ui::View> arrow_;
};

// Below the chat: a text that grows to three lines and is sent by the return key, and the button for a photo.
class ChatInputBar : public ui::View, public ui::TextDelegate {
public:
    struct Actions {
        Action<const QString &> send;
        Action<> pickPhoto;
        Action<> didChangeRoom; // Editing has begun, or the bar has another height. Its bottom stays where it is.
    };
    static constexpr double LeastHeight = 45;

    ChatInputBar(QRectF frame, Actions actions);

private:
    void didBeginEditing(ui::TextField &) override { actions_.didChangeRoom(); }
    bool shouldChangeText(ui::TextField &, int from, int length, const QString &replacement) override;
    void didChangeText(ui::TextField &) override { fitText(); }

    void submit();
    void fitText();

    const Actions actions_;
    const Ref<ui::TextField> inputTextView_;
};
