#pragma once

#include "base/action.h"
#include "features/product/rows/single_product_base_cell.h"

struct ProductInfoNewV2;
struct ProductV2;

// A product's name, and lines of small print below it. The row grows with each line.
class NamedCell : public SingleProductBaseCell {
protected:
    NamedCell(const QString &name, double nameWidth);

    double takeLine(); // Gives its middle.
    void addProvinces(const ProductInfoNewV2 &info, double textWidth);
    void addSevenDays(const ProductInfoNewV2 &info);
    void offerCopy(ui::Label &label); // After a long press.
};

class ProductNameCell : public NamedCell {
public:
    explicit ProductNameCell(const ProductInfoNewV2 &info);

private:
    void addPrices(const ProductInfoNewV2 &info);
};

class BookCell : public NamedCell {
public:
    BookCell(const ProductV2 &product, Action<> buyEBook);

private:
    void addPrices(const ProductInfoNewV2 &info);
    void addFact(const QString &caption, const QString &text);
    void addEBookButton(const ProductV2 &product, Action<> buyEBook);
};
