/*
 * Lets the customer write a remark and sends it along with the device's model, system and client
 * version. viewDidLoad() stacks the kind, the text and the contact from top to bottom, and
 * didChangeText() turns the button on once there is something to send. submitFeedback() checks the
 * text again, hands it to sending_ and leaves the outcome to didSubmit() or the refusal toast.
 * sending_ also tells both methods whether a request is still on its way.
 */
#include "features/messages/feedback_table_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "device/profile.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/login_presenter.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/image_view.h"

// The server writes "0" for a customer without a phone number.
static QString knownContact()
{
    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
    if (!VLUIUtils::isLogin())
        return {};
    if (session.phone != "0")
        return session.phone;
    // The email stands in for a missing phone number with login type "0" alone; other types leave
    // the field empty for the customer to fill.
    return session.loginType == "0" ? session.email : QString();
}

// Leaves 10 points free on either side, so a form 320 wide gets parts of 300.
static void addFormPart(ui::View &form, const Ref<ui::View> &part, double y, double height)
{
    part->setFrame({ 10, y, form.width() - 20, height });
    part->setBackground(Palette::white);
    part->setBorder(0.5, Palette::line);
    part->setRadius(3);
    form.add(part);
}

FeedbackTableViewController::FeedbackTableViewController()
{
    setTitle("意见反馈");
    setHidesTabBarWhenViewWillAppear(*this);
}

// All of it stays above the keyboard, also on the short screen.
void FeedbackTableViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    submitButton_ = ui::barButton("提交", { this, &FeedbackTableViewController::submitFeedback });
    submitButton_->setEnabled(false);
    navigationItem().setRight({ submitButton_ });

    const auto logKind = [] { UserOperateLog::addUserOperate(LogPage::Feedback, LogEvent::ChooseFeedbackKind); };
    kindChooser_ = make<ui::DropDown>(QRectF(), QStringList { "配送服务", "意见与建议", "故障报错", "其他" }, view());
    kindChooser_->on(ui::Changed, { this, logKind });
    addFormPart(view(), kindChooser_, 10, 40);
    // Has to follow addFormPart(), which gives the chooser the width that the arrow is placed by.
    kindChooser_->add(make<ui::ImageView>(QRectF(kindChooser_->width() - 22, 14, 8, 12), "arrow"))
        .setTransform({ .turn = M_PI_2 });

    // With 160 the text ends at 220 and the contact field spans 230 to 270. With 85 the field
    // spans 155 to 195.
    const double textHeight = device::profile().screen.height() > 480 ? 160 : 85;
    addFormPart(view(), contentTextView_, 60, textHeight);
    contentTextView_->setPlaceholder("请写下您的意见或建议");
    contentTextView_->setInset({ 10, 10, 10, 10 });

    addFormPart(view(), phoneOrEmailTextField_, 70 + textHeight, 40);
    phoneOrEmailTextField_->setPlaceholder("手机号或邮箱（选填）");
    phoneOrEmailTextField_->setInset({ 10, 0, 10, 0 });
    phoneOrEmailTextField_->setReturnKey(ui::TextField::ReturnKey::Done);
    phoneOrEmailTextField_->setText(knownContact());

    for (const auto &field : { contentTextView_, phoneOrEmailTextField_ }) {
        field->setFont(14);
        field->setTextColor(Palette::ink);
        field->setDelegate(this);
    }
}

// This turns the button on but not off again, so submitFeedback() has to catch a text that was
// emptied later.
void FeedbackTableViewController::didChangeText(ui::TextField &)
{
    if (!contentTextView_->text().trimmed().isEmpty() && !sending_.isBusy())
        submitButton_->setEnabled(true);
}

void FeedbackTableViewController::submitFeedback()
{
    view().endEditing();
    // Spaces and line breaks are dropped from what is sent as well, not just for the check: "a b"
    // goes out as "ab".
    const QString text = contentTextView_->text().remove(' ').remove('\n');
    if (text.isEmpty())
        return VLToast::showToast("反馈内容不能为空");

    // Stops a second tap from sending the remark twice while the first is on its way.
    if (sending_.isBusy())
        return;
    UserOperateLog::addUserOperate(LogPage::Feedback, LogEvent::SendFeedback);
    const device::Profile &phone = device::profile();
    // One call of arg() fills the four places in a single pass, so a "%1" typed by the customer
    // stays as it is. Chained calls would replace it.
    const QString content
        = QString("IPHONE_%1_%2_%3_%4")
              .arg(phone.model, QString::number(phone.systemVersion, 'f', 1), Client::version(), text);
    const auto refused = [](const VLModel &reply) {
        // The server's own words come first; the fixed sentence covers a reply without any.
        VLToast::showToast(reply.errorMsg.isEmpty() ? "抱歉，提交失败，再试试吧。" : reply.errorMsg);
    };
    sending_.setUp(*submitButton_,
        { .waiting = Waiting::resting(),
            .doubt = "反馈可能已经提交，无需重复提交。",
            .refused = Action<const VLModel &>::unowned(refused) });
    sending_.send(Things("feedback", { content }), { this, &FeedbackTableViewController::didSubmit },
        &VLReviewService::addFeedback, content, QString::number(kindChooser_->chosen()),
        phoneOrEmailTextField_->text());
}

void FeedbackTableViewController::didSubmit()
{
    sending_.rest();
    // The screen stays until the customer presses the button of the alert, which then leaves it.
    VLAlertView::callAlertWhenFree("提交成功", "感谢您宝贵的意见或建议，我们将不断改进，为您提供更好的服务！",
        { "好的", { this, [this] { leave(); } } });
}
