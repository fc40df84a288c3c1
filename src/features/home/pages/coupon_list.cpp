/*
 * Lists coupons as one picture a row and loads further pages as the table needs them. Lists from
 * furtherPages_ go to append(), which extends coupons_, replaces the footer and reloads. A tap
 * pushes the product screen for the coupon's apply_id onto the top screen.
 */
#include "features/home/pages/coupon_list.h"

#include "core/images/image_view.h"
#include "kit/palette.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"

namespace {

struct CouponCell : ui::TableCell {
    static constexpr double Height = 102;

    CouponCell()
    {
        setBackground(Palette::clear);
        setSelectionColor(Palette::clear);
        content().add(picture);
    }

    // From 12 down, a height of 90 ends exactly at the cell's 102, so the gap between pictures is
    // the space above each.
    const Ref<VLImageView> picture = make<VLImageView>(QRectF(15, 12, 290, 90));
};

}

CouponList::CouponList(const Records<FulisheProductList> &firstPage, const QString &pageId)
    : furtherPages_(make<FurtherPages<FulisheProductList>>(
        pageId, Params(), FurtherPages<FulisheProductList>::Append(this, &CouponList::append)))
{
    setBackground(Palette::page);
    setSeparatorColor(Palette::clear);
    setDataSource(this);
    // Comes last, because showing the first page leads to append(), which reloads the table and
    // needs its data source.
    furtherPages_->start(*this, firstPage);
}

void CouponList::append(const FulisheProductList &coupons, const Ref<View> &footer)
{
    coupons_ += coupons.values;
    setFooterView(footer);
    reload();
}

double CouponList::heightForRow(TableView &, ui::IndexPath)
{
    return CouponCell::Height;
}

Ref<ui::TableCell> CouponList::cellForRow(TableView &, ui::IndexPath path)
{
    const auto cell = reuse<CouponCell>("coupon");
    cell->picture->setImageURL(elementAt(coupons_, path.row)->img_url);
    return cell;
}

void CouponList::didSelectRow(TableView &, ui::IndexPath path)
{
    deselectRow(path);
    VLUIUtils::topScreen()->push(screens().couponProducts(elementAt(coupons_, path.row)->apply_id));
}
