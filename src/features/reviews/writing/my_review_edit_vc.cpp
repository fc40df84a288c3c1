/*
 * Sets up two review screens on top of ReviewEditor: one merely passes a layout, the other adds a
 * row of photos under the text. There each photo stands in two lists, the editor's, which is sent,
 * and the tool's, which is shown, so adding and removing must change both.
 */
#include "features/reviews/writing/my_review_edit_vc.h"

#include "device/profile.h"
#include "features/reviews/writing/my_review_image_vc.h"

VLMyReviewEditVC::VLMyReviewEditVC(const ReviewSubject &subject, Action<> didPost)
    : ReviewEditor(subject,
        { .captions = Captions::Merchandise,
            .titleFrame = { 15, 156, 290, 35 },
            .textFrame = { 15, 193, 290, 135 },
            .liftOnTallScreen = 50,
            .liftOnShortScreen = 130 },
        std::move(didPost))
{
}

ReviewEditor::Form VLMyReviewEditVC1::formFor(ReviewType type)
{
    constexpr double AroundBookText = 313; // Bars, all that lies above it, and a margin.
    const bool isBook = type == ReviewType::Own;
    // Takes what the screen leaves over: a height of 568 gives a text of 568 - 313 = 255.
    const QRectF bookText(0, 193, 320, device::profile().screen.height() - AroundBookText);
    return { .captions = isBook ? Captions::Book : Captions::Merchandise,
        .titleFrame = { 15, 156, 290, 35 },
        .textFrame = isBook ? bookText : QRectF(15, 157, 290, 135),
        .liftOnTallScreen = 10,
        .liftOnShortScreen = 100 };
}

// The base is built before imageTool_, so textBottom() already knows the chosen form.
VLMyReviewEditVC1::VLMyReviewEditVC1(const ReviewSubject &subject, Action<> didPost)
    : ReviewEditor(subject, formFor(subject.viewtype), std::move(didPost))
    , imageTool_(make<VLAddImageTool>(QRectF(15, textBottom() + 13, 290, 50), this))
{
}

void VLMyReviewEditVC1::viewDidLoad()
{
    ReviewEditor::viewDidLoad();
    page().add(imageTool_);
    addDivider(textBottom() + 74);
}

void VLMyReviewEditVC1::addPhoto(const ui::Image &photo)
{
    // addImage() ignores a photo beyond the fifth without a word. Checking first keeps it out of
    // the editor's list too, or it would be sent without being shown.
    if (imageTool_->isFull())
        return;
    ReviewEditor::addPhoto(photo);
    imageTool_->addImage(photo);
}

void VLMyReviewEditVC1::selectedImage(const ui::Image &photo)
{
    const auto remove = [this, photo] {
        removePhoto(photo);
        imageTool_->removeImage(photo);
    };
    const auto viewer = make<VLMyReviewImageVC>(VLMyReviewImageVC::Type::Delete, photo);
    viewer->setRemoveBlock({ this, remove });
    push(viewer);
}
