/*
 * Edits a post and sends it: a text area with a counter and, if the post began with photos, a
 * strip for them below. Sending first sees to the login, then checks the text, and then uploads it
 * with the pictures. The text is handed to the drafts under the topic's id when it is sent, taken
 * back when an editor for that topic opens, and dropped on success. After success isSent_ blocks a
 * second sending, and the editor closes as soon as nothing lies over it.
 */
#include "features/discover/posting/iwant_text_input_view_controller.h"

#include "base/notices.h"
#include "core/support/data.h"
#include "core/support/views.h"
#include "features/discover/photos/morvil_assets_controller.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "services/content/iwant_service.h"
#include "shell/loading/unanswered_drafts.h"
#include "shell/login_presenter.h"

IWantTextInputViewController::IWantTextInputViewController(const QString &topicId, const PostPhotos &photos)
    : topicId_(topicId)
{
    setTitle(photos.isEmpty() ? "发表文字" : "发表照片");
    const auto cancel = ui::barButton("取消", { this, &IWantTextInputViewController::cancelButtonClicked });
    const auto send = ui::barButton("发送", { this, &IWantTextInputViewController::sendButtonClicked });
    cancel->setTitleColor(Palette::grey(109));
    send->setTitleColor(PostingViolet);
    navigationItem().setLeft({ cancel });
    navigationItem().setRight({ send });

    // Whether the strip exists is settled here for good. The layout and the sending test this
    // pointer, and a post that began as text stays without photos.
    if (!photos.isEmpty()) {
        imageSelectView_ = make<ImageSelectorView>(QRectF(0, 117, 320, 164), *this);
        imageSelectView_->addImages(photos);
    }
}

void IWantTextInputViewController::viewDidLoad()
{
    view().setBackground(Palette::grey(238));
    auto &content = view().add(make<ui::View>(QRectF(0, 10, view().width(), view().height() - 320)));
    content.setBackground(Palette::white);
    if (imageSelectView_) {
        // Starting at 10, the text area now ends at 117, exactly where the strip begins.
        content.setHeight(107);
        view().add(imageSelectView_);
    } else {
        content.setResizing(ui::FlexibleHeight);
    }
    // Comes last, because the text field and the counter take their frames from the final height
    // of the content.
    addTextArea(content);
}

void IWantTextInputViewController::addTextArea(ui::View &content)
{
    content.add(textView_).setFrame(content.bounds().adjusted(12, 0, -12, 0));
    textView_->setResizing(ui::FlexibleHeight);
    textView_->setFont(15);
    textView_->setPlaceholder("请输入文字...");
    textView_->setAccessory(makeKeyboardBar());
    textView_->setDelegate(this);

    content.add(counter_).setFrame({ content.width() - 65, content.height() - 27, 65, 16 });
    counter_->setResizing(ui::FlexibleTop);
    counter_->setAlignment(Qt::AlignCenter);

    // take() is asked in either kind of editor, as the draft belongs to the topic. The counter is
    // then updated by hand to match the restored text.
    if (const QString draft = UnansweredDrafts<QString>::take(topicId_); !draft.isEmpty()) {
        textView_->setText(draft);
        didChangeText(*textView_);
    }
}

Ref<ui::View> IWantTextInputViewController::makeKeyboardBar()
{
    const auto bar = make<ui::View>(QRectF(0, 0, 320, 45));
    bar->setBackground({ 239, 240, 241 });
    addBox(*bar, { 0, 0, 320, 0.5 }, { 146, 148, 152 });
    auto &done = bar->add(make<ui::Button>(QRectF(263, 0, 57, 45), "完成"));
    done.setTitleColor(Palette::black);
    done.on(ui::Tapped, { textView_.get(), &ui::View::endEditing });
    return bar;
}

// The number only advises: a longer text is sent, and the shop decides.
void IWantTextInputViewController::didChangeText(ui::TextField &field)
{
    // Counts UTF-16 units, so many emoji count as two. A text of 150 units gives -10, shown in
    // red.
    const qsizetype remaining = 140 - field.text().size();
    counter_->setText(QString("%1字").arg(remaining));
    counter_->setTextColor(remaining < 0 ? Qt::red : Qt::black);
}

// The editor lives on while it leaves, and its photos may be ready to go just then.
void IWantTextInputViewController::cancelButtonClicked()
{
    sending_.cancel();
    dismiss();
}

void IWantTextInputViewController::sendButtonClicked()
{
    // A sent post may still be on screen for a moment while the editor leaves; another tap must
    // not post it twice.
    if (isSent_)
        return;
    if (VLUIUtils::isLogin())
        sendMessage();
    else
        logInAndSend();
}

// Also a registration sends the post.
void IWantTextInputViewController::logInAndSend()
{
    const auto loginDidEnd = [this](bool isLoggedIn) {
        // The editor stays open with its text and photos, so the customer can try again.
        if (!isLoggedIn)
            VLToast::showToast("登录失败");
        else if (view().isInWindow()) // Else the editor has gone with its customer, and lives on for a moment.
            sendMessage();
    };
    VLUIUtils::shareLogin(VLUIUtils::endedLoginCount(), { this, loginDidEnd }, this);
}

void IWantTextInputViewController::sendMessage()
{
    textView_->endEditing();
    // Trimming serves the check alone: a text of nothing but blanks is refused, while any other is
    // sent with its outer blanks.
    if (!VLFunction::checkStringValid(textView_->text().trimmed()))
        return VLToast::showToast("输入框为空");
    // Prefers the message in the reply and falls back to a general one. It captures nothing, so it
    // needs no owner.
    const auto refused = [](const VLModel &reply) {
        VLToast::showToast(VLFunction::checkStringValid(reply.errorMsg) ? reply.errorMsg : "发送失败");
    };
    const SendingOptions options { .doubt = "内容可能已经发表，请先查看话题。",
        .refused = Action<const VLModel &>::unowned(refused) };
    // Must come before send(), which relies on what is set here: the draft to keep, the text for a
    // doubtful outcome and the handler for a refusal.
    sending_.setUp(*textView_, UnansweredDrafts<QString>::keeping(topicId_, textView_->text(), options));
    // The upload gets the full pictures, not the thumbnails, and an empty list if there is no
    // strip.
    sending_.send(Things("post", { topicId_ + ' ' + textView_->text() }),
        { this, &IWantTextInputViewController::didSend }, &VLIWantService::uploadWithTopicID, topicId_,
        textView_->text(), picturesOf(imageSelectView_ ? imageSelectView_->photos() : PostPhotos()));
}

void IWantTextInputViewController::didSend()
{
    isSent_ = true;
    UnansweredDrafts<QString>::drop(topicId_);
    // While the viewer or the picker lies on top, the editor waits, and viewDidAppear() closes it
    // later. The notice goes out in both cases.
    if (!presented())
        dismiss();
    notify(didSendPostNotice);
}

// The reply came while the viewer or the picker lay over the editor.
void IWantTextInputViewController::viewDidAppear()
{
    if (isSent_)
        dismiss();
}
