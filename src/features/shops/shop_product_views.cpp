/*
 * Builds the sort bar and the product row of a shop's list. A tap on a tab moves the red mark
 * through choose and then hands the tab's key to the action given by the owner. The row creates
 * its views once, and setCellData refills them for each product.
 */
#include "features/shops/shop_product_views.h"

#include "kit/products/price_text.h"
#include "kit/view_parts.h"

SortTabView::SortTabView(Action<const QString &> didSelectSort)
    : View({ 0, 0, 320, 39 })
{
    static constexpr struct {
        const char *title;
        const char *key;
    } Sorts[] = { { "销量", FirstSort }, { "价格", "price" }, { "折扣", "discount" }, { "好评", "rank" },
        { "最新", "time" } };

    addBox(*this, bounds(), Palette::white).setAlpha(0.95);
    addBox(*this, { 0, slideMark_->y(), width(), slideMark_->height() }, Palette::grey(230));
    add(slideMark_).setBackground(Palette::red);
    for (const auto &sort : Sorts) {
        // Taken before the tab is appended, so it is the tab's own position: the buttons start at
        // 7, 71, 135, 199 and 263.
        const int index = tabs_.size();
        auto &tab = add(make<ui::Button>(QRectF(7 + slideMark_->width() * index, 7, 50, 30), sort.title, 14));
        tab.setTitleColor(Palette::mid);
        tab.setTitleColor(Palette::ink, ui::Highlighted);
        tab.setTitleColor(Palette::ink, ui::Disabled);
        tab.setTitleInset({ 0, -2, 0, 2 });
        // The index and key are captured by value, because the tap comes long after the loop has
        // ended.
        const auto select = [this, index, didSelectSort, key = QString(sort.key)] {
            ui::animate(0.25, [&] { choose(index); });
            didSelectSort(key);
        };
        tab.on(ui::Tapped, { this, select });
        tabs_.append(&tab);
    }
    // Marks the first tab without calling didSelectSort, so the owner has to start with FirstSort
    // by itself.
    choose(0);
}

void SortTabView::choose(int index)
{
    // The chosen tab is disabled, so a second tap on it can't ask for the same order again. Its
    // title then takes the Disabled colour.
    for (const Ref<ui::Button> &tab : tabs_)
        tab->setEnabled(tab != tabs_[index]);
    slideMark_->setX(slideMark_->width() * index);
}

ShopProductCell::ShopProductCell()
{
    setBackground(Palette::page);
    content().add(picture_).setBShowSpinner(true);
    picture_->setInteractive(false);
    content().add(nameLabel_).setLines(2);
    content().add(priceLabel_);
    content().add(stars_);
    content().add(reviewCountLabel_);
    UIFactory::addLine(content(), Height);
}

// Each view is set on every call, if need be to an empty text, or a reused cell would show parts
// of its former product. A null review count leaves the label empty, while "0" shows as "(0)".
void ShopProductCell::setCellData(const Shared<Storeproduct> &product)
{
    const bool hasPrice = product->rangePrice || !product->price.isEmpty();
    const QString &reviews = product->total_review_count;
    picture_->startLoading(product->image_url);
    nameLabel_->setText(product->product_name);
    priceLabel_->setText(hasPrice ? priceText(product->price, product->rangePrice) : QString());
    stars_->setStarPoint(product->score.isNull() ? CMSStarView::NoRating : realOf(product->score));
    reviewCountLabel_->setText(reviews.isNull() ? QString() : QString("(%1)").arg(integerOf(reviews)));
}
