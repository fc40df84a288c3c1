#pragma once

#include "ui/scrolling/scroll_view.h"

// The intro before the wheel: two pictures side by side. No launch shows it at present.
class VLIntroView : public ui::View, public ui::ScrollDelegate {
public:
    VLIntroView(QRectF frame, Action<> finished); // By the button on the second page, or by pulling past an end.

private:
    void didEndDragging(ui::ScrollView &pager, bool) override;

    const Action<> finished_;
};

// A bar that fills as a pager moves on.
class VLPageControl : public ui::View {
public:
    explicit VLPageControl(QRectF frame);
    void fixControlPosition(const ui::ScrollView &pager); // Spare.

private:
    const Ref<ui::View> bar_;
};
