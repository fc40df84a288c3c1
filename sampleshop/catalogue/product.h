#pragma once

#include "sampleshop/units.h"

#include <QStringList>

namespace sampleshop {

struct Category {
    Id id = 0;
    QString key; // Its name in the data files.
    QString name;
    QString path; // Such as "01.03". Clients tell books, music and films apart by it.
    const Category *parent = nullptr;
    QString trait; // Of a top category: what its products can be filtered by, such as "面料".
    QStringList traitValues;
    QString banner; // The name of a picture; top categories have one.

    const Category &top() const { return parent ? *parent : *this; }
    bool liesIn(Id category) const { return id == category || top().id == category; }
};

struct Brand {
    Id id = 0;
    QString name;
};

// The shop itself, or one of the merchants.
struct Seller {
    static constexpr Id Own = 0;
    static constexpr Id Partner = 6666;

    Id id = 0;
    QString name;
    QString city;
    QString about;
    QString logo; // Names of pictures; merchants only.
    QString banner;
    bool hasWebHome = false;
};

// One colour in one size. Either may be empty.
struct Variant {
    static constexpr Id PerProduct = 100; // Product 1042 has the variants 104201, 104202 …

    Id id = 0;
    QString colour;
    QString size;
    QString family; // The colours of its picture.
    Fen surcharge = 0;
    int openingStock = 0;
};

// How many customers have said what, before the shop opened.
struct Ratings {
    int good = 0;
    int middling = 0;
    int bad = 0;

    int count() const { return good + middling + bad; }
    double score() const; // Up to 5, in halves.
};

struct Product {
    Id id = 0;
    QString name;
    const Category *category = nullptr;
    const Brand *brand = nullptr; // For books their publisher.
    const Seller *seller = nullptr;
    QString drawing;
    QString family;

    // For Pricing alone. All others ask for a quote.
    Fen listPrice = 0;
    Fen price = 0;
    Fen phonePrice = 0;
    bool hasMemberPrice = false;

    int openingStock = 0; // The world knows what is left.
    bool isPresale = false;
    bool isOutlet = false;

    QStringList colours;
    QStringList sizes;
    QString sizeName;
    QList<Variant> variants;

    QString author;
    Id ebook = 0; // Of a printed book: its electronic edition.
    Id paperBook = 0; // And the way back.

    Ratings ratings;
    int sold = 0;
    int wished = 0;
    int ageInDays = 0;

    bool isPublication() const { return !author.isEmpty(); } // Books, music and films.
    bool isEbook() const { return category->key == "books-ebook"; }
    QString shortTitle() const; // What fits on a cover.
    QString isbn() const; // Empty unless it is a publication.
    QStringList traitValues() const;
    QStringList description() const; // Sentences.
};

// What an id names: a product as a whole, or one of its variants.
struct Item {
    Item(const Product &product, const Variant *variant = nullptr)
        : product(&product)
        , variant(variant)
    {
    }

    Id id() const { return variant ? variant->id : product->id; }
    bool needsChoice() const { return !variant && !product->variants.isEmpty(); }
    QList<Item> choices() const; // What can be bought of it: its variants, or itself.

    const Product *product;
    const Variant *variant;
};

}
