#pragma once

#include "features/discover/posting/image_selector_view.h"
#include "shell/loading/sending.h"
#include "ui/entry/text_field.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/label.h"

// A notice without data: the shop has taken a post.
inline constexpr auto didSendPostNotice = "NOTIFICATIONNAME_SEND_IWANT";

// The editor of a post. Only one that begins with photos has a strip for them. To be presented; it dismisses itself.
class IWantTextInputViewController : public ui::ViewController, public ui::TextDelegate, public ui::ScrollDelegate {
public:
    IWantTextInputViewController(const QString &topicId, const PostPhotos &photos);

private:
    void viewDidLoad() override;
    void viewDidAppear() override;
    void addTextArea(ui::View &content);
    Ref<ui::View> makeKeyboardBar();

    void didChangeText(ui::TextField &) override;
    void willBeginDragging(ui::ScrollView &) override { textView_->endEditing(); }

    void cancelButtonClicked();
    void makeWay() override { cancelButtonClicked(); }
    void sendButtonClicked();
    void logInAndSend();
    void sendMessage();
    void didSend();

    const QString topicId_;
    Sending sending_ { this };
    bool isSent_ = false;

    const Ref<ui::TextField> textView_ = make<ui::TextField>(QRectF(), ui::TextField::ManyLines);
    const Ref<ui::Label> counter_ = make<ui::Label>(QRectF(), "140字", 12, QColor(179, 179, 179));
    Ref<ImageSelectorView> imageSelectView_;
};
