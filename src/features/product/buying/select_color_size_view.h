#pragma once

#include "features/product/buying/buy_product_view.h"
#include "features/product/buying/variant_selection.h"

namespace ui {
class ImageView;
class Label;
class ScrollView;
}

class VLTextField;

// What the customer has chosen among a product's variants so far.
struct VariantChoice {
    QString itemId = {}; // Empty until the choice is complete.
    QString colorAndSize = {}; // "颜色:红 尺码:M"
    QString priceString = {};
};

// The panel in which a variant and its quantity are chosen. Its owner slides it in, and closes it once it is confirmed.
class SelectColorSizeView : public ui::View {
public:
    struct Actions {
        Action<const VariantChoice &> didChoose; // Also from the constructor, for an attribute with a single value.
        Action<int> didChangeQuantity;
        Action<EnterType> confirm; // Only with a complete choice.
    };

    SelectColorSizeView(const ProductV2 &product, const QString &priceString, const Actions &actions);
    ~SelectColorSizeView() override;

    void prepare(EnterType type, int quantity); // Before each showing. Looks at the region's stock anew.

private:
    using Attribute = VariantSelection::Attribute;

    // These take the top of their block, and give its bottom.
    double addPicture(double top);
    double addAttribute(Attribute attribute, double top);
    double addPriceAndQuantity(double top);
    void addCaption(const QString &text, QRectF frame);

    void choose(Attribute attribute, const QString &value);
    void showSelection();
    void confirm(EnterType type);
    void keyboardWillMove(const Value &move);

    const ProductV2 product_;
    const QString priceString_; // Until the choice is complete.
    const Actions actions_;
    VariantSelection selection_;

    const Ref<ui::ScrollView> mainScrollView_;
    const Ref<ui::ImageView> imagev_;
    std::array<QList<Ref<ui::Button>>, 2> valueButtons_;
    const Ref<ui::Label> priceLabel_;
    const Ref<VLTextField> quantityTextField_;
    const Ref<ui::Button> cartButton_;
    const Ref<ui::Button> confirmButton_;
};
