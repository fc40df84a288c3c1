/*
 * Derives the allowed quantities from a product's promotions and keeps a number field with two
 * step buttons within them. Steps, and typed text that would break a limit, go through request(),
 * which corrects the number and explains the correction. Accepted edits and corrections both end
 * in didChangeText(), the one place that calls didChange_. The raw text may be below the minimum
 * for a while, so code that needs a valid number asks quantity().
 */
#include "features/product/buying/text_field.h"

#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "services/product/product_page.h"

static constexpr double StepButtonWidth = 30;
static constexpr double BorderWidth = 0.5;
static constexpr QColor BorderColor = Palette::grey(222);

QuantityLimits QuantityLimits::of(const ProductV2 &product)
{
    // Gives the first promotion in the product's own order whose type is in the list, so the order
    // of `types` doesn't matter.
    const auto firstOfType = [&](const QStringList &types) -> Shared<PromoModelV2> {
        for (const auto &promotion : product.productInfoNew->promo_models) {
            if (types.contains(promotion->promotion_type))
                return promotion;
        }
        return {};
    };

    QuantityLimits limits;
    // Clamped as a 64-bit number before it is narrowed to int, so a huge value can't wrap around.
    // A value of 0 gives 1.
    limits.least = std::clamp<qint64>(integerOf(firstOfType({ "51" })->min_buy_n), limits.least, limits.most);
    // A number below 1 sets no limit. One below the minimum is raised to it: a minimum of 3 and a
    // limit of 2 allow exactly 3.
    if (const qint64 most = integerOf(firstOfType({ "102", "5" })->limit_buy_num); most >= 1)
        limits.most = std::clamp<qint64>(most, limits.least, limits.most);
    return limits;
}

VLTextField::VLTextField(QRectF frame, QuantityLimits limits, Action<int> didChange)
    : View(frame)
    , limits_(limits)
    , didChange_(didChange)
{
    setBackground(Palette::page);
    setBorder(BorderWidth, BorderColor);

    add(field_).setFrame(bounds() - QMarginsF(StepButtonWidth, 0, StepButtonWidth, 0));
    field_->setFont(graphics::bold(18));
    field_->setTextColor(Palette::mid);
    field_->setAlignment(Qt::AlignCenter);
    field_->setKeys(ui::TextField::Keys::Digits);
    field_->setPlaceholder(QString::number(limits.least));
    field_->setDelegate(this);

    addStepButton(minusButton_, 0, "cart_minus_icon");
    addStepButton(plusButton_, width() - StepButtonWidth, "cart_plus_icon");
    minusButton_->setImage(ui::Image::solid(Palette::soft, { 13, 1.5 }), ui::Disabled);
    minusButton_->on(ui::Tapped, { this, [this] { step(-1); } });
    plusButton_->on(ui::TouchDown, { this, [this] { step(1); } });
    setQuantity(limits.least);
}

void VLTextField::addStepButton(const Ref<ui::Button> &button, double x, const ui::Image &image)
{
    add(button).setFrame({ x, 0, StepButtonWidth, height() });
    button->setBackground(Palette::white);
    button->setBorder(BorderWidth, BorderColor);
    button->setImage(image);
}

void VLTextField::setQuantity(int wanted)
{
    // An owner that echoes what it has just heard mustn't refill a field that the customer is emptying.
    if (field_->hasFocus() && wanted == quantity())
        return;
    field_->setText(QString::number(std::clamp(wanted, limits_.least, limits_.most)));
    updateMinusButton();
}

int VLTextField::quantity() const
{
    // With limits of 3 to 10, a text of "1" counts as 3.
    return std::clamp<qint64>(integerOf(field_->text()), limits_.least, limits_.most);
}

void VLTextField::updateMinusButton()
{
    minusButton_->setEnabled(quantity() > 1); // At a higher minimum it stays, to say why it does nothing.
}

void VLTextField::step(int by)
{
    // Starts from the raw text and not from quantity(). With a minimum of 3, a plus on "1" asks
    // for 2, and request() makes that 3 and says why.
    request(integerOf(field_->text()) + by);
}

// Takes the nearest number that is allowed, and says why if that is another one.
void VLTextField::request(qint64 wanted)
{
    if (wanted > limits_.most)
        VLToast::showToast(QString("该商品最多只能购买%1件").arg(limits_.most));
    else if (wanted < limits_.least && limits_.least > 1)
        VLToast::showToast(QString("该商品%1件起购").arg(limits_.least));
    field_->setText(QString::number(std::clamp<qint64>(wanted, limits_.least, limits_.most)));
    // Called by hand, because setting the text from code doesn't report a change. setQuantity()
    // relies on that to stay silent.
    didChangeText(*field_);
}

bool VLTextField::shouldChangeText(ui::TextField &, int from, int length, const QString &replacement)
{
    // Works out on a copy what the text would become.
    const qint64 wanted = integerOf(field_->text().replace(from, length, replacement));
    // Deleting always passes, or a number could never be cleared to type another.
    if (replacement.isEmpty() || (wanted >= limits_.least && wanted <= limits_.most))
        return true;
    request(wanted);
    // request() has already written the corrected number, so the keystroke must not be added to
    // it. With a limit of 5, typing 2 after "1" would make 12, and the field shows 5.
    return false;
}

void VLTextField::didChangeText(ui::TextField &)
{
    updateMinusButton();
    didChange_(quantity());
}

void VLTextField::didEndEditing(ui::TextField &)
{
    field_->setText(QString::number(quantity())); // The owner has heard this number already.
}
