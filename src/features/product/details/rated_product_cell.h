#pragma once

#include "core/images/image_view.h"
#include "kit/controls/star_views.h"
#include "kit/palette.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

// A row of an author's works or of the browse history. Each of the two words price and count in its own way.
class RatedProductCell : public ui::TableCell {
public:
    static constexpr double Height = 110;

    struct Shown {
        QString imageUrl;
        QString name;
        QString price;
        int fullStars;
        bool hasHalfStar;
        QString reviewCount;
    };

    RatedProductCell();
    void bind(const Shown &product);

private:
    const Ref<VLImageView> imgCover_ = make<VLImageView>(QRectF(15, 15, 80, 80));
    const Ref<ui::Label> nameLabel_ = make<ui::Label>(QRectF(105, 15, 200, 40), "", 14, Palette::ink);
    const Ref<ui::Label> priceLabel_ = make<ui::Label>(QRectF(103, 60, 200, 16), "", 14, Palette::red);
    const Ref<StarsView> starsView_ = make<StarsView>(QRectF(105, 85, 0, 0));
    const Ref<ui::Label> reviewCountLabel_ = make<ui::Label>(QRectF(169, 82, 100, 16), "", 14, Palette::mid);
};
