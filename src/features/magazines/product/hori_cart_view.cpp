/*
 * Shows a product's attribute values as rows of buttons above a cart button, and turns the choice
 * into an item id. A tap on a value goes through choose() into the selection, whose states then
 * decide the look of the buttons. The cart button only calls the given action with this view, and
 * the receiver asks missingName() and then itemId().
 */
#include "features/magazines/product/hori_cart_view.h"

#include "kit/controls/styled_buttons.h"
#include "kit/view_parts.h"

// The variants, with values only for the attributes that are to have buttons.
static Shared<ProductAttr> withButtons(const Shared<ProductAttr> &sent)
{
    const qint64 count = integerOf(sent->attr_count);
    // The values stay if two attributes are counted, or if one is and at most one list is filled.
    // One counted with both lists filled, or a count of zero, gets no buttons.
    if (!sent || count == 2 || (count == 1 && (sent->attr1.isEmpty() || sent->attr2.isEmpty())))
        return sent;
    // Clears a copy, so the product that was sent keeps its values.
    const auto variants = Shared<ProductAttr>::create(*sent);
    variants.edit().attr1.clear();
    variants.edit().attr2.clear();
    return variants;
}

static ui::Image groundOf(VariantSelection::State state)
{
    using enum VariantSelection::State;
    return state == Selected ? "btnAttr2_1" : state == Unavailable ? "btnAttr0_1" : "btnAttr1_1";
}

HoriCartView::HoriCartView(const ProductV2 &product, Action<const HoriCartView &> cartBtnPressed)
    : productId_(product.productInfoNew->product_id)
    , variants_(withButtons(product.productAttr))
    , selection_(variants_)
{
    double top = 0;
    for (const Attribute attribute : VariantSelection::Attributes)
        top = addAttribute(attribute, top);

    const QString stock = product.productInfoNew->stockInfo->stock_status;
    // A null stock status counts as in stock.
    const bool isSoldOut = !stock.isNull() && integerOf(stock) == 0;
    auto &cartButton = add(make<ui::Button>(QRectF(20, top + 20, 144, 44)));
    cartButton.setImage(isSoldOut ? "stockout" : "gouwuche");
    cartButton.setEnabled(!isSoldOut);
    cartButton.on(ui::Tapped, { this, [this, cartBtnPressed] { cartBtnPressed(*this); } });
    setSize({ 225, cartButton.frame().bottom() });
}

QString HoriCartView::nameOf(Attribute attribute) const
{
    return attribute == Attribute::Color ? firstAttributeName(*variants_) : secondAttributeName(*variants_);
}

double HoriCartView::addAttribute(Attribute attribute, double top)
{
    constexpr int InRow = 3;
    const QStringList &values = selection_.values(attribute);
    // Takes no room, so what follows moves up.
    if (values.isEmpty())
        return top;
    addLabel(*this, { 20, top + 5, 205, 14 }, nameOf(attribute), 12, MagazineBrown);
    for (int index = 0; index < values.size(); ++index) {
        // Three in a row: with top 0, index 4 lands at x 90 and y 61, and the next top is 90.
        const QRectF frame(20 + 70 * (index % InRow), top + 24 + 37 * (index / InRow), 65, 30);
        const auto tapped = [this, attribute, value = values[index]] { choose(attribute, value); };
        buttons_[attribute].append(&add(UIFactory::superNewButtonWithTitle(
            values[index], { this, tapped }, frame, "btnAttr1_1", "btnAttr2_1", UIFactory::TitleColor::Dark)));
    }
    return buttons_[attribute].last()->y() + 29;
}

void HoriCartView::choose(Attribute attribute, const QString &value)
{
    selection_.choose(attribute, value);
    for (const Attribute each : VariantSelection::Attributes) {
        // The title is the key to the state, so it has to stay the value itself. Both attributes
        // are repainted, as a choice in one may bear on the other.
        for (const auto &button : buttons_[each])
            button->setBackgroundImage(groundOf(selection_.state(each, button->title())));
    }
}

QString HoriCartView::missingName() const
{
    for (const Attribute attribute : VariantSelection::Attributes) {
        const auto isChosen = [&](const QString &value) {
            return selection_.state(attribute, value) == VariantSelection::State::Selected;
        };
        if (!buttons_[attribute].isEmpty() && std::ranges::none_of(selection_.values(attribute), isChosen))
            return nameOf(attribute);
    }
    return {};
}

QString HoriCartView::itemId() const
{
    if (!variants_)
        return productId_;
    // Several variants without buttons leave nothing to tell them apart by, so no id is given
    // rather than a wrong one.
    const bool isGuess
        = variants_->product.size() > 1 && std::ranges::all_of(buttons_, &QList<Ref<ui::Button>>::isEmpty);
    return isGuess ? QString() : selection_.match()->itemid;
}
