#pragma once

#include "features/reviews/writing/add_image_tool.h"
#include "features/reviews/writing/review_editor.h"

// The review of one of the shop's own products. None of its controls adds a photo.
class VLMyReviewEditVC : public ReviewEditor {
public:
    VLMyReviewEditVC(const ReviewSubject &subject, Action<> didPost);
};

// The review of a merchant's product, with up to five photos. For the shop's own products it speaks of books.
class VLMyReviewEditVC1 : public ReviewEditor, public VLAddImageToolDelegate {
public:
    VLMyReviewEditVC1(const ReviewSubject &subject, Action<> didPost);

private:
    static Form formFor(ReviewType type);

    void viewDidLoad() override;
    void addOneImageViewFromSystem() override { showImagePickerController(); }
    void selectedImage(const ui::Image &photo) override;
    void addPhoto(const ui::Image &photo) override;

    const Ref<VLAddImageTool> imageTool_;
};
