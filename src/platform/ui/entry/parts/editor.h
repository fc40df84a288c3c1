#pragma once

#include <QString>

#include <algorithm>

namespace ui {

// A text with a caret and a selection. It proposes changes and applies them, and knows no view and no font.
// Places count UTF-16 units, and never lie inside what a reader sees as one character.
class Editor {
public:
    struct Change {
        int from = 0;
        int length = 0;
        QString replacement = {};
    };

    enum class Step { PreviousCharacter, NextCharacter, PreviousWord, NextWord, Start, End };
    enum class Anchor { Follows, Stays }; // If it stays, the move selects.

    const QString &text() const { return text_; }
    void setText(const QString &text); // The caret goes to the end.

    int caret() const { return caret_; }
    int selectionStart() const { return std::min(anchor_, caret_); }
    int selectionEnd() const { return std::max(anchor_, caret_); }
    bool hasSelection() const { return anchor_ != caret_; }
    QString selectedText() const { return text_.mid(selectionStart(), selectionEnd() - selectionStart()); }

    void moveTo(int place, Anchor anchor = Anchor::Follows);
    void move(Step step, Anchor anchor = Anchor::Follows);
    void selectAll();
    void selectWordAt(int place);

    Change typing(const QString &text) const; // Replaces the selection.
    Change erasing(Step step) const; // The selection, or else one step from the caret.
    void apply(const Change &change); // The caret goes behind the replacement.

private:
    int placeAfter(Step step) const;

    QString text_;
    int anchor_ = 0;
    int caret_ = 0;
};

// What may be typed or pasted: no control characters, and "\n" for every kind of line end.
QString typeable(QString text);
QString onOneLine(const QString &text); // Line ends inside become blanks; those around it go.

int characterCount(const QString &text); // As a reader counts.
int lengthOfCharacters(const QString &text, int count); // Of the first ones, in UTF-16 units.

}
