#pragma once

#include "base/action.h"
#include "ui/controls/button.h"
#include "ui/entry/text_field.h"

#include <limits>

struct ProductV2;

// How many pieces may be bought at once, as the promotions say. 1 <= least <= most.
struct QuantityLimits {
    int least = 1;
    int most = std::numeric_limits<int>::max();

    static QuantityLimits of(const ProductV2 &product);
};

// The number of pieces, between a minus and a plus.
class VLTextField : public ui::View, public ui::TextDelegate {
public:
    // Starts at the least. `didChange` hears each step, keystroke and correction, and always a number within the
    // limits.
    VLTextField(QRectF frame, QuantityLimits limits, Action<int> didChange);

    void setQuantity(int quantity); // Tells nobody.

private:
    void addStepButton(const Ref<ui::Button> &button, double x, const ui::Image &image);
    void step(int by);
    void request(qint64 wanted);
    int quantity() const; // What the text counts as. While the customer deletes digits, it may read less.
    void updateMinusButton();

    bool shouldChangeText(ui::TextField &, int from, int length, const QString &replacement) override;
    void didChangeText(ui::TextField &) override;
    void didEndEditing(ui::TextField &) override;

    const QuantityLimits limits_;
    const Action<int> didChange_;
    const Ref<ui::TextField> field_ = make<ui::TextField>();
    const Ref<ui::Button> minusButton_ = make<ui::Button>();
    const Ref<ui::Button> plusButton_ = make<ui::Button>();
};
