#pragma once

#include "core/images/image_view.h"
#include "services/wallet/yuanbao_records.h"
#include "ui/views/label.h"

// The items of the club's two grids.
namespace CateView {

// A coupon on offer, in one of six colour schemes.
class Card : public ui::View {
public:
    Card();
    void setProduct(const LQProductInfo2 &coupon, int position);

private:
    ui::ImageView &ticket_;
    ui::Label &faceValue_;
    ui::Label &typeMessage_;
    ui::Label &cost_;
    ui::Label &shopName_;
    ui::Label &validity_;
};

// A product that a coupon is good for.
class Tile : public ui::View {
public:
    Tile();
    void setPro(const ProductInfoNewV2 &product);

private:
    VLImageView &picture_;
    ui::Label &name_;
    ui::Label &price_;
};

}
