#pragma once

#include "base/value.h"
#include "cms/target.h"
#include "ui/views/view.h"

// A coupon, in one of six colours by its place among the tiles. A tap opens the products that it is good for.
class CMSCouponView : public ui::View {
public:
    CMSCouponView(QRectF frame, const Value &coupon, int tileIndex, const Weak<CMSTarget> &target);
};
