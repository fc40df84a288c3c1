#pragma once

#include "graphics/text.h"
#include "ui/views/view.h"

#include <QMarginsF>

namespace ui {

using graphics::Font;

class TapGesture;
class TextArea;
class TextField;
class TextInput;

// Hears the customer only: text set by code causes none of these.
struct TextDelegate {
    virtual ~TextDelegate() = default;
    virtual bool shouldBeginEditing(TextField &) { return true; }
    virtual void didBeginEditing(TextField &) {}
    virtual bool shouldChangeText(TextField &, int /*from*/, int /*length*/, const QString & /*replacement*/)
    {
        return true;
    }
    virtual void didChangeText(TextField &) {}
    virtual void didPressReturn(TextField &) {} // With many lines a change that inserts "\n" instead.
    virtual void didEndEditing(TextField &) {}
};

// Text that the customer edits: with the desktop's keys and input method, or with the painted keyboard.
class TextField : public View {
public:
    enum Lines { OneLine, ManyLines };
    enum class ReturnKey { Return, Done, Next, Search, Send, Join };
    enum class Keys { Text, Ascii, Numbers, Digits, Decimal, Phone }; // The last three are pads without a main key.

    explicit TextField(QRectF frame = {}, Lines lines = OneLine);
    ~TextField() override;

    void setDelegate(Weak<TextDelegate> delegate);
    QString text() const;
    void setText(const QString &text); // If it differs, the caret goes to the end.
    void setPlaceholder(const QString &text);
    void setPlaceholderColor(QColor color);
    void setFont(const Font &font);
    void setTextColor(QColor color);
    void setAlignment(Qt::Alignment alignment);
    void setInset(QMarginsF inset); // Around the text. None at first with one line; 5 and 8 with many.
    double contentHeight() const; // What the text needs at the present width, with the inset.

    bool isEnabled() const { return isEnabled_; }
    void setEnabled(bool enabled);
    void setSecure(bool secure); // Shows dots, and can't be copied.
    void setClearButton(bool shown); // While editing.
    void setReturnKey(ReturnKey key);
    void setReturnNeedsText(bool needsText);
    void setKeys(Keys keys); // What they don't offer can't be typed or pasted either.
    bool hasNumberPad() const { return keys_ >= Keys::Digits; }
    void setAccessory(const Ref<View> &view); // Lies on the keyboard.

    bool hasFocus() const;
    void focus(); // Outside the window: as soon as it enters.

protected:
    void didResize(QSizeF) override { placeParts(); }
    void didChangeWindow() override;

private:
    void didTap(TapGesture &tap);
    void didLoseFocus();
    void pressReturn();
    void change(int from, int length, const QString &typed);

    bool canReturn() const;
    void refresh();
    void placeParts();

    const Ref<TextArea> area_;
    const Ref<TextInput> input_;
    const Ref<TapGesture> focusingTap_;
    Ref<View> clearButton_;
    Ref<View> accessory_;
    Weak<TextDelegate> delegate_;
    Keys keys_ = Keys::Text;
    ReturnKey returnKey_ = ReturnKey::Return;
    bool returnNeedsText_ = false;
    bool isEnabled_ = true;
    bool awaitsWindow_ = false;
};

// Notices. The data of the first is the field, of the second "height" (0 when the keyboard leaves) and "seconds".
inline constexpr auto textDidChange = "ui text did change"; // By the customer; the delegate hears it first.
inline constexpr auto keyboardWillMove = "ui keyboard will move";

}
