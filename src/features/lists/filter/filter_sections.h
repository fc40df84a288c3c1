#pragma once

#include "features/lists/filter/product_list_filter.h"
#include "services/search/product_filter.h"

struct VLFilter;

// A category, a brand, the value of an attribute or a province.
struct FilterOption {
    QString id;
    QString name;
    QString count = {}; // Of a category.
    int level = 0;
};

// One block of the filter panel. Each holds one choice at most, and that lies in the filter alone.
struct FilterSection {
    enum class Kind { Category, Brand, Price, Attribute, Province };

    Kind kind;
    QString title;
    QList<FilterOption> options = {};
    QString attId = {}; // Of an attribute.

    qsizetype chosenIndex(const VLProductFilter &filter) const; // -1: none.
    QString choiceText(const VLProductFilter &filter) const; // For the header of the collapsed section.
    void toggle(qsizetype index, VLProductFilter &filter) const; // Not for categories: they change all sections.
};

// An on/off condition below the sections.
struct FilterSwitch {
    QString title;
    QString VLProductFilter::*field = nullptr;

    static FilterSwitch named(const QString &key); // Blank for an unknown key.
};

QList<FilterOption> provinceOptions(const Value &provinces);

// In the order in which they are shown. What the reply lacks has no section.
QList<FilterSection> filterSections(
    const VLFilter &reply, const QList<FilterOption> &provinces, const VLProductFilter &filter);

// Back in the category with which the list was opened, with nothing chosen but keyword and sorting.
VLProductFilter clearedFilter(const VLProductFilter &filter, FilteredList list);
