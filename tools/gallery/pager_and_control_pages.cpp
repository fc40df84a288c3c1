/*
 * Lays out pagers, a side scroller, sort bars, stars and special labels on two pages, and gives a
 * picker sheet and a photo view a page each. A sample is made, given its settings and content, and
 * then passed to addSample, which stacks it under the one before. The sheet and the photo show
 * themselves instead. Samples answers the widgets that ask a data source for their pages or rows.
 */
#include "gallery.h"

#include "kit/controls/segmented_control.h"
#include "kit/controls/star_views.h"
#include "kit/dialogs/custom_action_sheet.h"
#include "kit/labels/lined_labels.h"
#include "kit/labels/style_label.h"
#include "kit/overlays/photo_view.h"
#include "kit/pagers/cms_scroll_view.h"
#include "kit/pagers/image_page_scroll_view.h"
#include "kit/pagers/page_scroll_view.h"
#include "kit/pagers/side_scroll_view.h"
#include "ui/controls/picker.h"

namespace {

// Content for the widgets that ask for theirs.
struct Samples : Object, VLPageScrollViewDataSource, ui::PickerDataSource {
    int numberOfPagesInPageScrollView(VLPageScrollView &) override { return 4; }
    Ref<ui::View> viewForPageAtIndex(VLPageScrollView &, int index) override
    {
        // Indexes run from 0 to 3 but people count from 1, so index 0 reads 第 1 页. The frame is
        // empty because the size is left to the pager.
        const auto page = make<ui::Label>(QRectF(), QString("第 %1 页").arg(index + 1), 14, Palette::dark);
        page->setAlignment(Qt::AlignCenter);
        page->setBackground(Palette::white);
        return page;
    }

    // The unnamed number is ignored: the answer is five rows whatever it is, with titles from 1 to
    // 5 for rows 0 to 4.
    int numberOfRows(ui::Picker &, int) override { return 5; }
    QString titleForRow(ui::Picker &, int, int row) override { return QString("%1 号自提点").arg(row + 1); }
};

const GalleryPage pagers("pagers", [](ui::ViewController &screen) {
    // The y of these rectangles does not matter, as addSample places the view. The x and the size
    // stay, so 10 and 300 leave even margins on a page 320 wide.
    const auto pictures = make<VLImagePageScrollView>(QRectF(10, 0, 300, 90));
    pictures->setRoundRectEnabled(true);
    pictures->setCircleEnabled(true);
    pictures->setAutoPlayTimeInterval(4);
    // Three different plain colours make a change of page visible without any picture to load.
    pictures->refreshPagesForImages(
        { ui::Image::solid(Palette::blue), ui::Image::solid(Palette::amber), ui::Image::solid(Palette::green) });
    addSample(screen, "Pictures in a circle", pictures);

    const auto views = make<VLPageScrollView>(QRectF(0, 0, 320, 70));
    // The pager gets a pointer, so the source must outlive this function, which a local object
    // would not. The picker sheet uses the same instance.
    views->setDataSource(&singleInstance<Samples>());
    views->setPcBackEnabled(true);
    addSample(screen, "Views, with a pill behind the dots", views);

    addSample(screen, "Banner with dots below",
        make<VLCMSScrollView>(
            QRectF(0, 0, 320, 70), QStringList(3, "Mtitle.png"), Action<int>(), VLCMSScrollView::Dots::BelowPictures));

    const auto row = make<VLSideScrollView>(QRectF(0, 0, 320, 106), VLSideScrollView::Type::Titled);
    row->populateSideScrollViewWithItems(
        QList<VLSideScrollViewItem>(6, { .title = "赠品", .backgroundColor = Palette::pale }));
    addSample(screen, "Side scroller", row);
});

const GalleryPage controls("controls", [](ui::ViewController &screen) {
    addSample(screen, "Sort bar", make<VLSegmentedControl>(QStringList { "默认", "销量", "评分", "价格⇅", "最新" }));
    const auto sorted = make<VLSegmentedControl>(QStringList { "默认", "折扣↓", "价格↑" }, QRectF(0, 0, 320, 39));
    // Index 2, counted from 0, is 价格↑, the order that the caption describes.
    sorted->setSelectedSegmentIndex(2);
    addSample(screen, "Cheapest first", sorted);

    // Both star widgets are made with a position but an empty size, which is left to them.
    const auto rating = make<VLStarView>(QRectF(10, 0, 0, 0), StarImages { "star1", "star1-hui" }, 4, 10);
    rating->setTouchChangePoint(true);
    addSample(screen, "Stars to give", rating);
    const auto stars = make<StarsView>(QRectF(10, 0, 0, 0));
    stars->setImages(3, true);
    addSample(screen, "Stars of a list", stars);

    // One rectangle can serve all three labels because addSample gives each its own y.
    const QRectF line(10, 0, 300, 20);
    const auto styled = make<VLStyleLabel>(line);
    // Each entry is a run of text with its colour and font, so a single label mixes 14 points with
    // bold 16.
    styled->setTextParams({ { "合计：", Palette::ink, 14 }, { "¥599.00", Palette::red, ui::bold(16) } });
    addSample(screen, "Styled", styled);
    const auto oldPrice = make<StrikeThroughLabel>(line, "¥899.00", 12, Palette::mid);
    oldPrice->setStrikeThroughEnabled(true);
    addSample(screen, "Struck", oldPrice);
    const auto caption = make<VLSpecialLabel>(line, "猜你喜欢", 12, Palette::mid);
    caption->setAlignment(Qt::AlignCenter);
    caption->setLineSize(0.5);
    addSample(screen, "Between lines", caption);
});

const GalleryPage pickerSheet("controls/picker-sheet", [](ui::ViewController &) {
    const auto sheet = make<CustomActionSheet>(260, "自提点", Action<>());
    // The picker comes back from add by reference, so its data source can be set in the same
    // statement.
    sheet->toolView().add(make<ui::Picker>()).setDataSource(&singleInstance<Samples>());
    sheet->show();
});

const GalleryPage photo("controls/photo", [](ui::ViewController &) {
    // No view on this page shows the picture, so the rectangle is written out: 50 by 50 at 20,
    // 200.
    VLPhotoView::showImage("goods-headphones", { 20, 200, 50, 50 });
});

}
