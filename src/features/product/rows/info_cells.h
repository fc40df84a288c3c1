#pragma once

#include "features/product/rows/single_product_base_cell.h"
#include "kit/labels/style_label.h"
#include "ui/controls/button.h"

class Value;
struct ProductAttr;
struct ProductInfoNewV2;
struct ProductPageContent;
struct ProductV2;
struct ShopDSR;

bool hasReviews(const ProductPageContent &content); // Until they have come, as the product says.

// What the reviews come to.
class JudgementCell : public SingleProductBaseCell {
public:
    explicit JudgementCell(const ProductPageContent &page);
};

class RankCell : public SingleProductBaseCell {
public:
    explicit RankCell(const Value &rank);
};

class ColorAndSizeCell : public SingleProductBaseCell {
public:
    ColorAndSizeCell(const ProductAttr &attributes, const QString &choice, int quantity);
};

// Whether the product can be had in the chosen area, and when it would arrive.
class ExpressCell : public SingleProductBaseCell {
public:
    explicit ExpressCell(const ProductInfoNewV2 &info);
};

class ShopCell : public SingleProductBaseCell {
public:
    ShopCell(const QString &name, QList<qint64> services);
};

// A merchant's three ratings, each compared with those of the others.
class DSRCell : public SingleProductBaseCell {
public:
    explicit DSRCell(const ShopDSR &ratings);

private:
    void addRating(double x, const QString &caption, const QString &score, const QString &comparison);
};

// The page plans neither of the following rows.

// What the customer has chosen to buy together with the product.
class PartnerCell : public SingleProductBaseCell {
public:
    explicit PartnerCell(const QList<VLStyleLabel::Run> &partnerDescription);
};

// The offer to pay with the welfare club's currency.
class YuanBaoCell : public SingleProductBaseCell {
public:
    explicit YuanBaoCell(const ProductV2 &product);

    ui::Button &yuanbaoButton() const { return *yuanbaoButton_; }

private:
    const Ref<ui::Button> yuanbaoButton_ = make<ui::Button>(QRectF(Margin, 14, 290, 41));
};
