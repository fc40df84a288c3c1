#pragma once

#include "services/product/common_product.h"
#include "ui/controls/button.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

class ProductItemView;

struct ProductItemViewDelegate {
    virtual ~ProductItemViewDelegate() = default;
    virtual void productItemViewDidSelected(ProductItemView &) {}
    virtual void productItemViewDidClickedFavorButton(ProductItemView &) {}
};

// A notice with a list of two texts: a product's id, and "1" if it has become a favourite or "0" if it has ceased to
// be.
inline constexpr auto favorFinishedNotice = "notification_favor_finished";

// A product as a card: picture with at most one mark in its corner, name, price and the heart of a favourite.
class ProductItemView : public ui::Control {
public:
    enum class Style { List, WishList }; // Among the favourites, neither heart nor advert mark shows.
    static constexpr QSizeF Size { 145, 209 };

    explicit ProductItemView(QPointF origin, Style style = Style::List);

    const Shared<CommonProduct> &info() const { return info_; }
    void setInfo(const Shared<CommonProduct> &product);
    bool favored() const { return favorButton_->isSelected(); }
    void setDelegate(Weak<ProductItemViewDelegate> delegate) { delegate_ = std::move(delegate); }

private:
    void didTap(QPointF) override;
    void favorButtonClicked();
    void favorDidFinish(const Value &news);
    void showPrice();
    void showCornerMark();

    const Style style_;
    Shared<CommonProduct> info_;
    Weak<ProductItemViewDelegate> delegate_;

    const Ref<ui::ImageView> picture_ = make<ui::ImageView>(QRectF(0, 0, 145, 145));
    const Ref<ui::Label> cornerMark_ = make<ui::Label>(QRectF(0, 130, 30, 15));
    const Ref<ui::ImageView> ebookBadge_ = make<ui::ImageView>(QRectF(129, 130, 16, 17), "ebook");
    const Ref<ui::Label> titleLabel_ = make<ui::Label>(QRectF(5, 148, 132, 34), "", 14, QColor(51, 51, 51));
    const Ref<ui::Label> priceLabel_ = make<ui::Label>(QRectF(5, 182, 100, 23), "", 15, QColor(254, 67, 76));
    const Ref<ui::Label> ownSaleMark_ = make<ui::Label>(QRectF(105, 185, 30, 18), "自营", 13, Qt::white);
    const Ref<ui::Button> favorButton_ = make<ui::Button>(QRectF(105, 179, 40, 30));
};
