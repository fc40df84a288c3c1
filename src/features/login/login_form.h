#pragma once

#include "net/http.h"
#include "ui/controls/button.h"
#include "ui/controls/spinner.h"
#include "ui/entry/text_field.h"
#include "ui/views/image_view.h"

// The pieces of which the forms for logging in and registering are made.

// A text field over a hairline.
class FormField : public ui::TextField {
public:
    static constexpr double Height = 30;

    FormField(QRectF frame, const QString &placeholder);
    void setMarked(bool marked); // Darkens the line: this is where the customer types.

private:
    const Ref<ui::View> bottomline_ = make<ui::View>();
};

// A captcha's picture, and a button that fetches it again.
class CaptchaView : public ui::View {
public:
    explicit CaptchaView(QPointF origin);

    void load(const QString &url);
    void refresh(); // From the same address; not while a picture is on its way.

private:
    void didLoad(const net::Response &response);
    void setLoading(bool loading);

    const Ref<ui::ImageView> picture_ = make<ui::ImageView>(QRectF(0, 1, 110, 28.5));
    const Ref<ui::Button> reloadButton_ = make<ui::Button>(QRectF(110, 0, 40, FormField::Height));
    const Ref<ui::Spinner> spinner_ = make<ui::Spinner>(reloadButton_->frame());
    QString url_;
    net::Pending download_;
};

// The round arrow that sends a form, and turns while the answer is awaited.
class SubmitButton : public ui::Button {
public:
    static constexpr double Side = 47;

    SubmitButton();
    void setWaiting(bool waiting);

private:
    const Ref<ui::ImageView> ring_ = make<ui::ImageView>(bounds(), "login_btn_animation");
};
