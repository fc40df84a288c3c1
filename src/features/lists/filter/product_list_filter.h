#pragma once

#include "base/object.h"

struct VLProductFilter;

// Hears one of these when the customer confirms the filter panel, with the filter that holds from then on.
struct VLProductListFilterDelegate {
    virtual ~VLProductListFilterDelegate() = default;

    virtual void didFinishingSaveFilter(const VLProductFilter &) {}
    virtual void didCleanFilter(const VLProductFilter &) {} // A search just cleared; of other lists, every save.
};

// The list that is to be narrowed.
enum class FilteredList { Category, Search, Pavilion };

// Slides the panel in from the right. It works on a copy of the filter. The caller logs the opening.
void showProductListFilter(
    const VLProductFilter &filter, FilteredList list, Weak<VLProductListFilterDelegate> delegate);
