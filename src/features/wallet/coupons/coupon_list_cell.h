#pragma once

#include "services/wallet/yuanbao_records.h"
#include "ui/tables/table_cell.h"

inline constexpr QColor CouponRed { 255, 70, 70 };
inline constexpr QColor GiftCardOrange { 250, 100, 50 };

QString couponAmountText(const QString &amount); // With its sign, unless it is missing.
QString balanceText(const VLYBCardGift &card); // As the server wrote it, but nothing left is "￥0".

class CouponListView;

// A coupon or a gift card in four columns, grey unless it can be used.
class CouponListCell : public ui::TableCell {
public:
    CouponListCell();
    ~CouponListCell() override;

    void setVLYBCouponItem(const VLYBCouponItem &coupon);
    void setVLYBGiftCard(const VLYBCardGift &card);

private:
    const Ref<CouponListView> listView_;
};
