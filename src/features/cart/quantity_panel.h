#pragma once

#include "base/action.h"
#include "kit/overlays/overlay.h"
#include "ui/entry/text_field.h"

// Dims the window and asks for a number of pieces, in a panel that lies on the keyboard.
class QuantityPanel : public Overlay, public ui::TextDelegate {
public:
    // `saved` hears digits without a leading zero, or "0". Anything else is dropped, as is a cancelled entry.
    static void showEditCountView(const QString &count, Action<const QString &> saved);
    static void hideEditCountView();

    QuantityPanel(const QString &count, Action<const QString &> saved);

private:
    Ref<View> makePanel();
    void stepProductCount(int by);
    void saveProductCount();
    void close();

    void didTap(QPointF) override { close(); }
    void didPressReturn(ui::TextField &) override { saveProductCount(); }

    Action<const QString &> saved_;
    const Ref<ui::TextField> countTextField_ = make<ui::TextField>(); // Never seen: it brings the keyboard.
    const Ref<ui::TextField> textField_ = make<ui::TextField>(QRectF(69.5, 70, 182, 35));
};
