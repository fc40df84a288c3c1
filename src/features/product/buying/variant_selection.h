#pragma once

#include "services/product/product_page.h"

#include <array>

// The values that the customer has chosen for a product's two attributes, and the variant that they name.
class VariantSelection {
public:
    enum Attribute { Color, Size }; // Whatever the product calls them.
    static constexpr Attribute Attributes[] = { Color, Size };

    enum class State { Normal, Selected, Unavailable };

    explicit VariantSelection(const Shared<ProductAttr> &variants);

    const QStringList &values(Attribute attribute) const;
    State state(Attribute attribute, const QString &value) const;

    // Also an unavailable one. If the other attribute's value doesn't go with it, that is given up.
    void choose(Attribute attribute, const QString &value);

    QStringList missingNames() const; // Of the attributes that are still to be chosen.
    QString text() const;
    Shared<ProductAttrProduct> match() const; // While the size is missing, the first of that colour. May be none.

private:
    Shared<ProductAttr> variants_;
    std::array<QString, 2> chosen_;
    std::array<QStringList, 2> unavailable_;
};

QString firstAttributeName(const ProductAttr &variants);
QString secondAttributeName(const ProductAttr &variants);
QString choiceText(const ProductAttr &variants, const QString &color, const QString &size); // "颜色:红 尺码:M"
QString variantPriceText(const ProductAttrProduct &variant); // "¥ 59.90"
