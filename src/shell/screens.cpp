#include "shell/screens.h"

#include "kit/palette.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

namespace {

class ComingSoonViewController : public ui::ViewController {
    void viewDidLoad() override
    {
        view().setBackground(Palette::page);
        auto &notice = view().add(make<ui::View>(QRectF(0, (view().height() - 220) / 2, view().width(), 170)));
        notice.setResizing(ui::FlexibleTop | ui::FlexibleBottom);

        const double width = notice.width();
        notice.add(make<ui::ImageView>(QRectF(0, 0, width, 100), "coming_soon")).setFit(ui::ImageView::Center);
        notice.add(make<ui::Label>(QRectF(0, 112, width, 22), "即将上线", ui::bold(16), Palette::ink))
            .setAlignment(Qt::AlignCenter);
        notice.add(make<ui::Label>(QRectF(0, 140, width, 20), "正在准备中，先去别处逛逛吧", 14, Palette::mid))
            .setAlignment(Qt::AlignCenter);
    }
};

}

Ref<ui::ViewController> comingSoon(const QString &title)
{
    const auto page = make<ComingSoonViewController>();
    page->setTitle(title);
    return page;
}

Screens &screens()
{
    static Screens screens;
    return screens;
}
