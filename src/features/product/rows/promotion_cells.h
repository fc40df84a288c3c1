#pragma once

#include "core/session/server_clock.h"
#include "features/product/rows/single_product_base_cell.h"

class VLStyleLabel;
struct ProductV2;
struct PromoModelV2;
struct ShopPromoV2;

class ShopPromotionCell : public SingleProductBaseCell {
public:
    explicit ShopPromotionCell(const ShopPromoV2 &promotion);
};

class PromotionCell : public SingleProductBaseCell {
public:
    PromotionCell(const PromoModelV2 &promotion, const QString &giftId); // Names that gift, if it is one of its own.
};

// The gifts that come along with a product.
class GiftPromotionCell : public SingleProductBaseCell {
public:
    explicit GiftPromotionCell(const PromoModelV2 &promotion);
};

// How long an outlet product is still on sale, by the server's clock. Without that, it doesn't say.
class SorvaneCell : public SingleProductBaseCell {
public:
    explicit SorvaneCell(const ProductV2 &product);
    ~SorvaneCell() override;

private:
    void startCountDown(double serverTime);
    void update();

    const QDateTime endDate_;
    const Ref<VLStyleLabel> countDownLabel_;
    ServerClock clock_;
    Timer tick_;
};
