#include "core/images/saved_images.h"
#include "kit/bounce.h"
#include "kit/view_parts.h"

#include "base/clock.h"
#include "base/files.h"
#include "support/waiting.h"
#include "ui/views/window.h"

#include <QFileInfo>
#include <gtest/gtest.h>

static QString saved(const QByteArray &bytes)
{
    std::optional<QString> path;
    UIFactory::savefeedbackImage(bytes, Action<const QString &>::unowned([&](const QString &given) { path = given; }));
    EXPECT_TRUE(eventually([&] { return path.has_value(); }));
    return path.value_or("no answer");
}

TEST(UIFactory, savesEachPhotoUnderANameOfItsOwnUntilAllAreDeleted)
{
    const QByteArray photo = ui::Image::solid(Qt::red, { 4, 4 }).jpeg(0.8);
    const QString folder = Files::documents() + "/feedbackImage/";
    EXPECT_EQ(saved(photo), folder + "image.png");
    EXPECT_EQ(saved(photo), folder + "image_2.png");
    EXPECT_EQ(saved("no picture"), folder + "image.jpg");
    EXPECT_EQ(Files::read(folder + "image_2.png"), photo);

    UIFactory::deleteFeedbackImagePath();
    EXPECT_EQ(saved(photo), folder + "image.png");
    EXPECT_FALSE(Files::exists(folder + "image_2.png"));
}

TEST(UIFactory, givesNoPathForAPhotoThatCouldNotBeWritten)
{
    ASSERT_TRUE(Files::write(Files::documents() + "/feedbackImage", "a file where the folder belongs"));
    EXPECT_TRUE(saved("photo").isNull());
}

TEST(UIFactory, putsLinesInsideTheView)
{
    const auto view = make<ui::View>(QRectF(0, 0, 200, 100));
    const std::pair<double, double> cases[] = { { 44, 43.5 }, { 0, 0 }, { UIFactory::AtBottom, 99.5 } };
    for (const auto &[given, top] : cases)
        EXPECT_EQ(UIFactory::addLine(*view, given).frame(), QRectF(0, top, 320, 0.5));
}

TEST(UIFactory, bouncesAboutTheGoalAndRestsThere)
{
    Clock::hold();
    ui::View &card = ui::window().add(make<ui::View>(QRectF(0, 560, 100, 80)));
    UIFactory::setVerticalBounceFor(card, 310, 5, 1);

    int crossings = 0;
    bool wasAbove = false;
    for (int frame = 0; frame < 70; ++frame) {
        Clock::advance(Clock::FrameSeconds);
        const double offset = card.shown().frame.center().y() - 310;
        if (std::abs(offset) > 0.01)
            crossings += std::exchange(wasAbove, offset < 0) != (offset < 0);
    }
    EXPECT_EQ(crossings, 5);
    EXPECT_EQ(card.shown().frame.center(), QPointF(50, 310));
}
