#pragma once

#include "graphics/text.h"
#include "ui/controls/control.h"

namespace ui {

using graphics::StyledText;

class Label;
class ScrollView;
class Spinner;

// Added to a scroll view, it says Changed when pulled far enough, and stays in sight above the content until ended.
class RefreshControl : public Control {
public:
    RefreshControl();
    ~RefreshControl() override;

    bool isRefreshing() const { return isRefreshing_; }
    void beginRefreshing(); // Doesn't say Changed, and doesn't scroll.
    void endRefreshing();
    void setTitle(const StyledText &title);
    void setTint(QColor color);

private:
    void layout() override;
    void willMoveTo(View *superview) override;
    void superviewDidResize() override;
    void superviewDidScroll() override;

    ScrollView *scrollView() const;
    void setHoldsOpen(bool holds);

    const Ref<Spinner> spinner_;
    const Ref<Label> title_;
    bool isRefreshing_ = false;
    bool holdsOpen_ = false;
    bool isSpent_ = false; // One pull refreshes once, however soon that ends.
};

}
