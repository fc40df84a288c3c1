#pragma once

#include "kit/dialogs/choice.h"
#include "kit/overlays/effect_view.h"
#include "ui/controls/button.h"

// What alerts and action sheets share: a panel over the blurred window, whose buttons act once and then close it.
class Dialog : public Overlay {
public:
    // Runs once no dialog is in the window, not even a fading one, and no screen moves: now, or in the order of these
    // calls.
    static void whenWindowIsFree(const Action<> &then);
    // Unanswered, also those that still wait: they were for somebody who has gone.
    static void closeAll();

protected:
    static constexpr double RowHeight = 44;

    Dialog();

    void open(Action<> makeWay); // For the window's cover().
    void close();
    virtual void animateIn() = 0;
    virtual void animateOut() = 0; // Ends with leaving the window.

    ui::View &panel() { return *panel_; }
    ui::Button &addButton(const Choice &choice, QRectF frame, double fontSize);
    static void addSeparator(ui::View &view, QRectF frame);

private:
    void didChangeWindow() override;
    void choose(const Action<> &action);

    const Ref<ui::View> panel_ = make<ui::View>();
    Ref<VLEffectView> effect_; // Only while it is open.
};
