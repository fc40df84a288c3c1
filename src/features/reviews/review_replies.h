#pragma once

#include "services/product/review_records.h"
#include "ui/entry/text_field.h"

// One reply to a review. It takes the height that its text needs.
class VLMyReviewDetailFeedbackCell : public ui::View {
public:
    explicit VLMyReviewDetailFeedbackCell(const VLReviewDetailResponse &reply);
};

// Where a reply is written. It lies at the bottom of its host, or on the keyboard, and shows only meanwhile.
class ReviewReplyBar : public ui::View, public ui::TextDelegate {
public:
    ReviewReplyBar(const ui::View &host, Action<const QString &> send); // Gets only texts that are long enough.

    void enterInputView();
    void clearText() { field_->setText({}); }

private:
    static constexpr double Height = 45;

    void keyboardWillChange(const Value &keyboard);
    void fadeTo(double alpha);
    void didPressReturn(ui::TextField &) override;
    void didEndEditing(ui::TextField &) override { fadeTo(0); }

    const Action<const QString &> send_;
    const Ref<ui::TextField> field_ = make<ui::TextField>(QRectF(15, 0, 290, Height));
};
