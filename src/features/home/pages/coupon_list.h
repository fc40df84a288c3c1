#pragma once

#include "features/home/pages/further_pages.h"
#include "ui/tables/table_view.h"

// The gift coupons of a CMS page, a picture each. A tap opens the products that the coupon is good for.
class CouponList : public ui::TableView, public ui::TableDataSource {
public:
    CouponList(const Records<FulisheProductList> &firstPage, const QString &pageId);

private:
    void append(const FulisheProductList &coupons, const Ref<View> &footer);

    int numberOfRows(TableView &, int) override { return coupons_.size(); }
    double heightForRow(TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(TableView &, ui::IndexPath path) override;
    void didSelectRow(TableView &, ui::IndexPath path) override;

    Records<FulisheProductListInfo> coupons_;
    const Ref<FurtherPages<FulisheProductList>> furtherPages_;
};
