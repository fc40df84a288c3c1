/*
 * Checks what the view tree puts on the screen by keeping an image that follows the reported
 * changes alone. The fixture holds the clock and installs a presenter that shifts the moved part
 * of that image and repaints the stale part, so a change that goes unreported leaves wrong pixels
 * behind. Tests add Disc boxes, call frame() to advance the clock, then look at colours, at the
 * last reported change or at paint counts. Two of them compare the image with a snapshot of the
 * stage.
 */
#include "base/clock.h"
#include "ui/views/animation.h"
#include "ui/views/frame.h"
#include "ui/views/parts/kept_pictures.h"
#include "ui/views/parts/stage.h"
#include "ui/views/window.h"

#include <QPainter>
#include <QRandomGenerator>
#include <gmock/gmock.h>

namespace {

struct Disc : ui::View {
    using View::setScroll;
    using View::View;

    void setColor(QColor newColor)
    {
        color = newColor;
        // Nothing else tells the view that paint() would now give another result.
        requestPaint();
    }
    ui::Painting painting() const override
    {
        // With shares set, the key is the colour's rgba value, so discs of one colour have the
        // same key; without it the product is 0. Until a valid colour is set, the view counts as
        // blank.
        return { .isBlank = !color.isValid(), .sharedKey = shares * color.rgba() };
    }
    void paint(QPainter &painter, QSizeF size) override
    {
        ++paints;
        painter.setPen(Qt::NoPen);
        painter.setBrush(color);
        painter.drawEllipse(QRectF(QPointF(), size));
    }

    QColor color;
    bool shares = false;
    // Rises with each call of paint(), so an unchanged count proves that a kept picture was used
    // again.
    int paints = 0;
};

// Gives the largest difference in a single colour channel, so 255 against 252 yields 3. Both
// images must have the same size, because one offset indexes the two of them.
int largestDifference(const QImage &one, const QImage &other)
{
    const QImage left = one.convertToFormat(QImage::Format_RGB32), right = other.convertToFormat(QImage::Format_RGB32);
    if (left == right)
        return 0;
    int largest = 0;
    for (qsizetype byte = 0; byte < left.sizeInBytes(); ++byte)
        largest = std::max(largest, std::abs(left.constBits()[byte] - right.constBits()[byte]));
    return largest;
}

struct PaintingTest : testing::Test {
    PaintingTest()
    {
        Clock::hold();
        // Only what is reported gets here, as on the desktop.
        ui::Frame::setPresenter(Action<const ui::Frame::Change &>::unowned([this](const ui::Frame::Change &change) {
            // frame() empties this beforehand, so afterwards it holds just what that frame
            // reported.
            last = change;
            // A new QImage has undefined pixels, so after a change of scale the picture is right
            // only where the frame reports it.
            if (shown.size() != ui::Frame::pixelSize())
                shown = QImage(ui::Frame::pixelSize(), QImage::Format_RGB32);
            // The move reads and writes the same image, and the two areas may overlap, so it reads
            // from a copy.
            const QImage before = shown.copy();
            QPainter painter(&shown);
            // `moved` is where the pixels arrive; they come from the same rectangle shifted back
            // by `by`.
            if (!change.moved.isEmpty())
                painter.drawImage(change.moved.topLeft(), before, change.moved.translated(-change.by));
            // Painted after the move, which could otherwise cover fresh pixels with old ones.
            ui::Frame::paint(painter, change.stale);
        }));
    }
    void frame(double seconds = Clock::FrameSeconds)
    {
        last = {};
        Clock::advance(seconds);
    }
    // Takes a point in view units: at scale 2, (20, 130) reads pixel (40, 260).
    QColor colorAt(QPointF point) const { return shown.pixelColor((point * ui::Frame::scale()).toPoint()); }
    // The box shows its background alone until setColor() gives it a disc.
    static Disc &addBox(ui::View &to, QRectF frame, QColor color)
    {
        Disc &view = to.add(make<Disc>(frame));
        view.setBackground(color);
        return view;
    }

    QImage shown;
    ui::Frame::Change last;
};

TEST_F(PaintingTest, randomChangesGiveTheSamePictureAsAFullRepaint)
{
    ui::stage().setSize({ 160, 240 }); // The time goes into pixels, but faults show in a small window as well.
    // The fixed seed repeats the same changes, so a failing round can be reproduced.
    QRandomGenerator random(7);
    // Yields half steps and leaves out the upper bound: number(-3, 3) runs from -3 to 2.5. Halves
    // put edges between pixels at scale 1.
    const auto number = [&](int least, int most) { return random.bounded(2 * least, 2 * most) / 2.0; };
    const auto rect = [&] { return QRectF(number(-10, 80), number(-10, 110), number(0, 80), number(0, 90)); };
    const auto color = [&] {
        const QColor colors[] = { Qt::white, Qt::white, Qt::red, Qt::blue, { 0, 160, 0, 120 }, Qt::transparent };
        return colors[random.bounded(6)];
    };
    const auto isRare = [&] { return random.bounded(4) == 0; };

    QList<Ref<Disc>> views;
    const auto any = [&]() -> Disc & { return *views[random.bounded(views.size())]; };
    for (int count = 0; count < 30; ++count) {
        // The first six go straight into the window, so any() is not asked while the list is
        // empty; the rest nest in a box picked at random.
        views.append(&addBox(count < 6 ? static_cast<ui::View &>(ui::window()) : any(), rect(), color()));
        views.last()->shares = count % 2;
    }
    const std::function<void(Disc &)> changes[] = {
        [&](Disc &view) { view.setFrame(rect()); },
        [&](Disc &view) { view.setY(view.y() + number(-3, 3)); },
        [&](Disc &view) {
            view.setScroll({ 0, number(-15, 15) });
        },
        [&](Disc &view) { view.setBackground(color()); },
        [&](Disc &view) { view.setColor(color()); },
        [&](Disc &view) { view.setAlpha(isRare() ? 0.5 : 1); },
        [&](Disc &view) { view.setHidden(isRare()); },
        [&](Disc &view) { view.setClips(!view.clips()); },
        [&](Disc &view) { view.setRadius(isRare() ? number(1, 15) : 0); },
        [&](Disc &view) { view.setBorder(number(0, 3), color()); },
        [&](Disc &view) {
            view.setShadow({ { 0, 2 }, isRare() ? 0.4 : 0 });
        },
        [&](Disc &view) {
            view.setTransform({ .turn = isRare() ? number(0, 6) : 0, .shift = { number(0, 9), 0 } });
        },
        [&](Disc &view) { view.bringToFront(); },
        [&](Disc &view) {
            // A view can't go into something that lies inside it, so the window takes it then, and
            // also in a quarter of the other cases.
            Disc &other = any();
            (other.isInside(view) || isRare() ? static_cast<ui::View &>(ui::window()) : other).add(Ref(&view));
        },
        [&](Disc &view) {
            ui::transition(view, ui::Transition(random.bounded(5)), 0.1, [&] { view.setColor(color()); });
        },
    };

    // The tree and its running animations carry over from the first scale to the second.
    for (const double scale : { 1.0, 1.5 }) {
        ui::Frame::setScale(scale);
        for (int round = 0; round < 200; ++round) {
            for (int count = random.bounded(1, 4); count > 0; --count) {
                const auto change = [&] { changes[random.bounded(int(std::size(changes)))](any()); };
                isRare() ? ui::animate(0.1, change) : change();
            }
            frame();
            if (round % 2) // Every other picture comes from scratch, so that no stale kept picture goes unseen.
                ui::KeptPictures::clear();
            // Three levels are left for rounding. The check asserts, since later rounds build on
            // this picture.
            ASSERT_LE(largestDifference(shown, ui::stage().snapshot().pixels()), 3) << "round " << round;
        }
    }
}

TEST_F(PaintingTest, aSmallChangeRepaintsLittleAndAMoveKeepsThePicture)
{
    Disc &row = addBox(ui::window(), { 0, 100, 320, 100 }, Qt::white);
    Disc &disc = addBox(row, { 10, 10, 20, 20 }, Qt::transparent);
    disc.setColor(Qt::red);
    frame();
    const int paints = disc.paints;

    row.setY(105);
    frame();
    // The white row moves over white ground, so only the disc counts. It goes from 110..130 to
    // 115..135, which at scale 2 is 220 to 270, hence a height of 50.
    EXPECT_EQ((last.stale + last.moved).boundingRect(), QRect(20, 220, 40, 50));
    EXPECT_EQ(disc.paints, paints);
    // This pixel lies just below the disc's old place and inside its new one.
    EXPECT_EQ(colorAt({ 20, 130 }), QColor(Qt::red));
}

TEST_F(PaintingTest, whatScrollsIsMovedAndWhatFloatsAboveItIsNot)
{
    ui::Frame::setScale(1);
    Disc &list = addBox(ui::window(), { 0, 60, 320, 400 }, Qt::white);
    list.setClips(true);
    for (int row = 0; row < 20; ++row) {
        Disc &picture = addBox(list, { 10, row * 50.0, 300, 40 }, Qt::transparent);
        picture.shares = true;
        picture.setColor(row % 2 ? Qt::red : Qt::blue);
    }
    addBox(ui::window(), { 140, 300, 40, 40 }, { 0, 0, 0, 128 });
    frame();

    // The list moves by 7, 23 and -19 pixels, so both directions are covered. The point (160, 200)
    // lies in the list but clear of the floating box.
    for (const int offset : { 7, 30, 11 }) {
        list.setScroll({ 0, double(offset) });
        frame();
        EXPECT_EQ(largestDifference(shown, ui::stage().snapshot().pixels()), 0) << offset;
        EXPECT_TRUE(last.moved.contains(160, 200)) << offset;
        EXPECT_FALSE(last.stale.contains(QPoint(160, 200))) << offset;
    }
}

TEST_F(PaintingTest, aLongViewIsNotPaintedAnewAtEachStepOfScrolling)
{
    ui::Frame::setScale(1);
    Disc &article = addBox(ui::window(), { 0, -2000, 40, 5000 }, Qt::transparent);
    article.setColor(Qt::red);
    frame();
    const int paints = article.paints;
    for (int step = 0; step < 20; ++step) {
        article.setY(article.y() - 8);
        frame();
    }
    // Twenty steps of 8 move the view by 160 in all, and two paints at most may go into that.
    EXPECT_LE(article.paints - paints, 2);
    EXPECT_EQ(colorAt({ 20, 567 }), QColor(Qt::red));
}

TEST_F(PaintingTest, aCardOfAnyLengthHasTheEndsOfAShortOne)
{
    ui::Frame::setScale(1);
    Disc &card = addBox(ui::window(), {}, Qt::red);
    card.setRadius(10);
    card.setBorder(2, Qt::blue);
    card.setShadow({ { 0, 2 }, 0.5 });
    const auto pictures = [&](double length) {
        QList<QImage> pictures;
        // Shows the top end, the middle and the bottom end, which lies at 500 for either length. A
        // length of 1500 gives tops of 20, -750 and -1000.
        for (const double y : { 20.0, -length / 2, 500 - length }) {
            card.setFrame({ 20, y, 100, length });
            frame();
            pictures.append(shown);
        }
        return pictures;
    };
    EXPECT_TRUE(pictures(1500) == pictures(50'000'000));
}

TEST_F(PaintingTest, boxesAreClippedRoundedAndFadedAsAWhole)
{
    Disc &card = addBox(ui::window(), { 0, 0, 100, 100 }, Qt::red);
    addBox(card, { 0, 0, 150, 50 }, Qt::blue);
    frame();
    EXPECT_EQ(colorAt({ 120, 20 }), QColor(Qt::blue));

    card.setClips(true);
    card.setRadius(20);
    card.setAlpha(0.5);
    frame();
    EXPECT_EQ(colorAt({ 120, 20 }), QColor(Qt::white));
    EXPECT_EQ(colorAt({ 2, 2 }), QColor(Qt::white));
    // Fading the two boxes one by one would let red through and leave about 191 of blue here.
    EXPECT_EQ(colorAt({ 50, 20 }).blue(), 255) << "the red ground must not shine through";
    EXPECT_NEAR(colorAt({ 50, 20 }).red(), 127, 2);

    card.setRadius(2);
    frame();
    // With radius 20 this point lay outside the rounded corner; with radius 2 it lies inside.
    EXPECT_EQ(colorAt({ 2, 2 }), colorAt({ 50, 20 })) << "the kept picture must follow the radius";
}

TEST_F(PaintingTest, theNextRowDoesNotHideAHairlineAtTheEdgeOfARow)
{
    ui::Frame::setScale(1);
    // The line covers 43.5 to 44. Rounded up to pixel 44, it would vanish under the next row.
    addBox(addBox(ui::window(), { 0, 0, 320, 44 }, Qt::white), { 0, 43.5, 320, 0.5 }, Qt::red);
    addBox(ui::window(), { 0, 44, 320, 44 }, Qt::white);
    frame();
    EXPECT_EQ(colorAt({ 100, 43 }), QColor(Qt::red));
}

TEST_F(PaintingTest, aHairlineIsOneCrispPixelAtEveryScale)
{
    addBox(ui::window(), { 0, 10.5, 320, 0.5 }, Qt::black);
    for (const double scale : { 1.0, 1.5, 2.0 }) {
        ui::Frame::setScale(scale);
        frame();
        QList<QRgb> marks;
        for (int y = 0; y < 40; ++y) {
            if (shown.pixelColor(5, y) != Qt::white)
                marks.append(shown.pixel(5, y));
        }
        // A blurred line would leave two grey marks or a single one that is not black.
        EXPECT_EQ(marks, QList<QRgb> { qRgb(0, 0, 0) }) << scale;
    }
}

TEST_F(PaintingTest, aFadeLeadsFromTheOldPictureToTheNewWithoutDimming)
{
    Disc &view = addBox(ui::window(), { 0, 0, 100, 100 }, Qt::red);
    ui::transition(view, ui::Transition::Fade, 1, [&] { view.setBackground(Qt::blue); });
    frame(0.5);
    const QColor half = colorAt({ 50, 50 });
    EXPECT_NEAR(half.red(), 127, 3);
    EXPECT_NEAR(half.blue(), 127, 3);
    // Were both pictures half transparent, the white ground would shine through and green would be
    // about 63.
    EXPECT_NEAR(half.green(), 0, 3);
    frame(1);
    EXPECT_EQ(colorAt({ 50, 50 }), QColor(Qt::blue));
}

}
