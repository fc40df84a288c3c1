/*
 * Shows containers, picture rows, labels, marks and falling snow on five pages. Many samples are
 * complete before addSample places them; others, such as the stack, the second slide show and the
 * hosts of toasts and marks, join the page first and are then set going. plainScreen and WordCell
 * supply the small screens and rows that the containers need. The snow is no sample in the column
 * but covers its whole screen.
 */
#include "gallery.h"

#include "kit/containers/slide_show_view.h"
#include "kit/containers/tiled_bg_view.h"
#include "kit/containers/up_nav_controller.h"
#include "kit/controls/brand_view.h"
#include "kit/controls/scroll_button.h"
#include "kit/labels/attr_label.h"
#include "kit/labels/lined_labels.h"
#include "kit/labels/timer_label.h"
#include "kit/overlays/pad_toast.h"
#include "kit/overlays/progress_marks.h"
#include "kit/overlays/snow_view.h"
#include "kit/overlays/toast_bar.h"
#include "kit/pagers/image_scroll_view.h"
#include "kit/pagers/roll_scroll_view.h"
#include "kit/tables/simple_table_view.h"
#include "kit/tables/tiles_footer.h"
#include "kit/view_parts.h"

// The widgets that no screen uses so far.

namespace {

struct WordCell : ui::TableCell {
    static constexpr double Height = 30;

    void setCellData(const QString &text) { word.setText(text); }

    // Built into content() as the cell is constructed, so setCellData only has to change the text.
    // The label is as high as Height, which keeps the word in the middle of the row if both change
    // together.
    ui::Label &word = addLabel(content(), { 15, 0, 290, Height }, {}, 14);
};

Ref<ui::ViewController> plainScreen(const QString &text, QColor color)
{
    const auto screen = make<ui::ViewController>();
    screen->view().setBackground(color);
    addLabel(screen->view(), { 0, 20, 320, 20 }, text, 14, Palette::white, Qt::AlignHCenter);
    return screen;
}

const GalleryPage containers("spare/containers", [](ui::ViewController &screen) {
    const auto stack = make<VLUpNavController>(plainScreen("第一层", Palette::blue), QRectF(0, 0, 320, 60));
    // addSample gets only the view, so the screen has to hold the controller itself; otherwise the
    // last reference made here would end with this function.
    screen.attached<Ref<VLUpNavController>>() = stack;
    // The stack is only 60 high, and a screen rising into it must not be drawn over the samples
    // around it.
    stack->view().setClips(true);
    addSample(screen, "A stack that rises", &stack->view());
    stack->presentViewController(plainScreen("第二层", Palette::green));

    // Never given a slide, so it stays in its waiting state. The one below gets its slide after it
    // has joined the page.
    addSample(screen, "Slide show, waiting", make<VLSlideShowView>(QRectF(0, 0, 320, 50)));
    const auto slides = make<VLSlideShowView>(QRectF(0, 0, 320, 96));
    addSample(screen, "Slide show", slides);
    slides->showSlideView(make<ui::ImageView>(QRectF(), "shop-banner-food"), VLSlideShowView::SlideType::FromRight);

    const auto tiles = make<VLTiledBgView>("star1");
    // The constructor takes no frame, so the size is set before addSample, which keeps the size it
    // finds and stacks the samples by it.
    tiles->setSize({ 320, 40 });
    addSample(screen, "Tiled", tiles);

    const auto table = make<VLTableView>(QRectF(0, 0, 320, 90));
    // Four rows of WordCell::Height come to 120 points, against the 90 of the table, so there is
    // something to scroll.
    table->refreshTableForData(TableRow::listOf<WordCell>(QStringList { "图书", "服装", "家居", "数码" }));
    addSample(screen, "Simple table", table);
});

const GalleryPage pictureRows("spare/pictures", [](ui::ViewController &screen) {
    const auto scroller = make<ui::ScrollView>(QRectF(0, 0, 320, 70));
    // The brand view is 60 high in a scroller of 70. Content that fits would not move, so the
    // scroller has to bounce even then for the header to be pulled.
    scroller->setAlwaysBounces(Qt::Vertical);
    scroller->add(make<VLBrandView>(QRectF(0, 0, 320, 60), BrandBand::Position::Middle)).setBrand("shop-banner-home");
    addSample(screen, "Brand header: pull it", scroller);

    const auto roller = make<VLRollScrollView>(QRectF(0, 0, 320, 160), VLRollScrollView::Params { 240, 72, 8, 40, 10 });
    roller->setOptions({ .circleEnabled = true, .tapEnabled = true, .tapPageToAnchor = true });
    roller->refreshPagesForImages({ "shop-banner-food", "shop-banner-outdoor", "shop-banner-fashion" });
    addSample(screen, "Roller", roller);

    const auto strip = make<VLImageScrollView>(QRectF(0, 0, 320, 60));
    // Names under .invalid are reserved and never resolve, so the eight pictures never arrive and
    // the sample looks the same with or without a network.
    strip->refreshImagesForURLs(QStringList(8, "http://img.velora.invalid/picture.jpg"));
    // Borders make the empty places visible. The loop comes after the refresh because it reaches
    // only the subviews that exist by then.
    for (const auto &picture : strip->scrollView().subviews())
        picture->setBorder(0.5, Palette::line);
    addSample(screen, "Strip, without its pictures", strip);

    QList<VLScrollButton::Item> items;
    for (const char *title : { "全部", "图书", "服装", "家居", "数码", "母婴" }) {
        items.append({ .title = title,
            .title_color = Palette::ink,
            .title_color_sel = Palette::white,
            .title_font = 14,
            .bg_color = Palette::white,
            .bg_color_sel = Palette::red });
    }
    const auto bar = make<VLScrollButton>(QRectF(0, 0, 320, 40));
    bar->setSelectionSyle(VLScrollButton::SelectionStyle::Selected);
    bar->addButtonsForItems(items, { 60, 30, 10, 10, 70 });
    // The buttons must be there before one can be chosen. Report::No asks for the choice without a
    // report of it.
    bar->chooseButtonForIndex(1, VLScrollButton::Report::No);
    addSample(screen, "Button bar", bar);
});

const GalleryPage spareLabels("spare/words", [](ui::ViewController &screen) {
    const auto marked = make<VLAttrLabel>(QRectF(10, 0, 300, 30), 14, Palette::ink);
    // Both ranges start at character 3 and are 1 long. Counting from 0, 仅, 剩 and the space come
    // first, so the digit alone turns red and bold; a change to the text must move the ranges too.
    marked->setString("仅剩 3 件，售完即止", { { Palette::red, 3, 1 }, { ui::bold(18), 3, 1 } });
    addSample(screen, "Marked ranges", marked);
    // At 100 points the text is too wide for one line, so it wraps and the strike has to follow
    // both lines.
    const auto struck = make<VLAttrLabel>(QRectF(10, 0, 100, 44), 14, Palette::mid);
    struck->setString("原价 ¥899.00 会员价 ¥799.00");
    struck->setNumberOfLines(2);
    struck->setStrikethrough(true);
    addSample(screen, "Two struck lines", struck);
    const auto plain = make<ui::Label>(QRectF(10, 0, 300, 20), "¥899.00", 14, Palette::mid);
    // Works on a plain ui::Label, where the samples above and in the controls page need a label
    // class of their own.
    striketThrough(*plain);
    addSample(screen, "Any label, struck", plain);

    // 90062 seconds are 86400 + 3600 + 60 + 2: one day, one hour, one minute and two seconds, so
    // no unit starts at zero. The end is counted from the moment the page is filled.
    const auto timer = make<VLTimerLabel>(QRectF(10, 0, 300, 20),
        VLTimerLabel::Settings {
            .advanceDate = Clock::date().addSecs(90062), .headText = "还剩 ", .timerDuration = 1 });
    timer->textLabel().setFont(14);
    addSample(screen, "Countdown", timer);
    addSample(screen, "Toast as a bar", make<VLToastBar>(VLToastBar::Type::Waiting, "正在加载"));

    const auto dark = make<ui::View>(QRectF(0, 0, 320, 110));
    dark->setBackground(Palette::slate);
    addSample(screen, "Light mark", dark);
    showLightCheckmarkAddedTo(*dark, "已保存");
});

const GalleryPage spareMarks("spare/marks", [](ui::ViewController &screen) {
    for (const auto type : { VLPadToast::Type::Success, VLPadToast::Type::Text }) {
        const auto host = make<ui::View>(QRectF(0, 0, 320, 120));
        addSample(screen, "Toast on a view", host);
        // Each toast is tied to its own host, so both types can be seen at once. The options take
        // a plain pointer; the host has already joined the screen.
        VLPadToast::showToast(type, "已保存", { .view = host.get() });
    }
    for (const bool isLoading : { true, false }) {
        const auto footer = make<TilesFooter>(320);
        footer->setStyle(isLoading ? TilesFooter::Loading : TilesFooter::End);
        addSample(screen, "Footer of tiles", footer);
    }
});

const GalleryPage snow("spare/snow", [](ui::ViewController &screen) {
    screen.view().setBackground(Palette::blue);
    // The view comes back from add as a reference, which the loop uses to put in all 40 flakes at
    // once.
    VLSnowView &view = screen.view().add(make<VLSnowView>(screen.view().bounds(), Action<>()));
    for (int flake = 0; flake < 40; ++flake)
        view.addFlake();
});

}
