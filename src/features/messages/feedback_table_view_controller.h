/*
 * Declares the feedback form, which is the delegate of its two text fields and sends through
 * sending_.
 */
#pragma once

#include "services/product/review_service.h"
#include "shell/loading/sending.h"
#include "ui/entry/text_field.h"
#include "ui/overlays/drop_down.h"
#include "ui/screens/view_controller.h"

// A remark about the client itself: its kind, a text, and how to reach the customer.
class FeedbackTableViewController : public ui::ViewController, public ui::TextDelegate {
public:
    FeedbackTableViewController();

private:
    void viewDidLoad() override;
    void didChangeText(ui::TextField &field) override;
    // Ends editing for whichever field has the keyboard.
    void didPressReturn(ui::TextField &) override { view().endEditing(); }

    void submitFeedback();
    void didSubmit();

    const Ref<ui::TextField> contentTextView_ = make<ui::TextField>(QRectF(), ui::TextField::ManyLines);
    const Ref<ui::TextField> phoneOrEmailTextField_ = make<ui::TextField>();
    // Both are null until viewDidLoad() makes them: the chooser needs the view, and the button an
    // action on this screen.
    Ref<ui::DropDown> kindChooser_;
    Ref<ui::Button> submitButton_;

    Sending sending_ { this };
};
