/*
 * Keys and input method events for one text area become a caret move, a proposed change or a
 * composition shown at the caret. Caret moves are made in the area's editor at once and followed
 * by a refresh; typing, erasing, pasting and committed text only go to the listener, which decides
 * what becomes of them. A key press first cancels the composition, then is tried as a clipboard
 * command, as a caret move, and last as editing.
 */
#include "ui/entry/parts/text_input.h"

#include "ui/entry/parts/keyboard.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>

namespace ui {

using Step = Editor::Step;

// Given as x for End, and negated for Home, to ask placeInLine() for the very edge of the caret's
// line.
static constexpr double FarAway = 1e6;

TextInput::TextInput(const Ref<TextArea> &area, const Listener &listener)
    : area_(area)
    , listener_(listener)
{
}

const View *TextInput::standsInFor() const
{
    return Keyboard::ownerOfAccessoryAround(*area_);
}

void TextInput::keyEvent(QKeyEvent &event)
{
    // An input method takes its own keys before they come here. What it leaves, such as Shift, must not disturb it.
    const int key = event.key();
    const bool isModifier = key >= Qt::Key_Shift && key <= Qt::Key_ScrollLock;
    if (event.type() != QEvent::KeyPress || isModifier)
        return;
    area_->cancelComposition();
    // Any other key ends the run, so the next Up or Down measures the column afresh.
    if (key != Qt::Key_Up && key != Qt::Key_Down)
        column_.reset();
    // The clipboard comes first: some platforms use Shift+Delete for Cut, which would otherwise
    // erase below.
    if (useClipboard(event) || moveCaret(event))
        return;

    // Some layouts report AltGr as Ctrl + Alt.
    const bool isCommand = (event.modifiers() & Qt::ControlModifier) && !(event.modifiers() & Qt::AltModifier);
    if (key == Qt::Key_Backspace || key == Qt::Key_Delete)
        listener_.change(area_->editor.erasing(stepFor(event, key == Qt::Key_Backspace)));
    else if (key == Qt::Key_Return || key == Qt::Key_Enter)
        listener_.returnPressed();
    else if (!isCommand && key != Qt::Key_Tab && key != Qt::Key_Escape && !event.text().isEmpty())
        listener_.change(area_->editor.typing(event.text()));
}

bool TextInput::moveCaret(const QKeyEvent &event)
{
    Editor &editor = area_->editor;
    const auto anchor = event.modifiers() & Qt::ShiftModifier ? Editor::Anchor::Stays : Editor::Anchor::Follows;
    const int key = event.key();
    if (event.matches(QKeySequence::SelectAll)) {
        editor.selectAll();
    } else if (key == Qt::Key_Left || key == Qt::Key_Right) {
        editor.move(stepFor(event, key == Qt::Key_Left), anchor);
    } else if (key == Qt::Key_Up || key == Qt::Key_Down) {
        // Only the first move of a run measures the caret. Starting at x 120 and passing a line
        // that ends at 40, the next move still aims at 120.
        column_ = column_.value_or(area_->caretFrame().x());
        editor.moveTo(area_->placeInLine(key == Qt::Key_Up ? -1 : 1, *column_), anchor);
    } else if (key != Qt::Key_Home && key != Qt::Key_End) {
        return false;
    } else if (event.modifiers() & Qt::ControlModifier) {
        editor.move(key == Qt::Key_Home ? Step::Start : Step::End, anchor);
    } else {
        editor.moveTo(area_->placeInLine(0, key == Qt::Key_Home ? -FarAway : FarAway), anchor);
    }
    area_->refresh();
    return true;
}

bool TextInput::useClipboard(const QKeyEvent &event)
{
    const Editor &editor = area_->editor;
    if (event.matches(QKeySequence::Paste)) {
        // An empty clipboard proposes nothing, but the key still counts as used and isn't typed.
        if (const QString text = QGuiApplication::clipboard()->text(); !text.isEmpty())
            listener_.change(editor.typing(text));
        return true;
    }
    const bool cuts = event.matches(QKeySequence::Cut);
    if (!cuts && !event.matches(QKeySequence::Copy))
        return false;
    if (editor.hasSelection() && !area_->look.isSecure) {
        QGuiApplication::clipboard()->setText(editor.selectedText());
        // Typing nothing over the selection is how a cut deletes it.
        if (cuts)
            listener_.change(editor.typing({}));
    }
    return true;
}

// A secret has no words: stepping through them would tell where its blanks are.
Step TextInput::stepFor(const QKeyEvent &event, bool backwards) const
{
    if (!(event.modifiers() & Qt::ControlModifier))
        return backwards ? Step::PreviousCharacter : Step::NextCharacter;
    if (area_->look.isSecure)
        return backwards ? Step::Start : Step::End;
    return backwards ? Step::PreviousWord : Step::NextWord;
}

// Without a cursor attribute the caret goes behind the last composed character.
static int caretInComposition(const QInputMethodEvent &event)
{
    for (const auto &attribute : event.attributes()) {
        if (attribute.type == QInputMethodEvent::Cursor)
            return attribute.start;
    }
    return event.preeditString().size();
}

void TextInput::inputMethodEvent(QInputMethodEvent &event)
{
    const Editor &editor = area_->editor;
    Editor::Change change = editor.typing(event.commitString());
    if (event.replacementLength() > 0) {
        // The range counts from the caret: with the caret at 8, a start of -3 and a length of 3
        // replace the characters 5 to 7.
        change.from = editor.caret() + event.replacementStart();
        change.length = event.replacementLength();
    }

    // The old composition goes first: a delegate that sets a text would otherwise cancel the one that follows.
    area_->setComposition({}, 0);
    if (!event.commitString().isEmpty() || !event.preeditString().isEmpty() || event.replacementLength() > 0)
        listener_.change(change);
    // The listener may have ended editing while it handled the change; then no new composition
    // begins.
    if (area_->isEditing() && !event.preeditString().isEmpty()) {
        area_->editor.moveTo(editor.caret());
        area_->setComposition(event.preeditString(), caretInComposition(event));
    }
}

QVariant TextInput::inputMethodQuery(Qt::InputMethodQuery query)
{
    const Editor &editor = area_->editor;
    const bool isSecure = area_->look.isSecure;
    switch (query) {
    case Qt::ImEnabled:
        return !isSecure;
    case Qt::ImHints:
        return hints_.toInt();
    case Qt::ImCursorRectangle:
    case Qt::ImAnchorRectangle:
        return area_->convert(area_->caretFrame());
    case Qt::ImSurroundingText:
        return isSecure ? QString() : editor.text();
    case Qt::ImCurrentSelection:
        return isSecure ? QString() : editor.selectedText();
    case Qt::ImCursorPosition:
        return isSecure ? 0 : editor.caret();
    case Qt::ImAnchorPosition:
        // The sum of both ends less the caret leaves the other end. For a selection from 3 to 7
        // with the caret at 7 that is 3; without a selection it is the caret itself.
        return isSecure ? 0 : editor.selectionStart() + editor.selectionEnd() - editor.caret();
    default:
        return {};
    }
}

}
