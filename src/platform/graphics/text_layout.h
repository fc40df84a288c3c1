#pragma once

#include "graphics/text.h"

#include <memory>

class QTextLayout;

namespace graphics {

// A text broken into lines: the one line breaker behind measuring, drawing and editing.
// Places are points from the top left of the first line's box, indexes count UTF-16 units.
// It stays on the thread that made it.
class TextLayout {
public:
    struct Line {
        int from;
        int to; // Behind its blanks and its line feed.
        QRectF frame; // Without trailing blanks.
        double baseline;
    };

    // A side of 0 sets no limit. An editor wants { .lines = 0, .lineBreak = LineBreak::Words } and a height of 0.
    TextLayout(const StyledText &text, QSizeF box, const TextOptions &options);
    TextLayout(TextLayout &&) noexcept;
    TextLayout &operator=(TextLayout &&) noexcept;
    ~TextLayout();

    QSizeF size() const; // 0 for an empty text.
    const QList<Line> &lines() const { return lines_; } // At least one; an empty one follows a final line feed.
    QPointF originIn(QRectF box) const; // Where the vertical alignment puts it.

    void draw(QPainter &painter, QPointF origin, QColor color = {}) const; // A valid colour replaces the text's.

    // For editors, whose texts are never cut.
    int lineAt(int index) const;
    QRectF caretRect(int index) const; // As high as its line, 0 wide.
    int indexAt(QPointF point) const; // The nearest place for the caret.
    QList<QRectF> selectionRects(int from, int to) const; // One for each line.
    int nextIndex(int index) const; // One character on, as a reader counts them.
    int previousIndex(int index) const;

private:
    // What the ellipsis of the last line stands for.
    struct Cut {
        int from;
        int to;
    };

    void breakLines(QSizeF box, const TextOptions &options);
    Line measureLine(int number, double top) const;
    void cutLastLine(double width, LineBreak lineBreak);
    void align(double width);

    const StyledText::Run &runAt(int index) const;
    double offsetOf(int line, int index) const;
    int indexAtOffset(int line, double offset) const;
    void drawStretch(QPainter &painter, int line, int from, int to, QPointF origin, QColor color) const;
    void drawCutLine(QPainter &painter, QPointF origin, QColor color) const;

    std::unique_ptr<QTextLayout> shaped_;
    QList<StyledText::Run> runs_;
    QList<Line> lines_;
    double lineSpacing_;
    Qt::Alignment alignment_;
    std::optional<Cut> cut_;
    bool clipsLastLine_ = false;
};

}
