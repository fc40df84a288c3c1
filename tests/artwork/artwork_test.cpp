/*
 * Checks the small language in which the app's pictures are written, from looking up a name to the
 * pixels drawn. A recipe is found by name or given as a line of layers, mistakeIn() reports what
 * is wrong with it, and render() or paint() draws it at the size asked for. The tests read single
 * pixels or the bounds of the ink, so they need no stored pictures.
 */
#include "artwork/artwork.h"

#include <QPainter>
#include <gmock/gmock.h>

#include <future>

using namespace artwork;

static QImage blank(QSize size)
{
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    return image;
}

// Pixels that are less than about half opaque don't count, so soft edges hardly widen the bounds.
// A picture without ink gives a null rectangle.
static QRect inkOf(const QImage &image)
{
    QRect ink;
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x)
            ink |= qAlpha(image.pixel(x, y)) > 127 ? QRect(x, y, 1, 1) : QRect();
    }
    return ink;
}

TEST(Artwork, everyPictureOfTheTableIsSoundAndShowsSomething)
{
    const QStringList all = names();
    ASSERT_TRUE(all.contains("nav_back"));
    EXPECT_EQ(QSet(all.begin(), all.end()).size(), all.size());
    for (const QString &name : all) {
        // value() throws if a listed name has no recipe, so that fails the test too.
        const Recipe recipe = find(name).value();
        EXPECT_EQ(mistakeIn(recipe).toStdString(), "") << name.toStdString();
        EXPECT_NE(render(recipe, { 40, 40 }), blank({ 40, 40 })) << name.toStdString();
    }
}

TEST(Artwork, namesCountWithOrWithoutAnEnding)
{
    EXPECT_EQ(find("nav_back.png")->size, QSizeF(13, 21));
    EXPECT_TRUE(find("btn_orange.jpg")->stretches);
    EXPECT_FALSE(find("nav_back.gif"));
    EXPECT_FALSE(find("name"));
}

TEST(Artwork, mistakesAreNamed)
{
    const std::pair<const char *, const char *> cases[] = {
        { "ring red", "\"ring\" is no kind of layer" },
        { "box rouge", "no colour \"rouge\"" },
        { "box red>", "no colour" },
        { "box red 1,2,3", "4 numbers" },
        { "box red radius=3", "\"radius=3\" doesn't belong" },
        { "box red ;", "ends too early" },
        { "path red \"M0 0 L5\"", "no number" },
        { "path red \"M0 0 A5 5\"", "\"A\" is no command" },
        { "text \"open red 12", "quote" },
        { "icon unicorn red", "no glyph \"unicorn\"" },
        { "use nothing", "no picture \"nothing\"" },
        { "use goods-tee:plaid", "no family \"plaid\"" },
    };
    for (const auto &[layers, words] : cases)
        EXPECT_THAT(mistakeIn({ layers }).toStdString(), testing::HasSubstr(words)) << layers;
}

TEST(Artwork, layersPaintTheirColours)
{
    // Black at 40 percent on white leaves 255 * 0.6 = 153, which is 0x99. The line of width 2 lies
    // inside its box and covers columns 10 and 11. The centre of the first of two rows, or
    // columns, lies a quarter of the way along the gradient, which gives 0x40.
    const struct {
        const char *layers;
        QPoint point;
        QRgb color;
    } cases[] = {
        { "box red", { 0, 99 }, 0xffff463c },
        { "box white ; box black/40", { 50, 50 }, 0xff999999 },
        { "box $a", { 50, 50 }, 0xff3fc7b3 },
        { "box red r=20", { 2, 2 }, 0 },
        { "box - 10,10,80,80 line=#102030,2", { 11, 50 }, 0xff102030 },
        { "box - 10,10,80,80 line=#102030,2", { 9, 50 }, 0 },
        { "box - 10,10,80,80 line=#102030,2", { 12, 50 }, 0 },
        { "box black>white 0,0,100,2", { 99, 0 }, 0xff404040 },
        { "box black~white 0,0,2,100", { 0, 99 }, 0xff404040 },
        { "path ink \"M0 0 H100 V100 Z\"", { 80, 20 }, 0xff323232 },
        { "path ink \"M0 0 H100 V100 Z\"", { 20, 80 }, 0 },
        { "use goods-tee:sky ; use kefu_tishi 50,50,50,50", { 75, 75 }, 0xffff463c },
    };
    for (const auto &[layers, point, color] : cases)
        EXPECT_EQ(render({ layers }, { 100, 100 }, { "mint" }).pixel(point), color) << layers;
}

TEST(Artwork, textsLieWhereTheyAreTold)
{
    const auto ink = [](const char *layers) { return inkOf(render({ layers }, { 100, 100 }, { .title = "国国" })); };
    EXPECT_LE((ink("text \"$t\" ink 20").center() - QPoint(50, 50)).manhattanLength(), 3);
    EXPECT_NEAR(ink("text \"$t\" ink 20 from=10,20").left(), 11, 1);
    // Two characters of size 20 are just under 40 long, and turned by 90 degrees that is their
    // height.
    EXPECT_NEAR(ink("text \"$t\" ink 20 turn=90").height(), 37, 2);
    EXPECT_LE((ink("icon plus ink 24 at=30,70").center() - QPoint(30, 70)).manhattanLength(), 2);
}

TEST(Artwork, aTitleIsNeverReadAsARecipe)
{
    // The quote, the semicolon and $t would break the recipe if the title were put in before
    // parsing.
    EXPECT_TRUE(mistakeIn({ "use goods-book" }, { .title = "\" ; $t" }).isNull());
}

TEST(Artwork, stretchingKeepsLinesAndTheirDistanceFromTheFarEdge)
{
    QImage image = blank({ 200, 60 });
    QPainter painter(&image);
    // The box begins 3 above the bottom of a 20 high picture, so at 60 it lies at 57 and is still
    // 1 high. Its margins of 2 stay as well, which makes it 200 - 4 = 196 wide.
    paint(painter, { "box red 2,17,16,1", { 20, 20 }, true }, image.size());
    EXPECT_EQ(inkOf(image), QRect(2, 57, 196, 1));
}

TEST(Artwork, allThreadsDrawTheSamePixels)
{
    const auto draw = [] { return render(*find("banner-books"), { 320, 140 }); };
    std::vector<std::future<QImage>> results;
    // launch::async forces real threads, and the expected picture is drawn while they may still be
    // running.
    for (int i = 0; i < 4; ++i)
        results.push_back(std::async(std::launch::async, draw));
    const QImage expected = draw();
    for (auto &result : results)
        EXPECT_EQ(result.get(), expected);
}
