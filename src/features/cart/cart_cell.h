/*
 * Declares a row of the cart with the views that it is made of. They are created once with the row
 * and then hidden, moved or filled for whichever product it shows. The frames below are starting
 * values, and some of them change with the state.
 */
#pragma once

#include "core/images/image_view.h"
#include "features/cart/cart_parts.h"
#include "features/cart/cart_table_delegate.h"
#include "kit/palette.h"
#include "kit/tables/cell_swiped_container.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

// A product of the cart. A swipe uncovers two actions; in edit mode a stepper takes the place of its texts.
class VLCartCell : public ui::TableCell {
public:
    // What the product itself doesn't tell. The caller works it out anew for each call of
    // setViewWithProduct().
    struct State {
        bool isTicked;
        bool isEditing;
        bool isSwipedOpen;
        CartParts::Line line;
    };

    // Static, so that a row's height can be asked for without a cell.
    static double heightFor(const CommonProduct &product);

    VLCartCell();

    void setDelegate(Weak<CartTableDelegate> delegate) { delegate_ = std::move(delegate); }
    void setViewWithProduct(const Shared<CommonProduct> &product, const State &state); // The stepper changes it.
    void closeSwipe() { container_->setContainerEditing(false, ui::Animated::Yes); }

private:
    // The picture ends at 48 + 70 = 118, and ten more keep the texts off it.
    static constexpr double TextX = 128;

    void addSwipeActions();
    void addTexts();
    void showTexts(bool isAvailable, bool hasStepper);
    void showPrice(bool isAvailable, bool hasStepper);
    void stepProductCount(int by);
    void setHighlighted(bool highlighted) override;
    void setSelected(bool selected) override;
    void showPressed();

    // Weak, so a row doesn't keep its delegate alive.
    Weak<CartTableDelegate> delegate_;
    // Shared with whoever passed it in, so a step made here is seen there too.
    Shared<CommonProduct> product_;

    const Ref<VLCellSwipedContainer> container_ = make<VLCellSwipedContainer>(bounds());
    const Ref<View> face_ = make<View>(bounds());
    const Ref<VLCartSelectButton> selectBtn_ = make<VLCartSelectButton>(50, 20);
    const Ref<VLImageView> picture_ = make<VLImageView>(QRectF(48, 10, 70, 70));
    const Ref<ui::Label> labelName_ = make<ui::Label>(QRectF(TextX, 9, 145, 29), "", 12);
    // The badge and the price end on the same line: 40 + 18 = 43 + 15 = 58.
    const Ref<ui::ImageView> mobileExclusiveImgView_ = make<ui::ImageView>(QRectF(TextX, 40, 56, 18), "zhuanxiang");
    const Ref<ui::Label> labelPrice_ = make<ui::Label>(QRectF(TextX, 43, 125, 15), "", ui::bold(12));
    const Ref<ui::Label> variantLabel_ = make<ui::Label>(QRectF(TextX, 61, 180, 15), "", 12, Palette::mid);
    const Ref<ui::Label> changeLabel_ = make<ui::Label>(QRectF(TextX, 79, 180, 15), "", 12);
    const Ref<ui::Button> numButton_ = make<ui::Button>(QRectF(278, 27, 35, 35), "", 14);
    const Ref<ui::Button> minusButton_;
    const Ref<ui::Button> plusButton_;
    // Both lines exist in every row, and setViewWithProduct() leaves one of them visible.
    const Ref<View> fullLine_;
    const Ref<View> insetLine_;
};
