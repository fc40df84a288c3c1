#pragma once

#include "base/action.h"
#include "kit/overlays/overlay.h"

// Covers a view while its data loads, and after a failure until the customer taps to try again. A host has one.
class VLLoadingView : public Overlay {
public:
    enum class Type { Spinner = 0, Reload = 1, Caption = 2, NoNetwork = 3, Busy = 4 };
    enum class Ground { Transparent, Opaque };

    // These leave a cover that is already there; the first changes its ground.
    static void showFromView(ui::View &host, Ground ground = Ground::Transparent);
    static void showFromView(ui::View &host, const QString &text); // In a dark box.

    // These replace it. A tap brings a spinner and calls `retry`, once.
    static void showReloadFromView(ui::View &host, Action<> retry); // One line, without a ground.
    static void showView(ui::View &host, Type type, Action<> retry);
    static void showFailure(ui::View &host, int errorCode, Action<> retry); // NoNetwork or Busy, as the code says.

    static void closeFromView(ui::View &host);

    VLLoadingView(Type type, Ground ground, const QString &caption, Action<> retry);

private:
    static Ref<VLLoadingView> coverOf(const ui::View &host);
    bool isWaiting() const { return type_ == Type::Spinner || type_ == Type::Caption; }
    void cover(ui::View &host);
    void setGround(Ground ground);

    void layout() override;
    void superviewDidResize() override;
    void superviewDidScroll() override;
    void didTap(QPointF) override;

    Type type_;
    const Action<> retry_;
    const Ref<ui::View> content_;
};
