#pragma once

#include "base/action.h"
#include "kit/overlays/overlay.h"
#include "ui/controls/button.h"

// A panel that rises from the bottom: "取消", a title and "完成" above an area for a picker. Either button closes it.
class CustomActionSheet : public Overlay {
public:
    CustomActionSheet(double height, const QString &title, Action<> done, Action<> cancelled = {});

    ui::View &toolView() const { return *toolView_; } // The caller's area.
    void show(); // Over the whole window.

private:
    ui::Button &addBarButton(const QString &title, double x, const Action<> &action);
    void close(const Action<> &action);

    const Action<> cancelled_;
    const Ref<View> panel_;
    const Ref<View> toolBar_;
    const Ref<View> toolView_;
    bool isOpen_ = false;
};
