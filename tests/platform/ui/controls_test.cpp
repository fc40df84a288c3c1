#include "support/customer.h"
#include "ui/controls/button.h"
#include "ui/controls/page_dots.h"
#include "ui/controls/range_slider.h"
#include "ui/controls/spinner.h"
#include "ui/controls/switch.h"
#include "ui/overlays/progress_overlay.h"
#include "ui/touch/gesture.h"
#include "ui/views/frame.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"
#include "ui/views/window.h"

#include <gtest/gtest.h>

using namespace ui;

namespace {

class Controls : public testing::Test {
protected:
    Controls()
    {
        Clock::hold();
        window().add(page);
    }

    template <class T>
    Action<T &> noting(const std::string &word)
    {
        return { page.get(), [this, word] { heard_ += word + " "; } };
    }
    std::string heard() { return std::exchange(heard_, {}); }

    static QRgb colorAt(const View &view, QPoint point) { return view.snapshot().pixels().pixel(point * 2); }

    static quint64 framesInASecond()
    {
        Clock::advance(0.3);
        const quint64 before = Frame::count();
        Clock::advance(1);
        return Frame::count() - before;
    }

    const Ref<View> page = make<View>(QRectF(0, 0, 320, 400));
    const Ref<Button> button = make<Button>(QRectF(0, 0, 100, 40), "购买");

private:
    std::string heard_;
};

}

TEST_F(Controls, aTapCountsOnlyIfItEndsOnAnEnabledControl)
{
    page->add(button);
    button->on(TouchDown, noting<Control>("down"));
    button->on(Tapped, noting<Control>("first"));
    button->on(Tapped, noting<Control>("second"));
    addTap(*page, noting<TapGesture>("page"));

    Customer::tap("购买");
    EXPECT_EQ(heard(), "down first second ");

    Customer::press({ 50, 20 });
    EXPECT_TRUE(button->isHighlighted());
    Customer::move({ 50, 200 });
    EXPECT_FALSE(button->isHighlighted());
    Customer::release();
    EXPECT_EQ(heard(), "down ");

    Customer::press({ 50, 20 });
    button->setEnabled(false);
    Customer::release();
    Customer::tap(*button);
    EXPECT_EQ(heard(), "down ");
    EXPECT_FALSE(button->isHighlighted());
}

TEST_F(Controls, anActionMayDropItsControlOrItsOwner)
{
    auto owner = make<View>();
    Switch &toggle = page->add(make<Switch>());
    toggle.on(Changed, { owner.get(), [&] { page->removeSubviews(); } });
    toggle.on(Tapped, noting<Control>("tapped"));
    button->on(Changed, { owner.get(), [] {} });
    Customer::tap(toggle);
    EXPECT_EQ(heard(), "tapped ");

    EXPECT_TRUE(button->hears(Changed));
    owner = nullptr;
    EXPECT_FALSE(button->hears(Changed));
}

TEST_F(Controls, aButtonLooksAsInNormalUnlessItsStateSaysOtherwise)
{
    page->add(button);
    button->setTitle("已选", Selected);
    button->setBackgroundImage(Image::solid(Qt::red));
    button->setBackgroundImage(Image::solid(Qt::gray), Disabled);

    button->setSelected(true);
    EXPECT_TRUE(Customer::reads("已选"));
    EXPECT_EQ(colorAt(*button, { 2, 2 }), QColor(Qt::red).rgb());
    button->setEnabled(false);
    EXPECT_TRUE(Customer::reads("购买"));
    EXPECT_EQ(colorAt(*button, { 2, 2 }), QColor(Qt::gray).rgb());
}

TEST_F(Controls, aPressedPictureDarkensUnlessItHasItsOwn)
{
    button->setBackgroundImage(Image::solid(Qt::red));
    button->setHighlighted(true);
    EXPECT_LT(qRed(colorAt(*button, { 2, 2 })), 200);
    button->setBackgroundImage(Image::solid(Qt::red), Highlighted);
    EXPECT_EQ(qRed(colorAt(*button, { 2, 2 })), 255);
}

TEST_F(Controls, aButtonAlignsPictureAndTitleAsAPair)
{
    const struct {
        Qt::Alignment alignment;
        QMarginsF titleInset;
        QPointF image;
        QPointF title;
    } cases[] = {
        { {}, {}, { 25, 10 }, { 45, 11 } },
        { {}, { 10, 0, 0, 4 }, { 25, 10 }, { 50, 9 } },
        { Qt::AlignLeft | Qt::AlignTop, { 5, 3, 0, 0 }, { 0, 0 }, { 25, 3 } },
        { Qt::AlignRight | Qt::AlignBottom, {}, { 50, 20 }, { 70, 22 } },
    };
    button->setImage(Image::solid(Qt::red, { 20, 20 }));
    for (const auto &[alignment, titleInset, image, title] : cases) {
        button->setContentAlignment(alignment);
        button->setTitleInset(titleInset);
        EXPECT_EQ(button->imageFrame(), QRectF(image, QSizeF(20, 20)));
        EXPECT_EQ(button->titleFrame(), QRectF(title, QSizeF(30, 18)));
    }
}

TEST_F(Controls, labelsShareAPictureOnlyIfTheyLookAlike)
{
    const std::function<void(Label &)> changes[] = {
        [](Label &label) { label.setText("一二三四五六七八"); },
        [](Label &label) { label.setFont(bold(17)); },
        [](Label &label) { label.setTextColor(Qt::red, Qt::blue); },
        [](Label &label) { label.setHighlighted(true); },
        [](Label &label) { label.setLineBreak(LineBreak::CutHead); },
        [](Label &label) { label.setSmallestFont(14); },
        [](Label &label) { label.setLines(2); },
        [](Label &label) { label.setAlignment(Qt::AlignRight); },
        [](Label &label) {
            label.setTextShadow(Qt::black, { 0, 1 });
        },
    };
    Label &label = page->add(make<Label>(QRectF(0, 0, 100, 50), "一"));
    for (const auto &change : changes) {
        const QImage before = label.snapshot().pixels();
        change(label);
        EXPECT_TRUE(label.snapshot().pixels() != before) << &change - changes;
    }
}

TEST_F(Controls, aTitleCastsItsShadowOnlyOnTheButtonThatHasOne)
{
    Button &plain = page->add(make<Button>(QRectF(0, 0, 60, 60), "■", 20));
    Button &shadowed = page->add(make<Button>(QRectF(60, 0, 60, 60), "■", 20));
    shadowed.setTitleShadow(Qt::red, { 0, 20 });
    EXPECT_EQ(colorAt(shadowed, { 30, 30 }), QColor(Qt::white).rgb());
    EXPECT_EQ(colorAt(shadowed, { 30, 50 }), QColor(Qt::red).rgb());
    EXPECT_EQ(qAlpha(colorAt(plain, { 30, 50 })), 0);
}

TEST_F(Controls, aLabelLowerThanItsLineShowsAllOfIt)
{
    Label &label = page->add(make<Label>(QRectF(10, 10, 100, 40), "(国g)", 20));
    const QImage whole = page->snapshot().pixels();
    label.setFrame({ 10, 27, 100, 6 });
    EXPECT_TRUE(page->snapshot().pixels() == whole);
}

TEST_F(Controls, aLabelFitsItsText)
{
    const auto label = make<Label>(QRectF(5, 5, 45, 0), "一二三四五六七八九", 10);
    label->setLines(0);
    label->sizeToFit();
    EXPECT_EQ(label->frame(), QRectF(5, 5, 40, 36));
    label->setLines(1);
    label->sizeToFit();
    EXPECT_EQ(label->frame(), QRectF(5, 5, 90, 12));
}

TEST_F(Controls, anImageViewPlacesItsPictureByItsFit)
{
    const std::pair<ImageView::Fit, QRect> cases[] = {
        { ImageView::Stretch, { 50, 50, 40, 40 } },
        { ImageView::Whole, { 50, 60, 40, 20 } },
        { ImageView::Center, { 40, 55, 60, 30 } },
        { ImageView::Fill, { 50, 50, 40, 40 } },
    };
    ImageView &view = page->add(make<ImageView>(QRectF(50, 50, 40, 40), Image::solid(Qt::red, { 60, 30 })));
    for (const auto &[fit, covered] : cases) {
        view.setFit(fit);
        EXPECT_EQ(qAlpha(colorAt(*page, covered.topLeft())), 255) << fit;
        EXPECT_EQ(qAlpha(colorAt(*page, covered.topLeft() - QPoint(1, 0))), 0) << fit;
        EXPECT_EQ(qAlpha(colorAt(*page, covered.topLeft() - QPoint(0, 1))), 0) << fit;
    }
    view.setHighlightedImage(Image::solid(Qt::blue));
    view.setHighlighted(true);
    EXPECT_EQ(colorAt(view, { 20, 20 }), QColor(Qt::blue).rgb());
}

TEST_F(Controls, dotsAndSwitchesReportOnlyWhatTheUserChanges)
{
    PageDots &dots = page->add(make<PageDots>(QRectF(0, 0, 200, 20)));
    Switch &toggle = page->add(make<Switch>(QPointF(0, 100)));
    dots.on(Changed, noting<Control>("dots"));
    toggle.on(Changed, noting<Control>("switch"));
    dots.setCount(3);
    dots.setCurrent(7);
    toggle.setOn(true);
    constexpr QPointF LeftHalf(10, 10), RightHalf(190, 10);
    Customer::tap(RightHalf);
    EXPECT_EQ(heard(), "");

    Customer::tap(LeftHalf);
    Customer::tap(toggle);
    EXPECT_EQ(heard(), "dots switch ");
    EXPECT_EQ(dots.current(), 1);
    EXPECT_FALSE(toggle.isOn());
}

TEST_F(Controls, dotsThatFindNoRoomStickOut)
{
    PageDots &dots = page->add(make<PageDots>(QRectF(100, 50, 20, 5)));
    const struct {
        int count, x, alpha;
    } cases[] = { { 5, 78, 128 }, { 3, 78, 0 }, { 3, 94, 128 }, { 3, 102, 0 }, { 3, 126, 255 }, { 3, 142, 0 } };
    for (const auto &[count, x, alpha] : cases) {
        dots.setCount(count);
        dots.setCurrent(2);
        EXPECT_EQ(qAlpha(colorAt(*page, { x, 52 })), alpha) << count << " at " << x;
    }
}

TEST_F(Controls, theThumbsOfARangeSnapAndNeverPassEachOther)
{
    RangeSlider &slider = page->add(make<RangeSlider>(QRectF(0, 100, 230, 9)));
    slider.setSteps(5); // At 15, 55 … 215.
    slider.on(Changed, noting<Control>("changed"));
    addSwipe(*page, SwipeGesture::Right, noting<SwipeGesture>("swiped"));

    const struct {
        double from, to;
        int lower, upper;
    } drags[] = { { 15, 90, 2, 5 }, { 215, 0, 2, 2 }, { 95, 180, 2, 4 }, { 95, 300, 4, 4 }, { 175, 0, 0, 4 } };
    for (const auto &drag : drags) {
        Customer::drag({ drag.from, 115 }, { drag.to, 115 });
        EXPECT_EQ(std::pair(slider.lowerStep(), slider.upperStep()), std::pair(drag.lower, drag.upper));
        EXPECT_EQ(heard(), "changed ");
    }
}

TEST_F(Controls, aSpinnerCostsFramesOnlyWhileItShows)
{
    const auto spinner = make<Spinner>();
    page->add(spinner).start();
    const QImage first = spinner->snapshot().pixels();
    EXPECT_NEAR(framesInASecond(), 12, 1);
    EXPECT_TRUE(spinner->snapshot().pixels() != first);

    page->setHidden(true);
    EXPECT_EQ(framesInASecond(), 0u);
    page->setHidden(false);
    EXPECT_GT(framesInASecond(), 0u);
    page->removeFromSuperview();
    EXPECT_EQ(framesInASecond(), 0u);
    window().add(page);
    EXPECT_GT(framesInASecond(), 0u);
    spinner->stop();
    EXPECT_EQ(framesInASecond(), 0u);
    EXPECT_TRUE(spinner->isHidden());
}

TEST_F(Controls, anOverlayKeepsTouchesFromItsHostUntilItEndsOrOnlyTellsSomething)
{
    page->add(button).on(Tapped, noting<Control>("tapped"));
    addPan(*page, noting<PanGesture>("pan"));
    ProgressOverlay &overlay = ProgressOverlay::show(*page, "正在提交");
    Clock::advance(0.5);
    EXPECT_TRUE(Customer::reads("正在提交"));
    Customer::tap(*button);
    Customer::drag({ 50, 300 }, { 50, 100 });
    EXPECT_EQ(heard(), "");

    overlay.setText("已提交");
    overlay.hideAfter(3);
    Customer::tap(*button);
    EXPECT_EQ(heard(), "tapped ");
    EXPECT_TRUE(Customer::reads("已提交"));
    Clock::advance(3.5);
    EXPECT_EQ(page->subviews().size(), 1);
    ProgressOverlay::show(*page).setProgress(0.5);
    ProgressOverlay::show(*page);
    ProgressOverlay::hideAll(*page);
    Customer::tap(*button);
    EXPECT_EQ(heard(), "tapped ");
    Clock::advance(0.5);
    EXPECT_EQ(page->subviews().size(), 1);
}
