#pragma once

#include "base/action.h"
#include "ui/scrolling/scroll_view.h"

// The strip of pages. It slides aside to uncover a product, and a tap or a long drag asks for it to come back.
class MiniProductView : public ui::View {
public:
    explicit MiniProductView(Action<> productViewShouldCenter);

    ui::ScrollView &pages() const { return *pages_; }
    void setAside(bool isAside); // The pages stand still meanwhile.

private:
    bool isAside() const { return !pages_->isInteractive(); }
    void moveCentreTo(double x) { setPosition({ x, position().y() }); }
    void springBack();

    void touchBegan(const ui::Touch &touch) override { fingerX_ = touch.inWindow().x(); }
    void touchMoved(const ui::Touch &touch) override;
    void touchEnded(const ui::Touch &) override;
    void touchCancelled() override { springBack(); }

    const Action<> productViewShouldCenter_;
    const Ref<ui::ScrollView> pages_ = make<ui::ScrollView>(bounds());
    double fingerX_ = 0;
};
