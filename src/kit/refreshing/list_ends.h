#pragma once

#include "ui/views/view.h"

namespace ui {
class ImageView;
class ScrollView;
}

enum class ListEnd { Top, Bottom };
enum class ListTrigger { Refresh, LoadMore };

// Adds the part or takes it out. One that is already there keeps its depth.
void keepInside(ui::View &host, const Ref<ui::View> &part, bool isWanted);

// Added to a scroll view, it shows a logo in the gap that opens when the content is pulled past that end.
class VLLogoView : public ui::View {
public:
    VLLogoView(ListEnd position, const ui::Image &logo = {});
    ~VLLogoView() override;

    ui::Image logo() const;
    void setLogo(const ui::Image &logo);
    QRectF logoFrame() const;

private:
    void willMoveTo(View *superview) override { follow(superview); }
    void superviewDidResize() override { follow(superview()); }
    void superviewDidScroll() override { follow(superview()); }
    void follow(const View *host);

    const ListEnd position_;
    const Ref<ui::ImageView> logoView_;
};
