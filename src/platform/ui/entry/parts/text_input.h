#pragma once

#include "ui/entry/focus.h"
#include "ui/entry/parts/text_area.h"

namespace ui {

// Turns keys and the input method into moves of an area's caret, and into changes that it proposes to the field.
class TextInput : public Object, public KeyTarget {
public:
    struct Listener {
        Action<Editor::Change> change;
        Action<> returnPressed;
        Action<> focusLost;
    };

    TextInput(const Ref<TextArea> &area, const Listener &listener);

    void setHints(Qt::InputMethodHints hints) { hints_ = hints; }

private:
    void keyEvent(QKeyEvent &event) override;
    void inputMethodEvent(QInputMethodEvent &event) override;
    QVariant inputMethodQuery(Qt::InputMethodQuery query) override;
    bool isComposing() const override { return area_->isComposing(); }
    void didLoseFocus() override { listener_.focusLost(); }
    const View *standsInFor() const override;

    bool moveCaret(const QKeyEvent &event);
    bool useClipboard(const QKeyEvent &event);
    Editor::Step stepFor(const QKeyEvent &event, bool backwards) const;

    const Ref<TextArea> area_;
    const Listener listener_;
    Qt::InputMethodHints hints_;
    std::optional<double> column_; // Where a run of moves up and down began: short lines on the way don't shift it.
};

}
