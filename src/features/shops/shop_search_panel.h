#pragma once

#include "base/clock.h"
#include "ui/entry/text_field.h"

// The field for a search in one shop, which slides in from the top of the window.
class ShopSearchPanel : public ui::View, public ui::TextDelegate {
public:
    static void show(Action<const QString &> search); // Hears the keyword as typed, once the panel has left.

    explicit ShopSearchPanel(Action<const QString &> search);

private:
    void didPressReturn(ui::TextField &) override;

    Action<const QString &> search_;
    Timer focusTimer_;
    const Ref<ui::TextField> field_ = make<ui::TextField>(QRectF(48, 33, 250, 20));
};
