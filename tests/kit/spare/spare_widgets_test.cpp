#include "base/files.h"
#include "base/threads.h"
#include "kit/base_controllers.h"
#include "kit/containers/slide_show_view.h"
#include "kit/containers/up_nav_controller.h"
#include "kit/controls/brand_view.h"
#include "kit/controls/scroll_button.h"
#include "kit/labels/attr_label.h"
#include "kit/labels/lined_labels.h"
#include "kit/labels/timer_label.h"
#include "kit/overlays/overlay_test.h"
#include "kit/overlays/pad_toast.h"
#include "kit/overlays/snow_view.h"
#include "kit/pagers/image_scroll_view.h"
#include "kit/pagers/roll_scroll_view.h"
#include "kit/refreshing/load_more.h"
#include "kit/tables/simple_table_view.h"

#include <QTemporaryDir>

namespace {

namespace Customer = ui::Customer;

struct Listener : Object, VLScrollButtonDelegate, VLTableViewDelegate, VLRollScrollViewDelegate {
    void scrollButtonChooseIndex(int index) override { note("chose", index); }
    void scrollButtonsContentViewOverLoad(bool overflows, ScrollButtonPosition position) override
    {
        note(overflows ? "over" : "fits", int(position));
    }
    void scrollButtonsScrollToPosition(ScrollButtonPosition position) override { note("at", int(position)); }
    void VLTableViewDidSelectIndex(VLTableView &, int row) override { note("row", row); }
    void VLTableViewNeedLoadMore(VLTableView &) override { news += "more "; }
    void vlRollScrollViewDidChangeToPageIndex(VLRollScrollView &, int index) override { note("page", index); }
    void vlRollScrollViewDidTapInPage(
        VLRollScrollView &, int index, QPointF, const ui::Image &, const QString &) override
    {
        note("tap", index);
    }

    void note(const std::string &what, int number) { news += what + std::to_string(number) + ' '; }
    std::string take() { return std::exchange(news, {}); }

    std::string news;
};

struct HeightCell : ui::TableCell {
    void setCellData(int height) { setHeight(height); }
};

struct Spare : OverlayTest {
    VLRollScrollView &roller(const VLRollScrollView::Options &options, double interval = 0)
    {
        auto &roller = page().add(
            make<VLRollScrollView>(QRectF(0, 0, 320, 300), VLRollScrollView::Params { 320, 100, 10, 0, 20 }));
        roller.setDelegate(listener);
        roller.setOptions(options);
        roller.setAutoPlayTimeInterval(interval);
        roller.refreshPagesForImages(QList<ui::Image>(3, ui::Image::solid(Qt::blue)));
        return roller;
    }

    const Ref<Listener> listener = make<Listener>();
};

}

TEST_F(Spare, upNavDropsWhatItIsToldToAndTakesNoOrdersWhileMoving)
{
    using enum VLUpNavController::DealMethod;
    const struct {
        VLUpNavController::DealMethod method;
        int below;
        QString left;
    } cases[] = { { Keep, 2, "01N" }, { DropPrevious, 1, "0N" }, { DropPrevious, 3, "01N" }, { DropAll, 3, "N" } };
    for (const auto &[method, below, left] : cases) {
        const auto stack = make<VLUpNavController>(nullptr, page().bounds());
        page().add(*stack);
        const auto present = [&](const QString &title, VLUpNavController::DealMethod how) {
            const auto next = make<ui::ViewController>();
            next->setTitle(title);
            stack->presentViewController(next, how);
        };
        const auto titles = [&] {
            Clock::advance(0.6);
            QString all;
            for (const auto &shown : stack->viewControllers())
                all += shown->view().alpha() == 1 ? shown->title() : "faded";
            EXPECT_EQ(stack->view().subviews().size(), all.size());
            return all;
        };
        for (int index = 0; index < below; ++index) {
            present(QString::number(index), Keep);
            titles();
        }
        present("N", method);
        present("X", Keep);
        stack->dismissTopViewController();
        EXPECT_EQ(titles(), left);
        stack->dismissToRootViewController();
        EXPECT_EQ(titles(), left.left(1));
        stack->view().removeFromSuperview();
    }
}

TEST_F(Spare, slideShowKeepsOnlyTheLastOfSeveralInARow)
{
    auto &show = page().add(make<VLSlideShowView>(QRectF(0, 0, 320, 100)));
    QList<Ref<ui::Label>> slides;
    for (const char *text : { "一", "二", "三" }) {
        slides.append(make<ui::Label>(QRectF(0, 0, 320, 100), text));
        show.showSlideView(slides.last(), VLSlideShowView::SlideType::FromRight);
        Clock::advance(0.1);
    }
    EXPECT_GT(slides[2]->superview()->shown().frame.x(), 0);
    settle();
    EXPECT_FALSE(slides[0]->isInWindow() || slides[1]->isInWindow());
    EXPECT_EQ(Customer::texts(), QStringList { "三" });
    show.clearContent();
    settle();
    EXPECT_EQ(Customer::texts(), QStringList { "载入中,请稍候..." });
}

TEST_F(Spare, brandHeaderFollowsAPullOnlyAsFarAsItHasPicture)
{
    auto &scroller = page().add(make<ui::ScrollView>(page().bounds()));
    auto &header = scroller.add(make<VLBrandView>(QRectF(0, 0, 320, 100), BrandBand::Position::Top));
    const auto pull = [&](double distance) {
        scroller.setContentOffset({ 0, -distance });
        return -scroller.contentOffset().y();
    };
    EXPECT_EQ(pull(30), 30);
    header.setBrand(ui::Image::solid(Qt::blue, { 320, 80 }));
    EXPECT_EQ(pull(35), 35);

    header.setBrand(ui::Image::solid(Qt::blue, { 600, 300 }));
    EXPECT_EQ(header.frame(), QRectF(0, -60, 320, 160));
    EXPECT_EQ(header.brandView().y(), 60);
    EXPECT_EQ(pull(40), 40);
    EXPECT_EQ(header.brandView().y(), 20);
    EXPECT_EQ(pull(250), 200);
    header.setBrand({});
    EXPECT_EQ(header.frame(), QRectF(0, 0, 320, 100));
}

TEST_F(Spare, snowClosesOnceAndSchedulesNoFlakes)
{
    auto &touched = page().add(make<VLSnowView>(page().bounds(), noting("touched")));
    touched.fire();
    EXPECT_FALSE(screenTakesTaps());
    EXPECT_TRUE(screenTakesTaps());
    auto &left = page().add(make<VLSnowView>(QRectF(), noting("timed")));
    left.fire();
    Clock::advance(11);
    EXPECT_EQ(heard(), "touched timed ");
    EXPECT_EQ(left.subviews().size(), 1);

    for (int flake = 0; flake < 200; ++flake) {
        left.addFlake();
        const double side = left.subviews()[flake]->width();
        ASSERT_TRUE(side > 15 && side <= 30) << side;
    }
}

TEST_F(Spare, simpleTableMeasuresRowsAndAsksForMoreNearItsEnd)
{
    auto &table = page().add(make<VLTableView>(QRectF(0, 0, 320, 400)));
    table.setDelegate(listener);
    table.setHeader({ make<ui::View>(QRectF(0, 0, 320, 30)), 50 });
    table.refreshTableForData(TableRow::listOf<HeightCell>(QList<int>(3, 20)));
    settle();
    EXPECT_EQ(table.tableView().rectOfRow({ 0, 1 }), QRectF(0, 50, 320, 20));
    EXPECT_EQ(listener->take(), "");
    table.refreshTableForData(TableRow::listOf<HeightCell>(QList<int>(10, 20)));
    settle();
    tapAndSettle(table.convert(QPointF(100, 60)));
    EXPECT_EQ(listener->take(), "more more more row1 ");

    for (const bool enabled : { false, true }) {
        setAllDataLoaded(table.tableView(), true);
        setEnableVLLoadMore(table.tableView(), enabled);
        ml_reloadData(table.tableView());
        EXPECT_EQ(allDataLoaded(table.tableView()), !enabled);
    }
    const auto base = make<VLBaseTableViewController>();
    screen->push(base);
    settle();
    EXPECT_TRUE(base->tableView().isShowing());
    EXPECT_EQ(base->tableView().numberOfSections(), 0);
}

TEST_F(Spare, rollerCentresAPictureWithinItsEnds)
{
    VLRollScrollView &drum = roller({});
    EXPECT_EQ(drum.scrollView().contentSize().height(), 360);
    for (const double offset : { 30, 60, 60 }) {
        drum.scrollToNextPage(ui::Animated::No, VLRollScrollView::Report::Yes);
        EXPECT_EQ(drum.scrollView().contentOffset().y(), offset);
    }
    EXPECT_EQ(listener->take(), "page0 page1 page2 ");
}

TEST_F(Spare, circularRollerSnapsAndReturnsToItsMiddleCopy)
{
    VLRollScrollView &drum = roller({ .circleEnabled = true, .tapEnabled = true, .tapPageToAnchor = true });
    const auto place = [&] { return (drum.scrollView().contentOffset().y() + 80) / 110; };
    EXPECT_EQ(place(), 6);
    tapAndSettle(drum.convert(QPointF(160, 40)));
    settle();
    EXPECT_EQ(listener->take(), "page0 tap2 page2 ");
    EXPECT_EQ(place(), 8);

    Customer::press({ 160, 300 });
    Customer::move({ 160, 250 });
    Customer::move({ 160, 200 });
    Customer::wait(0.5);
    Customer::release();
    Clock::advance(1);
    EXPECT_EQ(listener->take(), "page0 ");
    EXPECT_EQ(place(), 6);
}

TEST_F(Spare, rollerPlaysBackwardsRoundItsCircle)
{
    roller({ .circleEnabled = true, .ingoreMemory = false, .autoPlayDirection = VLRollScrollView::Direction::Previous },
        1);
    Clock::advance(4.5);
    EXPECT_EQ(listener->take(), "page0 page2 page1 page0 page2 ");
}

TEST_F(Spare, rollerWithoutSizesReadsOnlyTheClientsOwnFiles)
{
    const QTemporaryDir elsewhere;
    const QStringList paths { Files::documents() + "/own.png", elsewhere.filePath("foreign.png") };
    for (const QString &path : paths)
        ASSERT_TRUE(Files::write(path, ui::Image::solid(Qt::blue).png()));
    auto &drum = page().add(make<VLRollScrollView>(QRectF(0, 0, 320, 300), VLRollScrollView::Params()));
    drum.scrollToNextPage(ui::Animated::No, VLRollScrollView::Report::No);
    drum.refreshPagesForImageURLs(paths, 9);
    Threads::waitForWorkers();
    Threads::deliverToMainThread();
    const auto pictureAt
        = [&](int index) { return as<VLURLImageView>(drum.scrollView().subviews()[index]->subviews()[0])->photo(); };
    EXPECT_TRUE(pictureAt(0));
    EXPECT_FALSE(pictureAt(1));
}

TEST_F(Spare, stripReportsTapsAndComesToRestSoonerThanAList)
{
    int tapped = -1;
    const VLImageScrollView::Tapped note { screen.get(), [&](int index, const ui::Image &) { tapped = index; } };
    auto &strip = page().add(make<VLImageScrollView>(QRectF(0, 0, 320, 60), note));
    strip.refreshImagesForURLs(QStringList(80, " \n"));
    tapAndSettle(strip.convert(QPointF(130, 30)));
    EXPECT_EQ(tapped, 2);

    const auto glide = [&] {
        strip.scrollView().setContentOffset({});
        Customer::drag({ 300, 90 }, { 100, 90 });
        const double start = strip.scrollView().contentOffset().x();
        Clock::advance(5);
        return strip.scrollView().contentOffset().x() - start;
    };
    const double fast = glide();
    strip.scrollView().setDeceleratesFast(false);
    EXPECT_NEAR(glide() / fast, 5, 0.5);
    strip.refreshImagesForURLs({});
    EXPECT_EQ(strip.scrollView().contentSize(), strip.size());
}

TEST_F(Spare, buttonBarTellsItsChoiceAndItsEnds)
{
    auto &bar = page().add(make<VLScrollButton>(QRectF(0, 0, 200, 40)));
    bar.setDelegate(listener);
    bar.setSelectionSyle(VLScrollButton::SelectionStyle::Disabled);
    const VLScrollButton::Layout layout { 60, 30, 10, 5, 50 };
    bar.addButtonsForItems({ { .title = "一" }, { .title = "二", .title_sel = "贰" }, { .title = "三" }, {} }, layout);
    EXPECT_EQ(bar.scrollView().subviews()[1]->frame(), QRectF(75, 5, 60, 30));
    tapAndSettle(QString("二"));
    tapAndSettle(QString("贰"));
    tapAndSettle(QString("一"));
    EXPECT_TRUE(Customer::reads("二"));
    bar.moveButtonsToRight();
    bar.moveButtonsToRight();
    EXPECT_EQ(bar.scrollView().contentOffset().x(), 80);
    EXPECT_EQ(listener->take(), "over2 chose1 chose0 at0 at1 ");
    bar.addButtonsForItems({ { .title = "新" } }, layout);
    EXPECT_EQ(bar.scrollView().subviews().size(), 5);
}

TEST_F(Spare, attrLabelMarksRangesAndFitsALine)
{
    auto &label = page().add(make<VLAttrLabel>(QRectF(0, 0, 300, 40)));
    label.setString("0123456789", { { QColor(Qt::red), 0, 3 }, { ui::bold(14) } });
    const auto runs = label.attrString().runs();
    ASSERT_EQ(runs.size(), 2);
    EXPECT_TRUE(runs[0].to == 3 && runs[0].color == Qt::red && runs[1].color == Qt::black);
    EXPECT_TRUE(runs[0].font == ui::bold(14) && runs[1].font == ui::bold(14));
    const QImage written = label.snapshot().pixels();
    label.setStrikethrough(true);
    EXPECT_TRUE(label.snapshot().pixels() != written);
    label.setString("(null)");
    EXPECT_FALSE(Customer::reads("(null)"));

    for (const auto &[width, shown] : { std::pair(35, "一二三..."), { 5, "..." }, { 100, "一二三四五六" } })
        EXPECT_EQ(VLAttrLabel::visibleStringRange("一二三四五六", width, 10), shown);
}

TEST_F(Spare, strikingALabelTwiceLeavesOneLineAsWideAsItsText)
{
    auto &label = page().add(make<ui::Label>(QRectF(0, 0, 200, 20), "一二", 10));
    striketThrough(label);
    label.setText("一二三");
    EXPECT_NEAR(striketThrough(label).width(), 30, 1);
    EXPECT_EQ(label.subviews().size(), 1);
}

TEST_F(Spare, timerLabelStepsByTheMinuteOnItsOwnClock)
{
    const VLTimerLabel::Settings settings { QDateTime::fromSecsSinceEpoch(1000 + 90061), 1000, "剩", "！" };
    auto &label = page().add(make<VLTimerLabel>(QRectF(0, 0, 320, 20), settings));
    Clock::advance(59);
    EXPECT_EQ(label.textLabel().text(), "剩1天1小时1分1秒！");
    Clock::advance(2);
    EXPECT_EQ(label.textLabel().text(), "剩1天1小时0分1秒！");
    label.settings().advanceDate = {};
    label.refreshText();
    EXPECT_EQ(label.textLabel().text(), "剩0天0小时0分0秒！");
}

TEST_F(Spare, padToastBlocksOnlyAsAMaskAndReplacesTheLastOne)
{
    VLPadToast::showToast(VLPadToast::Type::Warning, "请稍候", { .mask = true });
    Clock::advance(5);
    EXPECT_FALSE(screenTakesTaps());

    VLPadToast::showToast(VLPadToast::Type::Success, "已保存", { .closeAfterDelay = 2 });
    settle();
    EXPECT_FALSE(ui::Customer::reads("请稍候"));
    EXPECT_TRUE(screenTakesTaps());
    EXPECT_TRUE(ui::Customer::reads("已保存"));
    Clock::advance(2);
    EXPECT_TRUE(isWindowBare());
}
