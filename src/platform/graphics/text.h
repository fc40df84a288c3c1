#pragma once

#include <QColor>
#include <QList>
#include <QSizeF>
#include <QString>

namespace graphics {

// The one font of the program, installed with it, so that texts measure alike everywhere.
struct Font {
    enum Weight { Regular, Bold };

    Font(double points, Weight weight = Regular)
        : points(points)
        , weight(weight)
    {
    }

    double points;
    Weight weight;
};

inline Font bold(double points)
{
    return { points, Font::Bold };
}

enum class LineBreak { Words, Characters, CutHead, CutMiddle, CutTail, Clip }; // Chinese breaks anywhere.

// A text whose parts differ in font and colour.
class StyledText {
public:
    StyledText(const QString &text = {});

    const QString &text() const;
    // Counts in UTF-16 units; without a length up to the end.
    void setFont(const Font &font, int from = 0, int length = -1);
    void setColor(QColor color, int from = 0, int length = -1);
    void setLineSpacing(double points);
};

inline constexpr QSizeF Unbounded { 9999, 9999 };

// Never rounded. On any thread.
QSizeF textSize(const QString &text, const Font &font, QSizeF box = Unbounded, LineBreak lineBreak = LineBreak::Words);
QSizeF textSize(const StyledText &text, QSizeF box = Unbounded, LineBreak lineBreak = LineBreak::Words);

}
