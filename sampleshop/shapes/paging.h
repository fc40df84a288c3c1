#pragma once

#include "sampleshop/json_fwd.h"

#include <QList>

namespace sampleshop {

// One page of a list. Pages count from 1; past the last one there is nothing.
class Paging {
public:
    static constexpr int UsualSize = 10;

    Paging(qsizetype total, int page, int size); // A page or size below 1, as when none was sent, is the usual one.

    qsizetype first() const; // Places in the whole list, from 0.
    qsizetype end() const;
    qsizetype pageCount() const { return (total + size - 1) / size; }

    template <typename Thing>
    QList<Thing> of(const QList<Thing> &all) const
    {
        return all.mid(first(), end() - first());
    }

    // The two forms in which replies tell it.
    Json shapeA() const; // total_num, page_total, current_page, pagesize
    Json shapeB() const; // total, page_count, page, pagesize, start, end, next, prev

    const qsizetype total;
    const qsizetype page;
    const qsizetype size;
};

}
