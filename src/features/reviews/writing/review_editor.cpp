/*
 * Builds the form for a review and sends it. viewDidLoad() fills the fields from a draft filed
 * under the purchase, then lays out product, stars, inputs and the submit button; subclasses
 * supply the frames and may add to the page. submitReview() collects the fields, checks them
 * against the review rules and hands them to sending_, whose request goes through post(). On
 * success the draft is dropped, didPost_ runs, and the screen leaves after a short delay.
 */
#include "features/reviews/writing/review_editor.h"

#include "base/notices.h"
#include "base/text.h"
#include "core/images/image_view.h"
#include "core/logs/user_operate_log.h"
#include "device/profile.h"
#include "kit/controls/rounded_button.h"
#include "kit/dialogs/action_sheet.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "services/product/review_service.h"
#include "shell/links/router.h"
#include "shell/loading/unanswered_drafts.h"

static constexpr QColor EditorGround(235, 240, 248);
static constexpr double EditorEdge = 15;
static constexpr double SubmitBarHeight = 40;
static constexpr int LongestTitle = 25;
static constexpr int LongestText = 200;

namespace {

// Encodes the photos in the background, on copies of the draft and the list, and then passes the
// completed draft to the service. Both send and the returned handle hold the service, so it lives
// at least until it has been given the review.
std::shared_ptr<void> post(
    const ReviewDraft &review, const QList<ui::Image> &photos, const Action<const VLModel &> &done)
{
    const auto service = std::make_shared<VLReviewService>();
    const auto encode = [review, photos] {
        ReviewDraft whole = review;
        for (const ui::Image &photo : photos)
            whole.photos.append(photo.jpeg(ReviewDraft::PhotoQuality));
        return whole;
    };
    const auto send = [service, done](const ReviewDraft &whole) { service->addReview(whole, done); };
    inBackground(encode, Action<const ReviewDraft &>::unowned(send));
    return service;
}

void announceFailure(const VLModel &)
{
    VLToast::showToast("抱歉，提交失败，再试试吧");
}

void announcePosted(const ReviewSubject &subject)
{
    VLToast::showToast("评论发表成功");
    const bool isOwn = subject.viewtype == ReviewType::Own;
    UserOperateLog::addUserOperate(LogPage::WriteReview,
        isOwn ? LogEvent::ReviewOwnProduct : LogEvent::ReviewMerchantsProduct, { .special = subject.product_Id });
}

}

// form_ is declared ahead of the fields and the counter, whose default initialisers read its
// frames. Declared below them, it would be read before it is built.
ReviewEditor::ReviewEditor(const ReviewSubject &subject, const Form &form, Action<> didPost)
    : subject_(subject)
    , form_(form)
    , didPost_(std::move(didPost))
    , submitBtn_(roundedButton({}, "发表评论", { .ground = Palette::orange }))
{
    setTitle("订单评论");
    setHidesTabBarWhenViewWillAppear(*this);
}

void ReviewEditor::viewDidLoad()
{
    view().setBackground(EditorGround);
    // The page slides to a negative y for the keyboard; clipping hides the part that then sticks
    // out of the view.
    view().setClips(true);
    view().add(scrollView_).setFrame(view().bounds().adjusted(0, 0, 0, -SubmitBarHeight));
    scrollView_->setResizing(ui::FlexibleSize);
    scrollView_->setAlwaysBounces(Qt::Vertical);
    scrollView_->setIndicators(false);
    scrollView_->setDelegate(this);

    // The fields must be filled before the parts are added, because addRating() and addInputs()
    // derive the caption and the count from what the fields hold at that moment. Photos are not
    // restored.
    const ReviewDraft draft = UnansweredDrafts<ReviewDraft>::take(subject_.purchase());
    starView_->setStarPoint(draft.score);
    titleField_->setText(draft.title);
    textView_->setText(draft.body);
    addProductHeader();
    addRating();
    addInputs();
    addSubmitButton();
    observe(ui::keyboardWillMove, { this, &ReviewEditor::keyboardWillChange });
}

void ReviewEditor::viewDidAppear()
{
    // Makes up for a finish() that came while another screen lay on top; isFinished_ carries the
    // wish to leave over to this moment.
    if (isFinished_)
        leave();
}

void ReviewEditor::addProductHeader()
{
    ui::View &header = addBox(page(), { 0, 0, page().width(), 95 }, Palette::page);
    auto &picture = header.add(make<VLImageView>(QRectF(EditorEdge, 10, 75, 75)));
    picture.setBackground(Palette::white);
    picture.setImageURL(subject_.imageUrl);
    addLabel(header, { 100, 11, 200, 75 }, subject_.name, 12).setLines(3);
    header.add(make<ui::ImageView>(QRectF(0, 94, header.width(), 1), "close_line"));
}

void ReviewEditor::addRating()
{
    page().add(starView_).setFrame({ QPointF((page().width() - starView_->width()) / 2, 105), starView_->size() });
    starView_->setTouchChangePoint(true);
    starView_->on(ui::Changed, { this, &ReviewEditor::starPointChanged });
    page().add(pointLbl_).setFrame({ 0, starView_->frame().bottom() + 4, page().width(), 14 });
    starPointChanged();
    addDivider(155);
}

void ReviewEditor::addInputs()
{
    if (subject_.viewtype == ReviewType::Own) {
        page().add(titleField_).setPlaceholder("标题最多25个字");
        titleField_->setReturnKey(ui::TextField::ReturnKey::Next);
        addDivider(form_.titleFrame.bottom() + 2);
    }
    page().add(textView_).setPlaceholder(reviewPrompt(subject_.viewtype));
    textView_->setReturnKey(ui::TextField::ReturnKey::Done);
    // Keeps the words 15 points from the edge in both layouts: a frame at x = 0 gets an inset of
    // 15, one at x = 15 gets 0.
    const double inset = EditorEdge - form_.textFrame.x();
    textView_->setInset({ inset, 8, inset, 18 }); // The last line ends above the counter.
    for (const Ref<ui::TextField> &input : { titleField_, textView_ }) {
        input->setFont(14);
        input->setTextColor(Palette::ink);
        input->setPlaceholderColor(Palette::mid);
        input->setDelegate(this);
    }
    page().add(textCountLbl_).setInteractive(false);
    showTextCount();
    addDivider(textBottom() + 2);
}

void ReviewEditor::addSubmitButton()
{
    // The button takes 36 of the 40 points kept free below the page, which leaves 4 beneath it.
    const QRectF frame(EditorEdge, view().height() - SubmitBarHeight, view().width() - 2 * EditorEdge, 36);
    view().add(submitBtn_).setFrame(frame);
    submitBtn_->setResizing(ui::FlexibleTop);
    submitBtn_->on(ui::Tapped, { this, &ReviewEditor::submitReview });
}

void ReviewEditor::addDivider(double y)
{
    page().add(make<ui::ImageView>(QRectF(EditorEdge, y, page().width() - 2 * EditorEdge, 1), "close_line"));
    // The height can only grow: a line at 294 makes it 295, a later one at 366 makes it 367, and
    // one further up changes nothing.
    scrollView_->setContentSize({ page().width(), std::max(scrollView_->contentSize().height(), y + 1) });
}

void ReviewEditor::starPointChanged()
{
    // Without a rating only the hint appears; three stars put “3分” in orange before the caption.
    const int stars = int(starView_->starPoint());
    QList<VLStyleLabel::Run> runs { { pointStringForPoint(stars, form_.captions), Palette::mid, 12 } };
    if (stars > 0)
        runs.prepend({ QString("%1分  ").arg(stars), Palette::orange, 12 });
    pointLbl_->setTextParams(runs);
}

void ReviewEditor::showTextCount()
{
    textCountLbl_->setTextParams({ { QString::number(textView_->text().size()), Palette::ink, 12 },
        { QString("/%1").arg(LongestText), Palette::mid, 12 } });
}

// Keeps both fields within their limits. Returning false refuses the change as proposed, so an
// insertion that has to be shortened is set here by hand. A lone newline is never inserted but
// ends the editing.
bool ReviewEditor::shouldChangeText(ui::TextField &field, int from, int length, const QString &replacement)
{
    if (replacement == "\n") {
        field.endEditing();
        return false;
    }
    // What is free once the selected part is gone. With 198 characters in the text, 5 of them
    // selected, it is 200 - 193 = 7, so at most 7 of 10 pasted ones go in. Sizes are UTF-16 units,
    // as in the counter.
    const qsizetype room = (&field == titleField_.get() ? LongestTitle : LongestText) - (field.text().size() - length);
    if (replacement.size() <= room)
        return true;
    // If nothing fits, the text stays as it was, with the selected part still in it.
    if (const QString fitting = leadingCharacters(replacement, room); !fitting.isEmpty())
        field.setText(field.text().replace(from, length, fitting));
    showTextCount();
    return false;
}

void ReviewEditor::didBeginEditing(ui::TextField &field)
{
    // The first prompt ends here, as didEndEditing() sets reviewReminder() instead. For a
    // merchant's product that is another text, for the shop's own the same one.
    if (&field == textView_.get())
        field.setPlaceholder({});
}

void ReviewEditor::didEndEditing(ui::TextField &field)
{
    if (&field == textView_.get())
        field.setPlaceholder(reviewReminder(subject_.viewtype));
}

void ReviewEditor::keyboardWillChange(const Value &keyboard)
{
    const bool isTall = device::profile().screen.height() > 480;
    const double lift = isTall ? form_.liftOnTallScreen : form_.liftOnShortScreen;
    // A keyboard height of 0 puts the page back to y = 0, and so does a notice that arrives while
    // this view is in no window, so a keyboard used elsewhere does not lift it.
    const bool makesRoom = keyboard["height"].real() > 0 && view().isInWindow();
    ui::animate(keyboard["seconds"].real(), [&] { scrollView_->setY(makesRoom ? -lift : 0); });
}

void ReviewEditor::showProduct()
{
    if (!subject_.product_Id.isEmpty())
        VLUIUtils::actionForLinkURL("product://pid=" + subject_.product_Id, {}, LogPage::WriteReview);
}

void ReviewEditor::showImagePickerController()
{
    view().endEditing();
    VLActionSheet::callWithTitle({},
        { { "拍照", { this, &ReviewEditor::takeImageFromCamera } },
            { "从相册选择", { this, &ReviewEditor::takeImageFromPhotoLibrary } } });
}

void ReviewEditor::takeImage(device::PhotoSource source)
{
    if (device::hasPhotos(source))
        return device::pickPhoto(source, { this, &ReviewEditor::didPick });
    const bool isCamera = source == device::PhotoSource::Camera;
    VLAlertView::callAlert("提示", isCamera ? "您的设备不支持拍照功能" : "您的设备无法读取相册", { "确定" });
}

void ReviewEditor::didPick(const ui::Image &photo)
{
    // A null photo stops here. The shrinking runs in the background, and as addPhoto() is virtual,
    // its result reaches the subclass's version, which may still turn it down.
    if (photo)
        inBackground([photo] { return shrunkForReview(photo); }, { this, &ReviewEditor::addPhoto });
}

void ReviewEditor::submitReview()
{
    view().endEditing();
    // Trimming comes before the checks, so a text of blanks counts as empty. The photos are not in
    // this draft; post() adds them to its own copy, and the draft kept for later goes without.
    const ReviewDraft review { subject_.order_id, subject_.product_Id, int(starView_->starPoint()),
        titleField_->text().trimmed(), textView_->text().trimmed() };
    if (const QString objection = objectionToReview(review, subject_.viewtype); !objection.isNull())
        return VLToast::showToast(objection);

    // A tap while a review is on its way ends here and starts no second one.
    if (sending_.isBusy())
        return;
    const SendingOptions options { .waiting = Waiting::resting(),
        .doubt = "评论可能已经发表，请先查看“我的评论”。",
        .refused = Action<const VLModel &>::unowned(announceFailure),
        .reload = didPost_ };
    sending_.setUp(*submitBtn_, UnansweredDrafts<ReviewDraft>::keeping(subject_.purchase(), review, options));
    const Action<> leave(this, &ReviewEditor::didSubmit);
    // Holds copies of the subject and of didPost rather than reaching them through this, since the
    // answer may come after the screen has gone. Only leave is bound to the screen.
    const auto hear = [subject = subject_, didPost = didPost_, leave](const VLModel &) {
        UnansweredDrafts<ReviewDraft>::drop(subject.purchase());
        announcePosted(subject);
        didPost();
        leave();
    };
    // The photos are copied at this moment, so adding or removing one later does not alter the
    // review being sent.
    sending_.sendBy<VLModel>(Things("review", { subject_.purchase() }), Action<const VLModel &>::unowned(hear),
        [review, photos = imageArray_](const Action<const VLModel &> &done) { return post(review, photos, done); });
}

void ReviewEditor::didSubmit()
{
    constexpr double FarewellSeconds = 2;
    sending_.rest();
    farewell_.once(FarewellSeconds, { this, &ReviewEditor::finish });
}

// Under another screen, it leaves when that has gone.
void ReviewEditor::finish()
{
    isFinished_ = true;
    leave();
}
