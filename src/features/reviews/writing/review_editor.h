#pragma once

#include "base/clock.h"
#include "device/photos.h"
#include "features/reviews/writing/review_rules.h"
#include "kit/controls/star_views.h"
#include "kit/labels/style_label.h"
#include "shell/loading/sending.h"
#include "ui/controls/button.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

// Something bought, which waits for its review.
struct ReviewSubject {
    ReviewType viewtype;
    QString product_Id;
    QString order_id;
    QString imageUrl;
    QString name;

    QString purchase() const { return order_id + ' ' + product_Id; }
};

// What both screens for writing a review are: the product, stars, a title for the shop's own products, the text, and
// the button that sends them.
class ReviewEditor : public ui::ViewController, public ui::TextDelegate, public ui::ScrollDelegate {
public:
    void showProduct();
    void showImagePickerController(); // Asks where the photo shall come from.
    void takeImageFromCamera() { takeImage(device::PhotoSource::Camera); }
    void takeImageFromPhotoLibrary() { takeImage(device::PhotoSource::Library); }

protected:
    // In what the two differ.
    struct Form {
        Captions captions;
        QRectF titleFrame;
        QRectF textFrame;
        double liftOnTallScreen; // How far the page moves up for the keyboard.
        double liftOnShortScreen;
    };

    // `didPost` runs when the shop has, or may have, the review: also if this screen has gone by then.
    ReviewEditor(const ReviewSubject &subject, const Form &form, Action<> didPost);

    void viewDidLoad() override;
    virtual void addPhoto(const ui::Image &photo) { imageArray_.append(photo); } // Picked, and already shrunk.
    void removePhoto(const ui::Image &photo) { imageArray_.removeOne(photo); }

    ui::View &page() const { return *scrollView_; }
    double textBottom() const { return form_.textFrame.bottom(); }
    void addDivider(double y); // The page ends with the lowest one.

private:
    void viewDidAppear() override;
    bool shouldChangeText(ui::TextField &field, int from, int length, const QString &replacement) override;
    void didChangeText(ui::TextField &) override { showTextCount(); }
    void didBeginEditing(ui::TextField &field) override;
    void didEndEditing(ui::TextField &field) override;
    void didPressReturn(ui::TextField &) override { textView_->focus(); }
    void didEndDecelerating(ui::ScrollView &) override { view().endEditing(); }

    void addProductHeader();
    void addRating();
    void addInputs();
    void addSubmitButton();
    void starPointChanged();
    void showTextCount();
    void keyboardWillChange(const Value &keyboard);
    void takeImage(device::PhotoSource source);
    void didPick(const ui::Image &photo);
    void submitReview();
    void didSubmit();
    void finish();

    const ReviewSubject subject_;
    const Form form_;
    const Action<> didPost_;
    QList<ui::Image> imageArray_; // The oldest first.
    Sending sending_ { this };
    Timer farewell_;
    bool isFinished_ = false;

    const Ref<ui::ScrollView> scrollView_ = make<ui::ScrollView>();
    const Ref<VLStarView> starView_ = make<VLStarView>(QRectF(), StarImages { "star1", "star1-hui" }, 5, 10);
    const Ref<VLStyleLabel> pointLbl_ = make<VLStyleLabel>(QRectF(), Qt::AlignHCenter);
    const Ref<ui::TextField> titleField_ = make<ui::TextField>(form_.titleFrame);
    const Ref<ui::TextField> textView_ = make<ui::TextField>(form_.textFrame, ui::TextField::ManyLines);
    const Ref<VLStyleLabel> textCountLbl_ = make<VLStyleLabel>(QRectF(210, textBottom() - 17, 70, 14), Qt::AlignRight);
    const Ref<ui::Button> submitBtn_;
};
