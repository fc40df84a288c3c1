#pragma once

#include "kit/pagers/pager.h"

namespace ui {
class ImageView;
class Label;
}

// A product's pictures, one a page.
class VLScrollerImageView : public Pager {
public:
    static constexpr double Height = 216;

    struct Actions {
        Action<> didTap;
        Action<> enterToDetailPage = {}; // After a pull beyond the last picture. Without it, there is no pulling.
    };

    VLScrollerImageView(const QStringList &urls, const Actions &actions);
    ~VLScrollerImageView() override;

    ui::Image currentImage() const;

private:
    Ref<View> makePage(int pageIndex) override;
    void addHint(View &page);
    void didScroll(ui::ScrollView &view) override;
    void didEndDragging(ui::ScrollView &view, bool) override;
    double pull() const;

    const QStringList urls_;
    const Actions actions_;
    const Ref<ui::Label> hintLabel_;
    const Ref<ui::ImageView> hintArrow_;
};

QString widePictureUrl(const QString &url); // "…_l.jpg" becomes "…_w.jpg".
