/*
 * Checks small controls by what they draw and report: stars, segments, arrow buttons, styled and
 * lined labels and the message badge. Solid colours stand in for artwork, so a single pixel of a
 * snapshot tells which image or line is at a point. Interactive controls are touched like a
 * customer would, and their change reports are collected in a list that is compared at the end.
 */
#include "base/notices.h"
#include "core/images/artwork.h"
#include "kit/controls/badge_view.h"
#include "kit/controls/segmented_control.h"
#include "kit/controls/star_views.h"
#include "kit/labels/lined_labels.h"
#include "kit/labels/style_label.h"
#include "kit/overlays/overlay_test.h"
#include "services/messages/message_center.h"

#include <cmath>

namespace {

using Controls = OverlayTest;

// In this order the images are for full, empty and half stars.
StarImages squareStars()
{
    const QSizeF size(20, 20);
    return { ui::Image::solid(Qt::red, size), ui::Image::solid(Qt::blue, size), ui::Image::solid(Qt::green, size) };
}

QColor colorAt(const ui::View &view, QPointF point)
{
    const ui::Image picture = view.snapshot();
    // The point is in the view's coordinates, while the snapshot has `scale` pixels to each unit.
    return picture.pixels().pixelColor((point * picture.scale()).toPoint());
}

std::string starsOf(const ui::View &view)
{
    std::string stars;
    for (int place = 0; place < 5; ++place) {
        // Stars 20 wide with gaps of 4 repeat every 24, so this samples the middle of each. Five
        // stars and four gaps make the width of 116.
        const QColor color = colorAt(view, { place * 24 + 10.0, 10 });
        stars += color == Qt::red ? '*' : color == Qt::green ? '+' : '.';
    }
    return stars;
}

}

TEST_F(Controls, starsShowFractionsAndStayWithinTheScale)
{
    // A fraction up to a half gives a half star and a larger one a full star: 0.2 shows a half,
    // 3.6 shows four. Values beyond the scale are cut to it, and NaN shows none.
    const std::pair<double, std::string> cases[] = { { 3, "***.." }, { 3.5, "***+." }, { 3.6, "****." },
        { 0.2, "+...." }, { 7, "*****" }, { -1, "....." }, { std::nan(""), "....." } };
    VLStarView &stars = page().add(make<VLStarView>(QRectF(), squareStars()));
    EXPECT_EQ(stars.size(), QSizeF(116, 20));
    for (const auto &[rating, shown] : cases) {
        stars.setStarPoint(rating);
        EXPECT_EQ(starsOf(stars), shown) << rating;
    }
}

TEST_F(Controls, slidingOverStarsRatesFromZeroToFive)
{
    VLStarView &stars = page().add(make<VLStarView>(QRectF(100, 0, 0, 0), squareStars(), 3, 0));
    QList<double> ratings;
    stars.on(ui::Changed, { &stars, [&] { ratings += stars.starPoint(); } });
    // Touching is not enabled yet, so this tap must not report a rating.
    tapAndSettle(stars.convert(QPointF(10, 10)));
    stars.setTouchChangePoint(true);
    ui::Customer::press(stars.convert(QPointF(10, 10)));
    // 10 and 12 both lie on the first star, 99 on the last; 210 stays at 5 and -90 gives 0. Only
    // changes are reported, hence three ratings.
    for (const double x : { 12, 99, 210, -90 }) {
        ui::Customer::move(stars.convert(QPointF(x, 10)));
        ui::Customer::wait(0.1);
    }
    ui::Customer::release();
    EXPECT_EQ(ratings, (QList<double> { 1, 5, 0 }));
}

TEST_F(Controls, segmentsReportNewSelectionsAndRepeatsOnlyOnRequest)
{
    VLSegmentedControl &bar = page().add(make<VLSegmentedControl>(QStringList { "默认", "销量", "价格⇅" }));
    QList<int> selections;
    bar.on(ui::Changed, { &bar, [&] { selections += bar.selectedSegmentIndex(); } });
    // The first segment is already selected and the second tap on the price repeats a selection,
    // so only one of these three taps is reported.
    for (const char *title : { "默认", "价格", "价格" })
        tapAndSettle(title);
    bar.setSendActionWhenSelected(true);
    tapAndSettle("价格");
    // 3 and -1 name no segment and are ignored; only 1 is reported.
    for (const int index : { 3, -1, 1 })
        bar.setSelectedSegmentIndex(index);
    EXPECT_EQ(selections, (QList<int> { 2, 2, 1 }));

    bar.setWidth(300);
    bar.resetItems({ "一", "二", "三", "四" });
    // Three segments share 300, which makes 100 each, and a fourth does not narrow them: the third
    // still begins at 200.
    EXPECT_EQ(frameOf("三").x(), 200);
    // Index 1 is still selected, so its line begins at 100, with the plain colour just before it.
    EXPECT_EQ(colorAt(bar, { 101, 43 }), QColor(255, 70, 60));
    EXPECT_EQ(colorAt(bar, { 99, 43 }), QColor(220, 220, 220));
    bar.setHideSegments(true);
    EXPECT_TRUE(ui::Customer::texts().isEmpty());
}

TEST_F(Controls, markerInATitleBecomesAnArrow)
{
    installArtwork();
    const struct {
        QString title;
        QString shown;
        ui::Image normal;
        ui::Image chosen;
    } cases[] = {
        { "价格↑", "价格", "bottom_arrow_up_default", "bottom_arrow_up_hightlighted" },
        { "折扣↓", "折扣", "bottom_arrow_down_default", "bottom_arrow_down_highlighted" },
        { "↓价格⇅", "↓价格", "bottom_arrow_up_default", "bottom_arrow_down_highlighted" },
        { "最新", "最新", {}, {} },
    };
    const auto button = make<VLArrowButton>(QRectF(0, 0, 64, 44));
    for (const auto &[title, shown, normal, chosen] : cases) {
        button->setMarkedTitle(title);
        EXPECT_EQ(button->title(), shown);
        button->setSelected(false);
        EXPECT_TRUE(button->image() == normal);
        button->setSelected(true);
        EXPECT_TRUE(button->image() == chosen);
    }
}

TEST_F(Controls, styledLineIsAlignedAsAWholeAndNeverCut)
{
    VLStyleLabel &label = page().add(make<VLStyleLabel>(QRectF(100, 0, 30, 40), Qt::AlignRight));
    label.setTextParams({ { "128", Qt::red, 20 }, { "", Qt::red, 12 }, { "/200", Qt::gray, 12 } });
    // The empty piece adds nothing. The line is wider than the label's 30, so right alignment puts
    // its left edge below zero instead of cutting it.
    const double width = graphics::textSize("128", 20).width() + graphics::textSize("/200", 12).width();
    EXPECT_TRUE(ui::Customer::reads("128/200"));
    EXPECT_NEAR(label.textFrame().left(), 30 - width, 1);
    EXPECT_EQ(label.textFrame().center().y(), 20);
    label.setTextParams({});
    EXPECT_TRUE(ui::Customer::texts().isEmpty());
}

TEST_F(Controls, linesGoThroughOrBesideTheText)
{
    const QRectF frame(0, 0, 100, 20);
    StrikeThroughLabel &price = page().add(make<StrikeThroughLabel>(frame, "1   2", 14, Qt::red));
    price.setAlignment(Qt::AlignRight);
    // The blanks between the digits leave a gap at the middle of the text, where only a line can
    // bring colour.
    const QPointF inBlank(price.textFrame().center().x(), 10);
    EXPECT_EQ(colorAt(price, inBlank).alpha(), 0);
    price.setStrikeThroughEnabled(true);
    EXPECT_EQ(colorAt(price, inBlank), Qt::red);
    // The text stands at the right, and the line must not reach out into the empty part on the
    // left.
    EXPECT_EQ(colorAt(price, { 20, 10 }).alpha(), 0);

    VLSpecialLabel &caption = page().add(make<VLSpecialLabel>(frame, "1   2", 14, Qt::red));
    caption.setAlignment(Qt::AlignCenter);
    caption.setLineSize(1);
    // Here it is the other way round: lines at both edges, and none through the text in the
    // middle.
    EXPECT_EQ(colorAt(caption, { 1, 10 }), Qt::red);
    EXPECT_EQ(colorAt(caption, { 50, 10 }).alpha(), 0);
    EXPECT_EQ(colorAt(caption, { 99, 10 }), Qt::red);
}

TEST_F(Controls, badgeFollowsTheCountOfItsOwnLink)
{
    const auto badge = make<VLBadgeView>(QRectF(56, -4, 8, 8), "service://");
    // Counts that do not mention the badge's own link leave it as it was: hidden in the first
    // step, shown in the third. Only its own 0 hides it again.
    const std::pair<QByteArray, bool> steps[] = {
        { R"({"other://":"1"})", false },
        { R"({"service://":"3"})", true },
        { R"({"other://":"0"})", true },
        { R"({"service://":"0"})", false },
    };
    for (const auto &[counts, shows] : steps) {
        notify(VLMessageCenter::unreadCountsDidLoad, Value::fromJson(counts));
        EXPECT_EQ(!badge->isHidden(), shows) << counts.toStdString();
    }
}
