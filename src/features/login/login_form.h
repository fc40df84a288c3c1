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

    enum class Mark { None, Edited, Faulty }; // The line's colour.

    FormField(QRectF frame, const QString &placeholder);
    void setMark(Mark mark);

private:
    const Ref<ui::View> bottomline_ = make<ui::View>();
};

// A captcha's picture, and a button that fetches it again.
class CaptchaView : public ui::View {
public:
    CaptchaView(QPointF origin, QSizeF pictureSize);

    void load(const QString &url);
    void refresh(); // From the same address, if its picture has come; not while one is on its way.
    void onMissingAddress(Action<> ask) { asksForNew_ = std::move(ask); } // Asks the shop for a new captcha.
    void setLoading(bool loading);

private:
    void fetch();
    void didLoad(const net::Response &response);

    const Ref<ui::ImageView> picture_;
    const Ref<ui::Button> reloadButton_ = make<ui::Button>(QRectF(picture_->width(), 0, 40, height()));
    const Ref<ui::Spinner> spinner_ = make<ui::Spinner>(reloadButton_->frame());
    Action<> asksForNew_;
    QString url_;
    bool wasShown_ = false;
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
