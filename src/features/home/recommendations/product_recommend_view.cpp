/*
 * Lays a product card over the window and reports what is tapped on it. The static methods keep no
 * pointer to the card but look for it among the window's overlays, so callers need no reference
 * either. A tap goes through choose(), which closes the card unless it was a wish and then calls
 * the action given at the start. The delay, a tap and closeView() all end in close().
 */
#include "features/home/recommendations/product_recommend_view.h"

#include "core/images/image_view.h"
#include "core/support/data.h"
#include "kit/labels/lined_labels.h"
#include "kit/overlays/overlay.h"
#include "kit/palette.h"
#include "kit/products/price_text.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

static constexpr QSizeF CardSize(300, 80);
static constexpr double Margin = 10;
static constexpr double TabBarHeight = 49;

void VLProductRecommendView::showProductRecommend(
    const CommonProduct &product, double closeAfterDelay, Action<Choice> chosen)
{
    closeView();
    auto &card = ui::window().hover(make<VLProductRecommendView>(product, std::move(chosen)));
    // In a window 568 high: 568 - 49 - 10 - 80 = 429, so the card ends at 509, 10 above the tab
    // bar.
    card.setY(ui::window().height() - TabBarHeight - Margin - card.height());
    fadeIn(card);
    after(closeAfterDelay, { &card, &VLProductRecommendView::close });
}

void VLProductRecommendView::closeView()
{
    for (const auto &card : overlaysOn<VLProductRecommendView>(ui::window()))
        card->close();
}

void VLProductRecommendView::changeColllectState()
{
    for (const auto &card : overlaysOn<VLProductRecommendView>(ui::window()))
        card->wishButton_->setSelected(true);
}

VLProductRecommendView::VLProductRecommendView(const CommonProduct &product, Action<Choice> chosen)
    : Control({ QPointF(Margin, 0), CardSize })
    , chosen_(std::move(chosen))
{
    setBackground(Palette::white);
    setRadius(4);
    setBorder(0.5, Palette::line);
    setShadow({ { 0, 2 }, 0.25, 6 });
    on(ui::Tapped, { this, [this] { choose(Choice::Open); } });

    add(make<VLImageView>(QRectF(8, 8, 64, 64))).setImageURL(product.img_url);
    add(make<ui::Label>(QRectF(82, 9, 180, 36), product.name, 14, Palette::ink)).setLines(2);
    addPrices(product);

    // The two buttons share the right edge: this one takes the upper 40 points of the 80,
    // wishButton_ the lower 40.
    auto &closeButton = add(make<ui::Button>(QRectF(260, 0, 40, 40)));
    closeButton.setImage("tan");
    ui::Keys::setRole(closeButton, ui::Keys::Role::Cancel);
    closeButton.on(ui::Tapped, { this, [this] { choose(Choice::Close); } });

    add(wishButton_).setImage("icon_list_star_normal");
    for (const ui::State state : { ui::Selected, ui::SelectedHighlighted })
        wishButton_->setImage("icon_list_star_selected", state);
    wishButton_->setSelected(integerOf(product.is_wished) == 1);
    wishButton_->on(ui::Tapped, { this, [this] { choose(Choice::Wish); } });
}

void VLProductRecommendView::addPrices(const CommonProduct &product)
{
    auto &price = add(make<ui::Label>(QRectF(82, 51, 0, 20), priceText(product.price), ui::bold(15), Palette::red));
    // The label starts with no width and is fitted to its text, rounded up: 50.2 becomes 51, so
    // the price ends at 133 and the old price starts at 141.
    price.setWidth(std::ceil(textSize(price.text(), price.font()).width()));
    if (!VLFunction::checkStringValid(product.market_price))
        return;
    const QRectF frame(price.frame().right() + 8, 52, 80, 20);
    add(make<StrikeThroughLabel>(frame, priceText(product.market_price), 12, Palette::mid))
        .setStrikeThroughEnabled(true);
}

void VLProductRecommendView::choose(Choice choice)
{
    // chosen_ is still read after close(), so fading away must not destroy the card at once.
    if (choice != Choice::Wish)
        close();
    chosen_(choice);
}

void VLProductRecommendView::close()
{
    // A card that isn't interactive is already closing. Without this test the delay, running out
    // after a tap, would start the fade again.
    if (!isInteractive())
        return;
    setInteractive(false);
    fadeAway(*this);
}
