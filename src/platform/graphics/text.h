#pragma once

#include <QColor>
#include <QList>
#include <QRectF>
#include <QString>

#include <optional>

class QPainter;

namespace graphics {

// The one font of the program, installed with it, so that texts measure alike everywhere.
struct Font {
    enum Weight { Regular, Bold };

    Font(double points, Weight weight = Regular)
        : points(points)
        , weight(weight)
    {
    }

    bool operator==(const Font &) const = default;

    // Kept to a 64th of a point, so that a height divided by it is exactly the number of lines.
    double lineHeight() const { return qRound(points * 1.2 * 64) / 64.0; }
    double ascent() const { return points * 0.94; } // From the top of a line to its baseline.

    double points;
    Weight weight;
};

inline Font bold(double points)
{
    return { points, Font::Bold };
}

// What to tell the user if a font isn't installed; null if all are. The first text would end the program with it.
QString missingFontMessage();

// The last four break between words, and say what happens to the last line that fits. Chinese breaks anywhere.
enum class LineBreak { Words, Characters, CutHead, CutMiddle, CutTail, Clip };

// A text whose parts differ in font and colour.
class StyledText {
public:
    // A stretch with one look.
    struct Run {
        int from;
        int to;
        Font font;
        QColor color;
        bool isUnderlined = false;
        bool isStruck = false;
    };

    StyledText(const QString &text = {}, const Font &font = 17, QColor color = Qt::black);

    bool operator==(const StyledText &) const = default;
    size_t key() const; // Equal for equal texts.

    const QString &text() const { return text_; }
    void append(const QString &text, const Font &font, QColor color);
    void setBase(const Font &font, QColor color); // For the parts that were given none of their own.

    // Counts in UTF-16 units; without a length up to the end.
    void setFont(const Font &font, int from = 0, int length = -1);
    void setColor(QColor color, int from = 0, int length = -1);
    void underline(int from = 0, int length = -1);
    void strikeThrough(int from = 0, int length = -1);

    double lineSpacing() const { return lineSpacing_; }
    void setLineSpacing(double points) { lineSpacing_ = points; } // Between lines, not after the last.

    QList<Run> runs() const; // In order, without gaps; one even for an empty text.

private:
    struct Change {
        bool operator==(const Change &) const = default;

        std::optional<Font> font = {};
        QColor color = {};
        bool underlines = false;
        bool strikes = false;
        int from = 0;
        int to = 0;
    };

    void apply(Change change, int from, int length);

    QString text_;
    Font font_;
    QColor color_;
    double lineSpacing_ = 0;
    QList<Change> changes_; // Later ones win.
};

struct TextOptions {
    Qt::Alignment alignment = {}; // Left, and in the middle of the height, unless it says otherwise.
    int lines = 1; // At most; 0 for as many as fit. One line is shown however low the box is.
    LineBreak lineBreak = LineBreak::CutTail;
};

inline constexpr QSizeF Unbounded { 9999, 9999 };

// Never rounded. On any thread. A side of 0 sets no limit.
QSizeF textSize(const QString &text, const Font &font, QSizeF box = Unbounded, LineBreak lineBreak = LineBreak::Words);
QSizeF textSize(const StyledText &text, QSizeF box = Unbounded, LineBreak lineBreak = LineBreak::Words);
QSizeF textSize(const StyledText &text, QSizeF box, const TextOptions &options);

// How far letters may reach beyond a box of that height: brackets do, and a line that is higher than the box.
double textOverhang(const StyledText &text, double boxHeight);

void drawText(QPainter &painter, QRectF box, const StyledText &text, const TextOptions &options = {});
void drawText(QPainter &painter, QRectF box, const QString &text, const Font &font, QColor color,
    const TextOptions &options = {});

}
