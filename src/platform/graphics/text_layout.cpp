/*
 * Shapes a text with QTextLayout at 16 times its size, breaks it into lines, and answers from them
 * for measuring, drawing and carets. The constructor works in a fixed order: line ends and fonts,
 * then breakLines, which measures each line and may cut the last, then align, which needs the
 * final widths. Frames and offsets are in points but QTextLayout works in units, so offsetOf and
 * indexAtOffset convert. Colours, rules and the place of each line stay out of QTextLayout and are
 * applied on drawing.
 */
#include "graphics/text_layout.h"

#include <QFontDatabase>
#include <QGlyphRun>
#include <QPainter>
#include <QTextLayout>

#include <algorithm>
#include <cstdlib>

namespace graphics {

namespace {

// Qt's fonts have whole pixel sizes, so all text is shaped this much larger and scaled down when it is drawn.
constexpr double Units = 16;

constexpr double Endless = 400'000; // Points. In units it still fits Qt's fixed-point numbers.
constexpr double WidthSlack = 0.02; // A text fits the width that it was measured to have.
constexpr double HeightSlack = 1; // A height that was rounded down loses no line.

constexpr struct {
    const char *family;
    const char *package;
} Typefaces[] = { { "Liberation Sans", "fonts-liberation" }, { "Noto Sans CJK SC", "fonts-noto-cjk" } };

QStringList installedFamilies()
{
    if (const QString message = missingFontMessage(); !message.isNull()) {
        qCritical("%s", qUtf8Printable(message));
        std::_Exit(EXIT_FAILURE);
    }
    return { Typefaces[0].family, Typefaces[1].family };
}

QFont shapingFont(const Font &font)
{
    static const QStringList families = installedFamilies();
    QFont result(families);
    // Sizes are kept to a 16th of a point: 17 becomes 272 pixels. The lower bound matters because
    // QFont refuses a pixel size of 0.
    result.setPixelSize(qRound(std::clamp(font.points, 1.0, 1000.0) * Units));
    result.setWeight(font.weight == Font::Bold ? QFont::Bold : QFont::Normal);
    result.setHintingPreference(QFont::PreferNoHinting);
    result.setStyleStrategy(QFont::NoSubpixelAntialias);
    return result;
}

// Keeps every index.
QString withQtLineEnds(QString text)
{
    // A word joiner has no width and allows no break, so a CR LF pair gives one line end but still
    // takes two indexes. Other line ends become the separator at which QTextLayout breaks.
    constexpr QChar Invisible(0x2060);
    for (qsizetype i = 0; i < text.size(); ++i) {
        const QChar character = text.at(i);
        if (character == '\r' && i + 1 < text.size() && text.at(i + 1) == '\n')
            text[i] = Invisible;
        else if (character == '\n' || character == '\r' || character == QChar::ParagraphSeparator)
            text[i] = QChar::LineSeparator;
        else if (character == '\t')
            text[i] = ' ';
    }
    return text;
}

QList<QTextLayout::FormatRange> fontChanges(const QList<StyledText::Run> &runs)
{
    QList<QTextLayout::FormatRange> changes;
    for (const StyledText::Run &run : runs) {
        // The layout's own font is that of the first run, so only runs that differ from it need a
        // format. Colours are missing here because drawStretch sets them.
        if (run.font == runs.first().font)
            continue;
        QTextCharFormat format;
        format.setFont(shapingFont(run.font));
        changes.append({ run.from, run.to - run.from, format });
    }
    return changes;
}

void setWrapping(QTextLayout &layout, QTextOption::WrapMode mode)
{
    QTextOption option(Qt::AlignLeft | Qt::AlignAbsolute);
    option.setTextDirection(Qt::LeftToRight);
    option.setUseDesignMetrics(true);
    option.setWrapMode(mode);
    layout.setTextOption(option);
}

double ellipsisWidth(const Font &font)
{
    // Counted as one em, whatever the glyph measures. cutLastLine reserves this width and
    // drawCutLine skips it, so both must ask here.
    return font.points;
}

// Underline and strike. `start` lies on the baseline; all in units.
void drawRules(QPainter &painter, const StyledText::Run &run, QPointF start, double width)
{
    const double em = run.font.points * Units;
    // In steps of half a point and at least one step: 17 / 8 rounds to 2 halves, so 1 point or 16
    // units, while a font of 10 gets half a point.
    const double thickness = std::max(0.5, std::round(run.font.points / 8) / 2) * Units;
    const auto drawRule = [&](double drop) {
        painter.fillRect(QRectF(start.x(), start.y() + drop - thickness / 2, width, thickness), painter.pen().color());
    };
    if (run.isUnderlined)
        drawRule(0.16 * em);
    if (run.isStruck)
        drawRule(-0.34 * em);
}

}

QString missingFontMessage()
{
    for (const auto &[family, package] : Typefaces) {
        if (!QFontDatabase::hasFamily(family))
            return QString("The font \"%1\" is missing. Please install the package %2.").arg(family, package);
    }
    return {};
}

TextLayout::TextLayout(const StyledText &text, QSizeF box, const TextOptions &options)
    : runs_(text.runs())
    , lineSpacing_(text.lineSpacing())
    , alignment_(options.alignment)
{
    // Made here, not in the initializer list, because shaped_ is declared before runs_ and would
    // be initialized before it. There is a first run even for an empty text.
    shaped_ = std::make_unique<QTextLayout>(withQtLineEnds(text.text()), shapingFont(runs_.first().font));
    shaped_->setCacheEnabled(true);
    if (const auto changes = fontChanges(runs_); !changes.isEmpty())
        shaped_->setFormats(changes);

    const auto limit = [](double side) { return side > 0 ? std::min(side, Endless) : Endless; };
    breakLines({ limit(box.width()), limit(box.height()) }, options);
    align(box.width() > 0 ? box.width() : size().width());
}

// Defined here because the header only declares QTextLayout, which unique_ptr must know in full to
// delete.
TextLayout::TextLayout(TextLayout &&) noexcept = default;
TextLayout &TextLayout::operator=(TextLayout &&) noexcept = default;
TextLayout::~TextLayout() = default;

void TextLayout::breakLines(QSizeF box, const TextOptions &options)
{
    const bool breaksAnywhere = options.lineBreak == LineBreak::Characters;
    const bool cuts = !breaksAnywhere && options.lineBreak != LineBreak::Words;
    const int length = shaped_->text().size();

    setWrapping(*shaped_, breaksAnywhere ? QTextOption::WrapAnywhere : QTextOption::WrapAtWordBoundaryOrAnywhere);
    shaped_->beginLayout();
    double top = 0;
    for (QTextLine next = shaped_->createLine(); next.isValid(); next = shaped_->createLine()) {
        next.setLineWidth((box.width() + WidthSlack) * Units);
        const Line line = measureLine(lines_.size(), top);
        lines_.append(line);
        top = line.frame.bottom() + lineSpacing_;

        // options.lines of 0 never equals the count, so it sets no limit. The next line is judged
        // by the font of its first character: two lines of 17 points need 40.81, which a box of 40
        // takes thanks to the slack of 1 and a box of 39 doesn't.
        const bool hasRoomForMore
            = lines_.size() != options.lines && top + runAt(line.to).font.lineHeight() < box.height() + HeightSlack;
        if (hasRoomForMore)
            continue;
        if (cuts && line.to < length) {
            // No line has been created behind this one, so it can be broken anew. Now it reaches
            // the end of its paragraph, which gives cutLastLine a tail to choose from.
            next.setLineWidth(Endless * Units); // The rest of its paragraph.
            lines_.last() = measureLine(lines_.size() - 1, line.frame.top());
            cutLastLine(box.width(), options.lineBreak);
        }
        break;
    }
    shaped_->endLayout();
}

TextLayout::Line TextLayout::measureLine(int number, double top) const
{
    const QTextLine line = shaped_->lineAt(number);
    const int from = line.textStart();
    const int to = from + line.textLength();
    // An empty line behind a final line feed touches no run and keeps this font. Otherwise the
    // largest font sets the height: 12 and 20 points in one line give 24, with the baseline at
    // 18.8.
    Font largest = runAt(from).font;
    for (const StyledText::Run &run : runs_) {
        if (run.from < to && run.to > from && run.font.points > largest.points)
            largest = run.font;
    }
    return { from, to, { 0, top, line.naturalTextWidth() / Units, largest.lineHeight() }, top + largest.ascent() };
}

void TextLayout::cutLastLine(double width, LineBreak lineBreak)
{
    const int number = lines_.size() - 1;
    Line &line = lines_.last();
    if (lineBreak == LineBreak::Clip) {
        clipsLastLine_ = line.frame.width() > width;
        line.frame.setWidth(std::min(line.frame.width(), width));
        return;
    }

    const QString text = shaped_->text();
    while (line.to > line.from && text[line.to - 1].isSpace())
        --line.to;
    const double whole = offsetOf(number, line.to);
    const bool fits = whole <= width + WidthSlack; // Then only later paragraphs are left out.
    // The share of the room that goes to the letters before the ellipsis: all for CutTail, half
    // for CutMiddle, none for CutHead. A line that fits gets its ellipsis at the end in each case.
    const double headShare = fits || lineBreak == LineBreak::CutTail ? 1 : lineBreak == LineBreak::CutMiddle ? 0.5 : 0;

    const auto roomBeside = [&](int cut) { return width + WidthSlack - ellipsisWidth(runAt(cut).font); };
    // The place found is the nearest one and may lie too far right, so the head steps back until
    // it leaves room for the ellipsis.
    int from = std::min(indexAtOffset(number, width * headShare), line.to);
    while (from > line.from && offsetOf(number, from) > roomBeside(from) * headShare)
        from = previousIndex(from);
    const double head = offsetOf(number, from);

    int to = line.to;
    if (headShare < 1) {
        // The tail gets what the head leaves. In a box of 100 with a font of 17 there is room for
        // 83.02; a head of 40 leaves 43.02, so the tail of a line of 200 starts at 156.98 or at
        // the next place behind it.
        const double tailStart = whole - (roomBeside(from) - head);
        to = std::clamp(indexAtOffset(number, tailStart), from, line.to);
        if (to < line.to && offsetOf(number, to) < tailStart)
            to = nextIndex(to);
    }
    cut_ = { from, to };
    line.frame.setWidth(std::min(width, head + ellipsisWidth(runAt(from).font) + whole - offsetOf(number, to)));
}

void TextLayout::align(double width)
{
    const double share = alignment_ & Qt::AlignRight ? 1 : alignment_ & Qt::AlignHCenter ? 0.5 : 0;
    for (Line &line : lines_)
        line.frame.moveLeft((width - line.frame.width()) * share);
}

QSizeF TextLayout::size() const
{
    if (shaped_->text().isEmpty())
        return { 0, 0 };
    const auto widest = std::ranges::max_element(lines_, {}, [](const Line &line) { return line.frame.width(); });
    return { widest->frame.width(), lines_.last().frame.bottom() };
}

QPointF TextLayout::originIn(QRectF box) const
{
    const double share = alignment_ & Qt::AlignTop ? 0 : alignment_ & Qt::AlignBottom ? 1 : 0.5;
    // The frames already hold the horizontal alignment. A text higher than the box gives a
    // negative shift, so by default it reaches out equally above and below.
    return { box.x(), box.y() + (box.height() - lines_.last().frame.bottom()) * share };
}

const StyledText::Run &TextLayout::runAt(int index) const
{
    // Finds the first run that ends behind the index. The last run is left out of the search and
    // so becomes the answer for the end of the text.
    return *std::ranges::upper_bound(runs_.begin(), runs_.end() - 1, index, {}, &StyledText::Run::to);
}

double TextLayout::offsetOf(int line, int index) const
{
    return shaped_->lineAt(line).cursorToX(index) / Units;
}

int TextLayout::indexAtOffset(int line, double offset) const
{
    // Clamped before scaling, so that a far-off point still fits Qt's numbers.
    return shaped_->lineAt(line).xToCursor(std::clamp(offset, 0.0, Endless) * Units);
}

void TextLayout::draw(QPainter &painter, QPointF origin, QColor color) const
{
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing, false); // For the rules: letters have their own hint.
    painter.setRenderHint(QPainter::TextAntialiasing);
    painter.translate(origin);
    painter.scale(1 / Units, 1 / Units);
    for (int number = 0; number < lines_.size(); ++number) {
        const Line &line = lines_[number];
        const QPointF start(line.frame.x(), line.baseline);
        const bool isLast = number == lines_.size() - 1;
        if (isLast && clipsLastLine_) {
            // Only the sides are meant to clip, so the room is one line height larger above and
            // below, where letters may reach. No line is drawn after this one, so the clip touches
            // no other.
            const QRectF room = line.frame.adjusted(0, -line.frame.height(), 0, line.frame.height());
            painter.setClipRect(QRectF(room.topLeft() * Units, room.size() * Units), Qt::IntersectClip);
        }
        if (isLast && cut_)
            drawCutLine(painter, start, color);
        else
            drawStretch(painter, number, line.from, line.to, start, color);
    }
    painter.restore();
}

void TextLayout::drawCutLine(QPainter &painter, QPointF start, QColor color) const
{
    const int number = lines_.size() - 1;
    drawStretch(painter, number, lines_.last().from, cut_->from, start, color);

    const StyledText::Run &run = runAt(cut_->from);
    start.rx() += offsetOf(number, cut_->from);
    painter.setPen(color.isValid() ? color : run.color);
    painter.setFont(shapingFont(run.font));
    painter.drawText(start * Units, QStringLiteral("…"));

    // drawStretch adds the offset of the tail itself, so it is taken off here. In a line that
    // starts at 0, with a cut from 40 to 157 and an ellipsis of 17, start moves to -100 and the
    // tail begins at 57.
    start.rx() += ellipsisWidth(run.font) - offsetOf(number, cut_->to);
    drawStretch(painter, number, cut_->to, lines_.last().to, start, color);
}

// `start` is where the baseline of the whole line begins.
void TextLayout::drawStretch(QPainter &painter, int number, int from, int to, QPointF start, QColor color) const
{
    const QTextLine line = shaped_->lineAt(number);
    for (const StyledText::Run &run : runs_) {
        const int first = std::max(from, run.from);
        const int end = std::min(to, run.to);
        if (first >= end)
            continue;
        painter.setPen(color.isValid() ? color : run.color);
        // Glyph positions count from the top of Qt's line, so its ascent is taken off to bring the
        // baseline to `start`.
        for (const QGlyphRun &glyphs : line.glyphRuns(first, end - first))
            painter.drawGlyphRun(start * Units - QPointF(0, line.ascent()), glyphs);
        if (run.isUnderlined || run.isStruck) {
            const double left = line.cursorToX(first);
            // Rules end with the last visible letter; a stretch of trailing blanks gets a width of
            // 0.
            const double right = std::min(line.cursorToX(end), line.naturalTextWidth());
            drawRules(painter, run, start * Units + QPointF(left, 0), std::max(0.0, right - left));
        }
    }
}

int TextLayout::lineAt(int index) const
{
    // With lines from 0 to 6 and 6 to 11, index 6 is in the second line, and 11, the end of the
    // text, stays there too.
    return std::ranges::upper_bound(lines_.begin(), lines_.end() - 1, index, {}, &Line::to) - lines_.begin();
}

QRectF TextLayout::caretRect(int index) const
{
    const int number = lineAt(index);
    const Line &line = lines_[number];
    const double offset = offsetOf(number, std::clamp(index, line.from, line.to));
    return { line.frame.x() + offset, line.frame.y(), 0, line.frame.height() };
}

int TextLayout::indexAt(QPointF point) const
{
    // Half of the gap between two lines belongs to the upper one. Points above the text take the
    // first line, those below it the last.
    const auto bottom = [this](const Line &line) { return line.frame.bottom() + lineSpacing_ / 2; };
    const auto line = std::ranges::upper_bound(lines_.begin(), lines_.end() - 1, point.y(), {}, bottom);
    const int index = indexAtOffset(line - lines_.begin(), point.x() - line->frame.x());
    // The place behind a line's last character belongs to the next line.
    return index >= line->to && line != lines_.end() - 1 ? previousIndex(line->to) : index;
}

QList<QRectF> TextLayout::selectionRects(int from, int to) const
{
    QList<QRectF> rects;
    for (int number = lineAt(from); number < lines_.size() && from < to && lines_[number].from < to; ++number) {
        const Line &line = lines_[number];
        const double left = offsetOf(number, std::clamp(from, line.from, line.to));
        const double right = offsetOf(number, std::min(to, line.to));
        // In right-to-left text the end may lie left of the start.
        rects.append(QRectF(line.frame.x() + left, line.frame.y(), right - left, line.frame.height()).normalized());
    }
    return rects;
}

int TextLayout::nextIndex(int index) const
{
    return shaped_->nextCursorPosition(index);
}

int TextLayout::previousIndex(int index) const
{
    return shaped_->previousCursorPosition(index);
}

}
