/*
 * Tracks which value is chosen for each of two attributes and which values of the one don't go
 * with the choice in the other. choose() is the only method that changes this state; the others
 * derive states, missing names, a text or a variant from it. The free functions turn a variant or
 * a pair of values into text and need no selection.
 */
#include "features/product/buying/variant_selection.h"

#include "core/support/data.h"
#include "core/support/money.h"

VariantSelection::VariantSelection(const Shared<ProductAttr> &variants)
    : variants_(variants)
{
}

const QStringList &VariantSelection::values(Attribute attribute) const
{
    return attribute == Color ? variants_->attr1 : variants_->attr2;
}

VariantSelection::State VariantSelection::state(Attribute attribute, const QString &value) const
{
    // An empty choice means that nothing is chosen yet, so an empty value must not count as
    // selected.
    if (!value.isEmpty() && value == chosen_[attribute])
        return State::Selected;
    return unavailable_[attribute].contains(value) ? State::Unavailable : State::Normal;
}

void VariantSelection::choose(Attribute attribute, const QString &value)
{
    const Attribute other = attribute == Color ? Size : Color;
    // The values of the other attribute that exist together with this one. If red comes in S and M
    // out of S, M and L, choosing red makes L unavailable and gives up a chosen L. A value without
    // an entry makes all of the other attribute unavailable.
    const QStringList offered = (attribute == Color ? variants_->attr1_array : variants_->attr2_array).value(value);

    chosen_[attribute] = value;
    // The attribute just chosen is opened up again, so the customer can move to any of its values.
    unavailable_[attribute].clear();
    unavailable_[other] = values(other);
    unavailable_[other].removeIf([&](const QString &candidate) { return offered.contains(candidate); });
    if (!offered.contains(chosen_[other]))
        chosen_[other].clear();
}

QStringList VariantSelection::missingNames() const
{
    // With a count of two or more, both attributes must be chosen, even one that lists no values.
    // Otherwise only an attribute with values is asked for.
    const bool needsBoth = integerOf(variants_->attr_count) >= 2;
    QStringList names;
    for (const Attribute attribute : Attributes) {
        if (chosen_[attribute].isEmpty() && (needsBoth || !values(attribute).isEmpty()))
            names.append(attribute == Color ? firstAttributeName(*variants_) : secondAttributeName(*variants_));
    }
    return names;
}

QString VariantSelection::text() const
{
    return choiceText(*variants_, chosen_[Color], chosen_[Size]);
}

Shared<ProductAttrProduct> VariantSelection::match() const
{
    for (const auto &variant : variants_->product) {
        // The two tests differ: an unchosen size is ignored, but an unchosen colour has to equal
        // the variant's own. A size alone therefore doesn't find a variant that has a colour.
        const bool hasColor = values(Color).isEmpty() || variant->color == chosen_[Color];
        const bool hasSize = chosen_[Size].isEmpty() || variant->itemSize == chosen_[Size];
        if (hasColor && hasSize)
            return variant;
    }
    return {};
}

QString firstAttributeName(const ProductAttr &variants)
{
    return VLFunction::checkStringValid(variants.attr1_name) ? variants.attr1_name : QString("颜色");
}

QString secondAttributeName(const ProductAttr &variants)
{
    return VLFunction::checkStringValid(variants.attr2_name) ? variants.attr2_name : QString("尺码");
}

QString choiceText(const ProductAttr &variants, const QString &color, const QString &size)
{
    QStringList parts;
    if (!color.isEmpty())
        parts.append(firstAttributeName(variants) + ":" + color);
    if (!size.isEmpty())
        parts.append(secondAttributeName(variants) + ":" + size);
    return parts.join(' ');
}

static QString shownPrice(const ProductAttrProduct &variant)
{
    // The variant itself names the price to show. An unknown or empty name falls back to
    // OriginalPrice.
    if (variant.show_price_name == "item_mobile_exclusive_price")
        return variant.item_mobile_exclusive_price;
    if (variant.show_price_name == "salePrice")
        return variant.salePrice;
    return variant.show_price_name == "promoPrice" ? variant.promoPrice : variant.OriginalPrice;
}

QString variantPriceText(const ProductAttrProduct &variant)
{
    return moneyText(Money::fromYuan(shownPrice(variant)), Yuan::Spaced);
}
