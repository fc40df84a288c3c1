#pragma once

#include "cms/target.h"
#include "cms/templates/component.h"
#include "core/images/url_image_view.h"
#include "ui/controls/button.h"

// A spinner in the middle of a page's or a channel's button, where it is white, or of a picture.
void startWait(ui::View &component);
void stopWait(ui::View &component);

// A button that reports its link to the page.
class CMSButton : public ui::Button {
public:
    CMSButton(QRectF frame, const QString &linkURL, Weak<CMSTarget> target);

    void show(const CMSComponent::Picture &picture); // As its background.
    // The backgrounds while it is selected or disabled, and while it is pressed. Without the second, the first is both.
    void setStatePhotos(const ui::Image &photoSel, const ui::Image &photoHigh = {});
    const QString &linkURL() const { return linkURL_; }

    // A mark by which the page's host finds it.
    const QString &tagString() const { return tagString_; }
    void setTagString(const QString &tag) { tagString_ = tag; }

private:
    const QString linkURL_;
    QString tagString_;
};

// A picture that reports its link to the page.
class CMSImageView : public VLURLImageView, public VLURLImageViewDelegate {
public:
    CMSImageView(QRectF frame, const QString &linkURL, Weak<CMSTarget> target);

    void show(const CMSComponent::Picture &picture);

private:
    void vlURLImageViewDidTap(VLURLImageView &, QPointF, const ui::Image &) override;

    const Weak<CMSTarget> target_;
};

// A button that turns from the tap on its link until the page has loaded.
class CMSActivityButton : public ui::Button {
public:
    explicit CMSActivityButton(QRectF frame, const QString &linkURL = {}, Weak<CMSTarget> target = {});

    void startAnimating();
    void stopAnimating() { animating_ = false; } // It completes the turn.

private:
    void spin();

    bool animating_ = false;
    bool isTurning_ = false;
};
