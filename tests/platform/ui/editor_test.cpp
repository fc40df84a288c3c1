/*
 * Checks the editing rules of a text field without any view. Each case is a picture of the text
 * before and after: editorOf() turns the first into an Editor, one operation runs, and pictureOf()
 * turns the result back for comparison. Positions count UTF-16 units, which is why emoji, flags
 * and combining accents need cases of their own.
 */
#include "ui/entry/parts/editor.h"

#include <gtest/gtest.h>

using ui::Editor;
using enum Editor::Step;

// "a|b" is a caret, "a[b]" a selection with the caret at its end.
static Editor editorOf(QString picture)
{
    // A caret becomes an empty selection, so both forms are read alike. In "a[b]" the anchor is 1
    // and "]" is at 3, less one for the "[" that will be removed, which gives 2.
    picture.replace("|", "[]");
    const int anchor = picture.indexOf('[');
    const int caret = picture.indexOf(']') - 1;
    Editor editor;
    editor.setText(picture.remove('[').remove(']'));
    editor.moveTo(anchor);
    editor.moveTo(caret, Editor::Anchor::Stays);
    return editor;
}

static std::string pictureOf(const Editor &editor)
{
    QString text = editor.text();
    // The end goes in first, since a bracket at the start would shift it. The picture does not
    // tell at which end the caret is.
    return text.insert(editor.selectionEnd(), ']')
        .insert(editor.selectionStart(), '[')
        .replace("[]", "|")
        .toStdString();
}

TEST(Editor, erasesWhatAReaderSeesAsOne)
{
    // With a selection the step is ignored and just the selection goes. Erasing a word also takes
    // the spaces between it and the caret, but not those beyond the word.
    const struct {
        const char *before;
        Editor::Step step;
        const char *after;
    } cases[] = {
        { "耳机|", PreviousCharacter, "耳|" },
        { "a😀|b", PreviousCharacter, "a|b" },
        { "a|👨‍👩‍👧b", NextCharacter, "a|b" },
        { "🇨🇳🇩🇪|", PreviousCharacter, "🇨🇳|" },
        { "ae\u0301|", PreviousCharacter, "a|" },
        { "|a", PreviousCharacter, "|a" },
        { "a|", NextCharacter, "a|" },
        { "|", PreviousWord, "|" },
        { "a[bc]d", PreviousWord, "a|d" },
        { "red shoes  |", PreviousWord, "red |" },
        { "red| shoes 42", NextWord, "red| 42" },
    };
    for (const auto &[before, step, after] : cases) {
        Editor editor = editorOf(before);
        editor.apply(editor.erasing(step));
        EXPECT_EQ(pictureOf(editor), after) << before;
    }
}

TEST(Editor, movesAndSelects)
{
    using enum Editor::Anchor;
    // When the anchor follows, a selection collapses to its edge on that side instead of moving
    // one further. When it stays, only the caret moves: from 3 to 2 in "a[bc]d".
    const struct {
        const char *before;
        Editor::Step step;
        Editor::Anchor anchor;
        const char *after;
    } cases[] = {
        { "|😀a", NextCharacter, Follows, "😀|a" },
        { "a[bc]d", PreviousCharacter, Follows, "a|bcd" },
        { "a[bc]d", NextCharacter, Follows, "abc|d" },
        { "a[bc]d", PreviousCharacter, Stays, "a[b]cd" },
        { "a[bc]d", Start, Stays, "[a]bcd" },
        { "red shoes|", PreviousWord, Stays, "red [shoes]" },
        { "a|b", End, Follows, "ab|" },
    };
    for (const auto &[before, step, anchor, after] : cases) {
        Editor editor = editorOf(before);
        editor.move(step, anchor);
        EXPECT_EQ(pictureOf(editor), after) << before;
    }
}

TEST(Editor, selectsTheWordAtAPlace)
{
    // A caret at either edge of a word still belongs to it.
    const std::pair<const char *, const char *> cases[] = {
        { "red sh|oes 42", "red [shoes] 42" },
        { "red |shoes", "red [shoes]" },
        { "red shoes|", "red [shoes]" },
        { "|", "|" },
    };
    for (const auto &[before, after] : cases) {
        Editor editor = editorOf(before);
        editor.selectWordAt(editor.caret());
        EXPECT_EQ(pictureOf(editor), after) << before;
    }
}

TEST(Editor, neverRestsInsideACharacter)
{
    Editor editor = editorOf("a😀|");
    // The emoji takes units 1 and 2, so position 2 would split it and the caret falls back to 1.
    editor.moveTo(2);
    EXPECT_EQ(pictureOf(editor), "a|😀");

    // The typed letter joins the accent after it, so the caret must pass both and rest at 2, not
    // 1.
    editor = editorOf("|\u0301");
    editor.apply(editor.typing("e"));
    EXPECT_EQ(pictureOf(editor), "e\u0301|");
}
