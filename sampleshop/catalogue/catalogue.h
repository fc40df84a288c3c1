#pragma once

#include "sampleshop/catalogue/product.h"
#include "sampleshop/json_fwd.h"

#include <QHash>
#include <deque>
#include <optional>

namespace sampleshop {

// What is on sale, in the order of the data files. Nothing changes it, so pointers into it are good for ever.
class Catalogue {
public:
    Catalogue();
    Q_DISABLE_COPY_MOVE(Catalogue)

    // Null or nothing for what doesn't exist.
    std::optional<Item> findItem(Id id) const;
    const Category *findCategory(Id id) const;
    const Category *findCategory(const QString &key) const;
    const Category *findCategoryByPath(QString path) const; // Clients may fill it up: "01.00.00.00".
    const Seller *findSeller(Id id) const;

    Item item(Id id) const; // For ids from the shop's own data and state. Throws if there is none.
    QList<const Category *> categoriesIn(const Category *parent) const; // Null gives the top ones.
    QList<const Product *> productsIn(const Category &category) const;

    std::deque<Category> categories;
    std::deque<Brand> brands;
    std::deque<Seller> sellers;
    std::deque<Product> products;

private:
    void addCategory(const Json &line);
    void addProduct(const Json &line);
    const Brand &brandNamed(const QString &name);

    QHash<Id, Product *> productsById_;
};

const Catalogue &catalogue(); // Read on first use, once for all shops of a process. Safe on any thread.

}
