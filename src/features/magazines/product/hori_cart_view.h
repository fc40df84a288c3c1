#pragma once

#include "features/product/buying/variant_selection.h"
#include "ui/controls/button.h"

inline constexpr QColor MagazineBrown { 100, 35, 0 };

// The buttons for a product's colours and sizes, and the one for the cart. As high as they need.
class HoriCartView : public ui::View {
public:
    HoriCartView(const ProductV2 &product, Action<const HoriCartView &> cartBtnPressed);

    QString missingName() const; // Of the first attribute that has buttons but no choice. Null if there is none.
    QString itemId() const; // What the choice names. Empty if no variant is like that.

private:
    using Attribute = VariantSelection::Attribute;

    QString nameOf(Attribute attribute) const;
    double addAttribute(Attribute attribute, double top); // Gives the next top.
    void choose(Attribute attribute, const QString &value);

    const QString productId_;
    const Shared<ProductAttr> variants_;
    VariantSelection selection_;
    std::array<QList<Ref<ui::Button>>, 2> buttons_;
};
