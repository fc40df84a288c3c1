#pragma once

#include "kit/products/search_result_product_cell.h"
#include "services/product/common_product.h"

// A product with its place. The first three places are in colour.
class RankedProductCell : public SearchResultProductCell {
public:
    RankedProductCell();
    void show(const CommonProduct &product, int rank); // From 1.

private:
    const Ref<ui::Label> rank_ = make<ui::Label>(QRectF(15, 10, 22, 20), "", ui::bold(12), Palette::white);
};

// One list of the index.
struct BangEntry {
    TEXT_FIELDS(type, name, img_url)
};

// A row of the index: the lists of one kind, as tiles under a heading.
class BangGroupCell : public ui::TableCell {
public:
    struct Group {
        QString titleCall;
        QColor color;
        Records<BangEntry> content;
        Action<const BangEntry &> chosen;
    };

    BangGroupCell();
    void setCellData(const Group &group);
};
