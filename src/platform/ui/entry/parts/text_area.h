#pragma once

#include "graphics/text_layout.h"
#include "ui/entry/parts/editor.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/touch/gesture.h"

namespace ui {

// The inside of a text field: shows the editor's text, caret and selection, and lets the finger move them.
class TextArea : public ScrollView, public GestureDelegate {
public:
    struct Look {
        bool hasManyLines = false;
        bool isSecure = false;
        graphics::Font font = 17;
        QColor color = Qt::black;
        Qt::Alignment alignment = {};
        QMarginsF inset = {};
        QString placeholder = {};
        QColor placeholderColor = { 199, 199, 205 };
    };

    TextArea();

    // Whoever changes one of these calls refresh() afterwards.
    Look look;
    Editor editor;
    void refresh(); // Also scrolls to the caret.

    bool isEditing() const { return isEditing_; }
    void setEditing(bool editing);

    // What the input method is putting together: shown at the caret, but not part of the text.
    bool isComposing() const { return !composition_.isEmpty(); }
    void setComposition(const QString &text, int caret);
    void cancelComposition();

    QString shownText() const; // With the composition; dots if it is secure.
    double textHeight() const; // With the inset.
    QRectF caretFrame() const;

    int placeAt(QPointF point) const;
    int placeInLine(int linesDown, double x) const; // Counted from the caret's line.

    QStringList readableTexts() const override;

private:
    void didResize(QSizeF) override { refresh(); }
    void didMove() override { requestPaint(); }
    Painting painting() const override { return { .isBlank = readableTexts().isEmpty() }; }
    void paint(QPainter &painter, QSizeF size) override;

    bool gestureShouldBegin(Gesture &) override { return !isEditing_; } // Then a drag selects; the wheel scrolls.
    bool keepsTouchFrom(const Gesture &gesture) const override;
    void touchBegan(const Touch &touch) override;
    void touchMoved(const Touch &touch) override;
    void touchEnded(const Touch &touch) override;

    QRectF textBox() const;
    const graphics::TextLayout &textLayout() const;
    QPointF origin() const;
    int shownIndex(int place) const;
    void scrollToCaret();
    void showCaret();

    const Ref<View> caret_ = make<View>();
    mutable std::optional<graphics::TextLayout> layout_;
    QString composition_;
    int compositionCaret_ = 0;
    bool isEditing_ = false;
    bool fingerSelects_ = false;
};

}
