/*
 * Keeps a text with two places in it, the anchor and the caret, and works out where steps, words
 * and changes begin and end. typing() and erasing() only describe a Change; the text stays as it
 * is until apply() carries it out, so a Change must meet the text it was made from. moveTo() pulls
 * the caret back to the start of its character, and the free functions at the end count by the
 * same characters.
 */
#include "ui/entry/parts/editor.h"

#include <QTextBoundaryFinder>

namespace ui {

using Finder = QTextBoundaryFinder;

static int boundaryBefore(Finder::BoundaryType type, const QString &text, int place)
{
    Finder finder(type, text);
    finder.setPosition(place);
    return std::max<int>(0, finder.toPreviousBoundary());
}

static int boundaryAfter(Finder::BoundaryType type, const QString &text, int place)
{
    Finder finder(type, text);
    finder.setPosition(place);
    const int next = finder.toNextBoundary();
    return next < 0 ? text.size() : next;
}

// Searches from one unit further on, so that a place already on a boundary stays there. In an "e"
// with a combining accent (two units) place 1 searches from 2 and gives 0.
static int startOfCharacter(const QString &text, int place)
{
    return place >= text.size() ? text.size() : boundaryBefore(Finder::Grapheme, text, std::max(0, place) + 1);
}

void Editor::setText(const QString &text)
{
    text_ = text;
    moveTo(text.size());
}

void Editor::moveTo(int place, Anchor anchor)
{
    caret_ = startOfCharacter(text_, place);
    if (anchor == Anchor::Follows)
        anchor_ = caret_;
}

void Editor::move(Step step, Anchor anchor)
{
    // Left and right with a selection only collapse it to its edge and take no step; the other
    // steps start from the caret.
    const bool dropsSelection = hasSelection() && anchor == Anchor::Follows;
    if (dropsSelection && step == Step::PreviousCharacter)
        moveTo(selectionStart());
    else if (dropsSelection && step == Step::NextCharacter)
        moveTo(selectionEnd());
    else
        moveTo(placeAfter(step), anchor);
}

void Editor::selectAll()
{
    anchor_ = 0;
    caret_ = text_.size();
}

void Editor::selectWordAt(int place)
{
    // One further on, or the first letter of a word would find what lies before it: in "one two"
    // place 4 searches from 5 and gives 4, then 7 as the end.
    moveTo(boundaryBefore(Finder::Word, text_, std::min<int>(place + 1, text_.size())));
    moveTo(boundaryAfter(Finder::Word, text_, caret_), Anchor::Stays);
}

Editor::Change Editor::typing(const QString &text) const
{
    return { selectionStart(), selectionEnd() - selectionStart(), text };
}

Editor::Change Editor::erasing(Step step) const
{
    if (hasSelection())
        return typing({});
    const int other = placeAfter(step);
    return { std::min(caret_, other), std::abs(caret_ - other) };
}

void Editor::apply(const Change &change)
{
    text_.replace(change.from, change.length, change.replacement);

    // The replacement may have merged with what follows, as a letter does with an accent.
    const int end = change.from + change.replacement.size();
    // Searched from the last unit put in: an "e" typed before a combining accent ends at 1, but
    // the caret goes to 2.
    moveTo(end == 0 ? 0 : boundaryAfter(Finder::Grapheme, text_, end - 1));
}

int Editor::placeAfter(Step step) const
{
    int place = caret_;
    switch (step) {
    case Step::PreviousCharacter:
        return boundaryBefore(Finder::Grapheme, text_, place);
    case Step::NextCharacter:
        return boundaryAfter(Finder::Grapheme, text_, place);
    case Step::PreviousWord:
        while (place > 0 && text_[place - 1].isSpace())
            --place;
        return boundaryBefore(Finder::Word, text_, place);
    case Step::NextWord:
        while (place < text_.size() && text_[place].isSpace())
            ++place;
        return boundaryAfter(Finder::Word, text_, place);
    case Step::Start:
        return 0;
    case Step::End:
        break;
    }
    return text_.size();
}

QString typeable(QString text)
{
    // The pair goes first, or it would become two line ends. The tab becomes a blank before
    // control characters are dropped.
    text.replace("\r\n", "\n").replace('\r', '\n').replace('\t', ' ');
    text.replace(QChar::LineSeparator, '\n').replace(QChar::ParagraphSeparator, '\n');
    return text.removeIf([](QChar unit) { return unit != '\n' && unit.category() == QChar::Other_Control; });
}

QString onOneLine(const QString &text)
{
    return text.split('\n', Qt::SkipEmptyParts).join(' ');
}

int characterCount(const QString &text)
{
    Finder finder(Finder::Grapheme, text);
    int count = 0;
    while (finder.toNextBoundary() > 0)
        ++count;
    return count;
}

int lengthOfCharacters(const QString &text, int count)
{
    Finder finder(Finder::Grapheme, text);
    for (; count > 0; --count) {
        // Asking for more characters than there are gives the whole length.
        if (finder.toNextBoundary() < 0)
            return text.size();
    }
    return finder.position();
}

}
