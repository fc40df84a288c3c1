#pragma once

#include "features/reviews/writing/add_image_tool.h"
#include "features/reviews/writing/review_editor.h"

// The review of one of the shop's own products. It offers no photos and sends none.
class VLMyReviewEditVC : public ReviewEditor {
public:
    VLMyReviewEditVC(const ReviewSubject &subject, Action<> didPost);

    const QList<ui::Image> &imageArray() const { return imageArray_; } // What was picked, the oldest first.

private:
    void addPhoto(const ui::Image &photo) override { imageArray_.append(photo); }

    QList<ui::Image> imageArray_;
};

// The review of a merchant's product, with up to five photos. For the shop's own products it speaks of books.
class VLMyReviewEditVC1 : public ReviewEditor, public VLAddImageToolDelegate {
public:
    VLMyReviewEditVC1(const ReviewSubject &subject, Action<> didPost);

private:
    static Form formFor(ReviewType type);

    void viewDidLoad() override;
    QList<ui::Image> photos() const override { return imageArray_; }
    void addOneImageViewFromSystem() override { showImagePickerController(); }
    void selectedImage(const ui::Image &photo) override;
    void addPhoto(const ui::Image &photo) override;

    QList<ui::Image> imageArray_; // The oldest first.
    const Ref<VLAddImageTool> imageTool_;
};
