/*
 * Lets the customer post a shared item to one of two microblogs. The constructor settles whether
 * the item's text must be cut, viewDidLoad builds the rows once, and the table is then served from
 * them. The customer's words, the item's text and its address share one length limit, which the
 * counter shows and each edit is checked against. The button sends all three through engine_, and
 * respond() either lets the customer try again or closes the screen.
 */
#include "shell/share/share_content_vc.h"

#include "core/support/links.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "shell/share/oauth2_vc.h"
#include "shell/share/post_length.h"
#include "ui/screens/navigation_controller.h"

// Both the toast's time and the wait before leaving, so the screen closes as its message ends.
static constexpr double PostOutcomeSeconds = 2;
static constexpr QColor InnerLine = Palette::grey(230);

// The height given here is the one heightForRow reads back from the stored cell.
static Ref<ui::TableCell> makeShareRow(double height)
{
    const auto row = make<ui::TableCell>();
    row->setSize({ 320, height });
    return row;
}

VLShareContentVC::VLShareContentVC(Weibo service, const SharedItem &item)
    : service_(service)
    , item_(item)
    , isOverLimit_(PostLength::leavesNoRoom(item.content, item.url))
    , engine_(VLWeiBoEngine::forService(service))
{
    setTitle(service == Weibo::Sina ? "分享到新浪微博" : "分享到腾讯微博");
    // From here on the preview, the count and the post all use the shortened text.
    if (isOverLimit_)
        item_.content = PostLength::shortened(item.content, item.url);
}

void VLShareContentVC::viewDidLoad()
{
    submitButton_ = ui::barButton("提交", { this, &VLShareContentVC::share });
    navigationItem().setRight({ submitButton_ });

    // Without this row nothing can be typed and counter_ stays null, so showCount must not run.
    if (!isOverLimit_)
        rows_[PostSection] += makeTextRow();
    rows_[PostSection] += makePreviewRow();
    rows_[AccountSection] += makeAccountRow();

    view().setBackground(Palette::white);
    table_->setSeparatorColor(Palette::clear);
    table_->setDataSource(this);
    table_->setDelegate(this);
    fillWith(view(), table_);
}

Ref<ui::TableCell> VLShareContentVC::makeTextRow()
{
    const auto row = makeShareRow(113);
    row->content().add(contentView_).setDelegate(this);
    contentView_->setInset({ 0, 13, 0, 24 }); // Clear of the counter.
    contentView_->setFont(14);
    contentView_->setTextColor(Palette::ink);
    contentView_->setPlaceholder("输入您的分享内容");
    contentView_->setPlaceholderColor(Palette::soft);
    counter_ = &addLabel(row->content(), { 0, 85, 305, 30 }, {}, 14, Palette::mid, Qt::AlignRight);
    addBox(*row, { 10, 112.5, 300, 0.5 }, InnerLine);
    showCount();
    return row;
}

Ref<ui::TableCell> VLShareContentVC::makePreviewRow()
{
    const auto row = makeShareRow(62);
    row->content().add(picture_).setFit(ui::ImageView::Whole);
    picture_->setImageURL(item_.imageUrl);
    addLabel(row->content(), { 70, 6, 240, 37 }, item_.content, 12, Palette::dark, Qt::AlignLeft | Qt::AlignTop)
        .setLines(2);
    addLabel(row->content(), { 70, 43, 200, 14 }, "分享自手机Velora", 12, Palette::mid);
    addBox(*row, { 0, 61.5, 320, 0.5 }, Palette::line);
    return row;
}

Ref<ui::TableCell> VLShareContentVC::makeAccountRow()
{
    const auto row = makeShareRow(62);
    row->setAccessory(make<ui::ImageView>(QRectF(), "cart_arrow"));
    row->content().add(accountPicture_).setFit(ui::ImageView::Whole);
    accountPicture_->setBackground(Palette::pale);
    accountPicture_->setRadius(25);
    accountPicture_->setClips(true);
    accountName_ = &addLabel(row->content(), { 70, 0, 140, 62 }, {}, 14);
    addLabel(row->content(), { 230, 0, 60, 62 }, "切换帐号", 14, Palette::dark, Qt::AlignRight);
    addBox(*row, { 10, 0, 300, 0.5 }, InnerLine);
    addBox(*row, { 0, 61.5, 320, 0.5 }, Palette::line);
    return row;
}

// A switch of accounts that has failed may have cost the old one.
void VLShareContentVC::showAccount()
{
    // Read afresh at each appearance, so the row is right after a return from the login screen.
    const WeiboAccount &account = WeiboAccounts::shared().at(service_);
    accountName_->setText(account.name);
    accountPicture_->setImageURL(account.image);
}

Ref<ui::View> VLShareContentVC::viewForHeader(ui::TableView &, int)
{
    const auto header = make<ui::View>();
    addLabel(*header, { 10, 0, 290, 35 }, "当前微博帐号", ui::bold(14), Palette::mid);
    return header;
}

// The path isn't looked at: shouldHighlight is what tells the account row from the post's rows.
void VLShareContentVC::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    push(make<VLOAuth2VC>(service_, item_, this));
}

// Scrolling down by more than 30 from the mark puts the keyboard away. The mark moves along only
// after such a step, or after more than 50 upwards, so small movements don't count. From mark 0,
// offset 31 ends editing and becomes the mark; the next time is at 62. From mark 100, offset 49
// sets the mark back to 49.
void VLShareContentVC::didScroll(ui::ScrollView &table)
{
    const int offset = int(table.contentOffset().y());
    if (offset > scrollMark_ + 30)
        view().endEditing();
    if (offset > scrollMark_ + 30 || offset < scrollMark_ - 50)
        scrollMark_ = offset;
}

int VLShareContentVC::textNum() const
{
    return PostLength::roomBeside(item_.content, item_.url);
}

void VLShareContentVC::showCount()
{
    // Shows what is left, not what is used: with room for 100 and 30 typed, the first number is
    // 70.
    counter_->setText(
        QString("%1/%2").arg(textNum() - PostLength::textCount(contentView_->text())).arg(PostLength::Most));
}

bool VLShareContentVC::shouldChangeText(ui::TextField &field, int from, int length, const QString &replacement)
{
    return PostLength::allowsChange(textNum(), field.text(), from, length, replacement);
}

void VLShareContentVC::share()
{
    view().endEditing();
    // Off before the request goes out, so a second tap can't send the post twice.
    submitButton_->setEnabled(false);
    mask_.show(Waiting::mask("分享中..."), view());

    WeiboPost post { contentView_->text() + ' ' + item_.content + ' ' + item_.url };
    // Sina gets the picture that the preview holds at this moment. The other service gets an
    // address, and only if it is one on the web.
    if (service_ == Weibo::Sina)
        post.picture = picture_->image();
    else if (VLFunction::isWebAddress(item_.imageUrl))
        post.pictureUrl = item_.imageUrl;
    engine_->postWeibo(post, { this, &VLShareContentVC::respond });
}

void VLShareContentVC::respond(PostOutcome outcome)
{
    const bool isPosted = outcome == PostOutcome::Posted;
    mask_.end();
    if (outcome == PostOutcome::Unknown) // It must be read, or the next tap posts the same once more.
        VLAlertView::callAlertWhenFree({}, "没有收到回复，可能已经发送", { "确定" });
    else
        VLToast::showToast(isPosted ? "发送成功" : "发送失败", PostOutcomeSeconds);
    // After a failure or an unknown outcome the button works again and the typed text is still
    // there. After success button and table stay off, so nothing can be posted or pushed in the
    // two seconds before leaving.
    submitButton_->setEnabled(!isPosted);
    table_->setInteractive(!isPosted);
    if (isPosted)
        after(PostOutcomeSeconds, { this, [this] { leave(); } });
}
