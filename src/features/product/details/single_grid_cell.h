#pragma once

#include "base/action.h"
#include "services/product/common_product.h"
#include "ui/tables/table_cell.h"

// Two products side by side, each with picture, name and price.
class SingleGridCell : public ui::TableCell {
public:
    static constexpr double Height = 215;
    static constexpr double Gap = 10; // Beside and above each product. Below the last row it is up to the list.
    static int rowsFor(const Records<CommonProduct> &products) { return (products.size() + 1) / 2; }

    enum class Ranks { Hidden, Shown };

    SingleGridCell();
    ~SingleGridCell() override;

    void bindProducts(const Records<CommonProduct> &all, int row, Ranks ranks = Ranks::Hidden);
    void onTap(Action<const CommonProduct &> tapped);

private:
    class Tile;

    QList<Ref<Tile>> tiles_;
};
