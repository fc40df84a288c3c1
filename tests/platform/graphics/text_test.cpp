/*
 * Checks how text is measured, broken into lines, cut, aligned, styled and navigated. textSize and
 * TextLayout give numbers directly, while drawText is judged by its pixels: picture draws at two
 * pixels per point, and inkOf finds the rectangle that the visible pixels cover. Expected values
 * follow from a Chinese character being as wide as its point size, so 10-point text in a 40-point
 * box has four to a line. Line height at that size is 12.
 */
#include "graphics/text_layout.h"

#include <QImage>
#include <QPainter>
#include <gtest/gtest.h>

#include <future>

using namespace graphics;

namespace {

// Zero lines means no limit, so the whole text is laid out and nothing is cut.
constexpr TextOptions Editing { .lines = 0, .lineBreak = LineBreak::Words };

QImage picture(const StyledText &text, double width, const TextOptions &options = {})
{
    QImage image(400, 120, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.scale(2, 2);
    drawText(painter, { 0, 0, width, 60 }, text, options);
    return image;
}

QRect inkOf(const QImage &image, std::optional<QRgb> color = {})
{
    QRect ink;
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x) {
            // Without a colour, faint pixels at the rims of characters are left out, as they would
            // widen the rectangle.
            if (color ? image.pixel(x, y) == color : qAlpha(image.pixel(x, y)) > 64)
                ink |= QRect(x, y, 1, 1);
        }
    }
    return ink;
}

std::string linesOf(const QString &text, double width, LineBreak lineBreak)
{
    QStringList lines;
    const TextLayout layout({ text, 10 }, { width, 0 }, { .lines = 0, .lineBreak = lineBreak });
    // Line feeds and spaces at a break belong to the line before them, so the slices put together
    // give the whole text.
    for (const auto &line : layout.lines())
        lines.append(text.sliced(line.from, line.to - line.from));
    return lines.join('|').toStdString();
}

}

TEST(Text, widthsAreThoseOfTheTwoFontsAtEverySize)
{
    constexpr double DigitEms = 0.5562; // Of Liberation Sans, also between Chinese characters.
    // With another font in place the widths below would be wrong for a reason that has nothing to
    // do with the layout.
    ASSERT_TRUE(missingFontMessage().isNull());
    for (const double points : { 9.0, 10.5, 14.0, 17.0, 36.0 }) {
        // Four Chinese characters of one em and eight digits make about 8.45 em, or 118.3 points
        // at size 14. The tolerance is a thousandth of the width.
        const double expected = (4 + 8 * DigitEms) * points;
        EXPECT_NEAR(textSize("共计20480000元整", points).width(), expected, expected / 1000) << points;
    }
    EXPECT_GT(textSize("Velora", bold(14)).width(), textSize("Velora", 14).width());
    EXPECT_EQ(textSize("", 14), QSizeF(0, 0));
}

TEST(Text, heightDividedByLineHeightIsTheNumberOfLinesOnEveryThread)
{
    const auto wrongCounts = [](Font font) {
        int wrong = 0;
        // The step grows with the count, so small counts are tried one by one and large ones
        // further apart.
        for (int lines = 1; lines <= 300; lines += 1 + lines / 20) {
            const double height
                = textSize(QString("行").repeated(2 * lines), font, { 2.5 * font.points, 9999 }).height();
            // Two characters fit into 2.5 ems, so 2 * lines characters fill that many lines. The
            // comparison is exact on purpose: a height off by a rounding error would give a wrong
            // count to code that divides.
            wrong += height / font.lineHeight() != lines;
        }
        return wrong;
    };
    std::vector<std::future<int>> results;
    // Sizes 13 and 14 appear twice so that two threads can ask for the same font at once.
    for (const double points : { 11.0, 12.0, 13.0, 13.0, 13.5, 14.0, 14.0, 17.0 })
        results.push_back(std::async(std::launch::async, wrongCounts, points));
    for (auto &result : results)
        EXPECT_EQ(result.get(), 0);
}

TEST(Text, linesBreakWhereAReaderExpects)
{
    const struct {
        const char *text;
        LineBreak lineBreak;
        const char *lines;
    } cases[] = {
        { "2048 2048", LineBreak::Words, "2048 |2048" },
        { "2048 2048", LineBreak::Characters, "2048 20|48" },
        { "2048204820", LineBreak::Words, "2048204|820" },
        { "一二三四五六", LineBreak::CutTail, "一二三四|五六" },
        { "一二三四，五", LineBreak::Words, "一二三|四，五" },
        { "一\r\n\n二\n", LineBreak::Words, "一\r\n|\n|二\n|" },
    };
    for (const auto &[text, lineBreak, lines] : cases)
        EXPECT_EQ(linesOf(text, 40, lineBreak), lines);
}

TEST(Text, theBoxLimitsTheLinesButShowsAtLeastOne)
{
    // Two characters of 14 points fit into 30, so the text has three lines. A height of 30 holds
    // one and 33 two, while 45 is still short of three. Height 0 sets no limit, and 5 still shows
    // one line.
    const std::pair<double, int> cases[] = { { 5, 1 }, { 30, 1 }, { 33, 2 }, { 45, 2 }, { 500, 3 }, { 0, 3 } };
    for (const auto &[height, lines] : cases)
        EXPECT_EQ(textSize("一二三四五六", 14, { 30, height }).height(), lines * Font(14).lineHeight()) << height;
}

TEST(Text, aTextFitsTheSizeThatItMeasured)
{
    for (const char *text : { "¥ 59.00", "声临 H7 头戴式 (red)", "Two words, or three" }) {
        const QSizeF size = textSize(text, 13);
        // Were the width rounded down, the text would wrap in its own box. The height of 999
        // leaves room for the second line that would give this away.
        EXPECT_EQ(textSize(text, 13, { size.width(), 999 }), size) << text;
    }
}

TEST(Text, theLastLineIsCutAsAsked)
{
    const struct {
        const char *text;
        TextOptions options;
        const char *shown;
    } cases[] = {
        { "一二三四五", { .lineBreak = LineBreak::CutTail }, "一二三四五" },
        { "一二三四五六七", { .lineBreak = LineBreak::CutTail }, "一二三四…" },
        { "一二三四五六七", { .lineBreak = LineBreak::CutHead }, "…四五六七" },
        { "一二三四五六七", { .lineBreak = LineBreak::CutMiddle }, "一二…六七" },
        { "一二三四五六七", { .lineBreak = LineBreak::Clip }, "一二三四五" },
        { "一二三四五六七", { .lineBreak = LineBreak::Words }, "一二三四五" },
        { "一二\n三", { .lineBreak = LineBreak::CutTail }, "一二…" },
        { "一二三四五六七八九十百", { .lines = 2 }, "一二三四五\n六七八九…" },
    };
    for (const auto &[text, options, shown] : cases)
        EXPECT_TRUE(picture({ text, 20 }, 100, options) == picture({ shown, 20 }, 200, Editing)) << shown;
}

TEST(Text, aBoxNarrowerThanOneCharacterDoesNoHarm)
{
    for (const auto lineBreak : { LineBreak::CutHead, LineBreak::CutMiddle, LineBreak::CutTail, LineBreak::Clip })
        EXPECT_LE(textSize("一二😀三", 20, { 3, 3 }, lineBreak).width(), 3);
}

TEST(Text, alignmentPlacesTheInk)
{
    const std::pair<Qt::Alignment, QPoint> cases[] = {
        { {}, { 20, 60 } },
        { Qt::AlignHCenter | Qt::AlignTop, { 100, 24 } },
        { Qt::AlignRight | Qt::AlignBottom, { 180, 96 } },
    };
    for (const auto &[alignment, middle] : cases)
        EXPECT_LE((inkOf(picture({ "国", 20 }, 100, { alignment })).center() - middle).manhattanLength(), 3);
}

TEST(Text, partsKeepTheirOwnLook)
{
    StyledText text("国国国", 10, Qt::blue);
    text.setFont(30, 1, 1);
    text.setColor(Qt::red, 1, 99);
    text.setColor(Qt::blue, 2);
    // The search finds nothing and gives -1, which must colour nothing, hence the check for green
    // below. The length 99 above runs past the end and stops there.
    text.setColor(Qt::green, text.text().indexOf("没有"), 2);
    EXPECT_EQ(textSize(text), QSizeF(50, Font(30).lineHeight()));
    // The large character lies between 10 and 40 points, which is 20 to 80 in pixels.
    EXPECT_TRUE(QRect(20, 0, 60, 120).contains(inkOf(picture(text, 200), 0xffff0000)));
    EXPECT_TRUE(inkOf(picture(text, 200), 0xff00ff00).isNull());

    text.setLineSpacing(4);
    // 10 and 30 points fit into 45, the third character does not. Each line is as high as its own
    // largest font, and the spacing comes once, between them.
    EXPECT_EQ(textSize(text, { 45, 999 }).height(), Font(30).lineHeight() + 4 + Font(10).lineHeight());
}

TEST(Text, rulesRunThroughAndUnderTheirPart)
{
    // The quote marks have ink near the top alone, so the lowest ink is that of the rule.
    StyledText struck("'  '", 20);
    StyledText underlined = struck;
    struck.strikeThrough();
    underlined.underline();
    EXPECT_NEAR(inkOf(picture(struck, 100)).bottom(), 60, 3);
    EXPECT_NEAR(inkOf(picture(underlined, 100)).bottom(), 80, 3);
}

TEST(TextLayout, caretAndPointAgree)
{
    const QString text = "一二三四五ab cd\n\n六";
    const TextLayout layout({ text, 10 }, { 40, 0 }, { Qt::AlignHCenter, 0, LineBreak::Words });
    // At a soft break an index belongs to the start of the next line, so 4 is on the second line,
    // at 12. A click on its caret must lead back to the same index.
    for (int index = 0; index <= text.size(); ++index)
        EXPECT_EQ(layout.indexAt(layout.caretRect(index).center()), index);
    EXPECT_EQ(layout.caretRect(4).top(), 12);
    EXPECT_EQ(layout.indexAt({ -99, -99 }), 0);
    // A point right of a line means the place before its line feed; the place behind it would
    // already be on the next line.
    EXPECT_EQ(layout.indexAt({ 999, 18 }), text.indexOf('\n'));
    EXPECT_EQ(layout.indexAt({ 999, 999 }), text.size());
}

TEST(TextLayout, anEmptyTextAndAFinalLineFeedHaveACaret)
{
    EXPECT_EQ(TextLayout({ "", 10 }, { 40, 0 }, { Qt::AlignRight }).caretRect(0), QRectF(40, 0, 0, 12));
    EXPECT_EQ(TextLayout({ "一\n", 10 }, { 40, 0 }, Editing).caretRect(2), QRectF(0, 12, 0, 12));
}

TEST(TextLayout, selectionsAndStepsFollowTheCharacters)
{
    const TextLayout layout({ "一二三四五六😀", 10 }, { 40, 0 }, Editing);
    EXPECT_EQ(layout.selectionRects(2, 5), (QList { QRectF(20, 0, 20, 12), QRectF(0, 12, 10, 12) }));
    EXPECT_TRUE(layout.selectionRects(2, 2).isEmpty());
    // The emoji takes two code units, 6 and 7, and a step in either direction must not stop
    // between them.
    EXPECT_EQ(layout.nextIndex(6), 8);
    EXPECT_EQ(layout.previousIndex(8), 6);
}
