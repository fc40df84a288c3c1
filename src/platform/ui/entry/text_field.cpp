/*
 * An area holds and shows the text, an input receives the keys, and the field puts a delegate
 * between them. A tap or focus() asks the delegate, takes the focus and then starts editing. Edits
 * from the input, the clear button and Return in a field of many lines go through change(), which
 * filters them, asks the delegate, applies them and reports them; setText() goes around it.
 * Whatever alters the look or the keyboard ends in refresh(), which brings hints, layout and
 * keyboard up to date.
 */
#include "ui/entry/text_field.h"

#include "base/notices.h"
#include "ui/controls/control.h"
#include "ui/entry/parts/keyboard.h"
#include "ui/entry/parts/text_input.h"
#include "ui/touch/gesture.h"

#include <QPainter>

namespace ui {

namespace {

constexpr double ClearButtonWidth = 32;
constexpr QMarginsF ManyLinesInset(5, 8, 5, 8);

// The disc is drawn around the middle with a radius of 7, while the button itself takes touches
// over the larger frame that placeParts() gives it.
class ClearButton : public Control {
    Painting painting() const override { return { .sharedKey = 1 }; }

    void paint(QPainter &painter, QSizeF size) override
    {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.translate(size.width() / 2, size.height() / 2);
        painter.setPen(Qt::NoPen);
        painter.setBrush(QColor(200, 200, 200));
        painter.drawEllipse(QPointF(), 7, 7);
        painter.setPen(QPen(Qt::white, 1.1));
        painter.drawLine(QPointF(-3, -3), QPointF(3, 3));
        painter.drawLine(QPointF(-3, 3), QPointF(3, -3));
    }
};

// Screens rely on the kind of keys, which on a phone is all that the customer has.
bool offers(TextField::Keys keys, QChar character)
{
    // Digits of other scripts, which QChar::isDigit() would accept, are refused.
    const bool isDigit = character >= '0' && character <= '9';
    switch (keys) {
    case TextField::Keys::Digits:
        return isDigit;
    case TextField::Keys::Decimal:
        return isDigit || character == '.';
    case TextField::Keys::Phone:
        return isDigit || character == '+' || character == '-';
    // Numbers is no stricter than Ascii here: letters from a desktop keyboard get in.
    case TextField::Keys::Ascii:
    case TextField::Keys::Numbers:
        return character.unicode() < 128;
    case TextField::Keys::Text:
        break;
    }
    return true;
}

// Hints only advise the input method; what may enter the text is settled by offers().
Qt::InputMethodHints hintsFor(TextField::Keys keys, const TextArea::Look &look)
{
    Qt::InputMethodHints hints;
    hints.setFlag(Qt::ImhMultiLine, look.hasManyLines);
    hints.setFlag(Qt::ImhLatinOnly, keys != TextField::Keys::Text);
    hints.setFlag(Qt::ImhDigitsOnly, keys == TextField::Keys::Digits);
    if (look.isSecure)
        hints |= Qt::ImhHiddenText | Qt::ImhSensitiveData | Qt::ImhNoPredictiveText;
    return hints;
}

}

// The input and the tap are built from area_, so the header must go on declaring area_ before
// them.
TextField::TextField(QRectF frame, Lines lines)
    : View(frame)
    , area_(make<TextArea>())
    , input_(make<TextInput>(area_,
          TextInput::Listener {
              .change
              = { this, [this](const Editor::Change &asked) { change(asked.from, asked.length, asked.replacement); } },
              .returnPressed = { this, &TextField::pressReturn },
              .focusLost = { this, &TextField::didLoseFocus },
          }))
    , focusingTap_(&addTap(*area_, { this, &TextField::didTap }))
{
    area_->look.hasManyLines = lines == ManyLines;
    if (lines == ManyLines)
        area_->look.inset = ManyLinesInset;
    add(area_);
    refresh();
}

TextField::~TextField() = default;

void TextField::setDelegate(Weak<TextDelegate> delegate)
{
    delegate_ = delegate;
}

QString TextField::text() const
{
    return area_->editor.text();
}

void TextField::setText(const QString &newText)
{
    // An equal text must not cancel a composition or move the caret.
    if (newText == text())
        return;
    area_->cancelComposition();
    area_->editor.setText(newText);
    refresh();
}

void TextField::setPlaceholder(const QString &text)
{
    area_->look.placeholder = text;
    refresh();
}

void TextField::setPlaceholderColor(QColor color)
{
    area_->look.placeholderColor = color;
    refresh();
}

void TextField::setFont(const Font &font)
{
    area_->look.font = font;
    refresh();
}

void TextField::setTextColor(QColor color)
{
    area_->look.color = color;
    refresh();
}

void TextField::setAlignment(Qt::Alignment alignment)
{
    area_->look.alignment = alignment;
    refresh();
}

void TextField::setInset(QMarginsF inset)
{
    area_->look.inset = inset;
    refresh();
}

double TextField::contentHeight() const
{
    return area_->textHeight();
}

void TextField::setEnabled(bool enabled)
{
    isEnabled_ = enabled;
    if (!enabled)
        endEditing();
}

void TextField::setSecure(bool secure)
{
    area_->cancelComposition();
    area_->look.isSecure = secure;
    refresh();
}

void TextField::setClearButton(bool shown)
{
    if (shown == bool(clearButton_))
        return;
    if (shown) {
        const auto button = make<ClearButton>();
        button->on(Tapped, { this, [this] {
                                area_->cancelComposition();
                                // Going through change() lets the delegate refuse the clearing,
                                // and hear of it like any other edit.
                                change(0, text().size(), {});
                            } });
        add(button);
        clearButton_ = button;
    } else {
        std::exchange(clearButton_, nullptr)->removeFromSuperview();
    }
    refresh();
}

void TextField::setReturnKey(ReturnKey key)
{
    returnKey_ = key;
    refresh();
}

void TextField::setReturnNeedsText(bool needsText)
{
    returnNeedsText_ = needsText;
    refresh();
}

void TextField::setKeys(Keys keys)
{
    keys_ = keys;
    refresh();
}

void TextField::setAccessory(const Ref<View> &view)
{
    accessory_ = view;
    refresh();
}

bool TextField::hasFocus() const
{
    return Focus::view() == this;
}

void TextField::focus()
{
    // Outside a window the wish is only noted, and didChangeWindow() calls again later.
    awaitsWindow_ = !isInWindow();
    // The calls below may drop the last other reference to the field.
    const Ref<TextField> keep = this;
    if (awaitsWindow_ || hasFocus() || !isEnabled_ || !delegate_->shouldBeginEditing(*this))
        return;

    // Each step calls out, and whoever hears it may take the focus elsewhere.
    Focus::give(*this, input_);
    if (!hasFocus())
        return;
    // This precedes refresh(), which requests the keyboard only for a field that has the focus and
    // is editing.
    area_->setEditing(true);
    refresh();
    if (hasFocus())
        delegate_->didBeginEditing(*this);
}

void TextField::didChangeWindow()
{
    if (!isInWindow() && accessory_)
        endEditing(); // A field in the accessory may still have the focus.
    if (isInWindow() && awaitsWindow_)
        after(0, { this, &TextField::focus }); // Not while the tree is being changed.
}

void TextField::didTap(TapGesture &tap)
{
    area_->editor.moveTo(area_->placeAt(tap.in(*area_)));
    focus();
}

void TextField::didLoseFocus()
{
    // If the focus goes before focus() has switched editing on, there is nothing to end and the
    // delegate isn't told.
    if (!area_->isEditing())
        return;
    area_->setEditing(false);
    refresh();
    delegate_->didEndEditing(*this);
}

void TextField::pressReturn()
{
    if (!canReturn())
        return;
    const Editor::Change lineEnd = area_->editor.typing("\n");
    if (area_->look.hasManyLines)
        change(lineEnd.from, lineEnd.length, lineEnd.replacement);
    else
        delegate_->didPressReturn(*this);
}

// Every change by the customer comes through here.
void TextField::change(int from, int length, const QString &typed)
{
    QString replacement = area_->look.hasManyLines ? typeable(typed) : onOneLine(typeable(typed));
    replacement.removeIf([this](QChar character) { return !offers(keys_, character); });
    // A range from the input method may reach past the text. With 5 characters, from 7 and length
    // 3 become 5 and 0.
    const auto keepInsideText = [&] {
        from = std::clamp<int>(from, 0, text().size());
        length = std::min<int>(length, text().size() - from);
    };

    keepInsideText();
    // Only an empty `typed` may delete. Pasting "abc" over a selection in a Digits field leaves
    // nothing after the filter, and the selection stays instead of being erased.
    if (replacement.isEmpty() && (length == 0 || !typed.isEmpty()))
        return;
    if (!delegate_->shouldChangeText(*this, from, length, replacement))
        return;
    keepInsideText(); // The delegate may have set another one.

    // The text and the area are up to date before anyone hears of the change.
    area_->editor.apply({ from, length, replacement });
    refresh();
    delegate_->didChangeText(*this);
    notify(textDidChange, this);
}

bool TextField::canReturn() const
{
    return !returnNeedsText_ || !text().isEmpty();
}

void TextField::refresh()
{
    input_->setHints(hintsFor(keys_, area_->look));
    focusingTap_->setEnabled(!area_->isEditing());
    // The clear button alters the area's width, so this comes before the area lays out its text
    // and scrolls to the caret.
    placeParts();
    area_->refresh();
    if (hasFocus() && area_->isEditing()) {
        // This picks only the keys on show. change() still filters by keys_, so a secret of kind
        // Text accepts pasted characters beyond ASCII.
        const Keys keys = area_->look.isSecure && keys_ == Keys::Text ? Keys::Ascii : keys_;
        Keyboard::request({ keys, returnKey_, canReturn() }, accessory_);
    }
}

void TextField::placeParts()
{
    // The button takes its strip only while it is of use: a field 200 wide then leaves 168 to the
    // area, otherwise all 200.
    const bool canClear = clearButton_ && area_->isEditing() && !text().isEmpty();
    const double areaWidth = width() - (canClear ? ClearButtonWidth : 0);
    area_->setFrame({ 0, 0, areaWidth, height() });
    if (clearButton_) {
        clearButton_->setFrame({ width() - ClearButtonWidth, 0, ClearButtonWidth, height() });
        clearButton_->setHidden(!canClear);
    }
}

}
