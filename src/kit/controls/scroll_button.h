#pragma once

#include "ui/controls/button.h"
#include "ui/scrolling/scroll_view.h"

enum class ScrollButtonPosition { Between = 0, RightEnd = 1, LeftEnd = 2 };

struct VLScrollButtonDelegate {
    virtual ~VLScrollButtonDelegate() = default;

    virtual void scrollButtonChooseIndex(int /*index*/) {} // Also for the one that is chosen already.
    // After buttons were added, and after setScrollButtonFrame(). Buttons that fit are "between".
    virtual void scrollButtonsContentViewOverLoad(bool /*overflows*/, ScrollButtonPosition) {}
    virtual void scrollButtonsScrollToPosition(ScrollButtonPosition) {}
};

// A row of buttons that scrolls sideways. One of them may be chosen.
class VLScrollButton : public ui::View, public ui::ScrollDelegate {
public:
    enum class SelectionStyle { None = 0, Selected = 1, Disabled = 2 }; // The state of the chosen button.
    enum class Report { No, Yes };

    // A picture, or else words. What ends in "_sel" shows while it is pressed or chosen.
    struct Item {
        QString image_name = {};
        QString image_name_sel = {};
        QString title = {};
        QString title_sel = {};
        QColor title_color = {};
        QColor title_color_sel = {};
        ui::Font title_font = 15;
        QColor bg_color = {};
        QColor bg_color_sel = {};
    };

    struct Layout {
        int btn_width = 0;
        int btn_height = 0;
        int btn_blank_offset = 0; // Between two buttons.
        int btn_pos_offset_x = 0; // Before the first, and after the last.
        int btn_move_offset = 0; // The step of moveButtonsToLeft() and moveButtonsToRight().
    };

    explicit VLScrollButton(QRectF frame);

    void setDelegate(Weak<VLScrollButtonDelegate> delegate) { delegate_ = std::move(delegate); }
    void setSelectionSyle(SelectionStyle style) { selectionSyle_ = style; }
    void setScrollButtonFrame(QRectF frame); // Spare.
    ui::ScrollView &scrollView() const { return *scrollView_; }

    void addButtonsForItems(const QList<Item> &items, const Layout &layout); // Earlier buttons stay where they are.

    int selectedIndex() const { return selectedIndex_; } // −1 for none.
    void chooseButtonForIndex(int index, Report report);
    void clearChoose() { chooseButtonForIndex(-1, Report::No); } // Spare.

    void moveButtonsToLeft() { moveBy(-btnParams_.btn_move_offset); } // Spare.
    void moveButtonsToRight() { moveBy(btnParams_.btn_move_offset); }

private:
    void moveBy(double distance);
    ScrollButtonPosition scrollPosition() const;
    void checkContentPositionState();
    void didScroll(ui::ScrollView &) override { delegate_->scrollButtonsScrollToPosition(scrollPosition()); }

    const Ref<ui::ScrollView> scrollView_ = make<ui::ScrollView>(bounds());
    QList<Ref<ui::Button>> buttons_;
    Layout btnParams_;
    int selectedIndex_ = -1;
    SelectionStyle selectionSyle_ = SelectionStyle::None;
    Weak<VLScrollButtonDelegate> delegate_;
};
