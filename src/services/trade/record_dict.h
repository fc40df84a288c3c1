#pragma once

#include "core/request/record.h"

#include <QStringList>

// A few records by their ids. It keeps the order of the reply, so that rows stay in place from one reply to the next.
template <class T>
class RecordDict {
public:
    Shared<T> operator[](const QString &id) const { return records_.value(ids_.indexOf(id)); } // Or none.
    bool contains(const QString &id) const { return ids_.contains(id); }

    const QStringList &keys() const { return ids_; }
    const Records<T> &values() const { return records_; }
    qsizetype size() const { return records_.size(); }
    bool isEmpty() const { return records_.isEmpty(); }

    // Takes the place of an earlier record with that id. One without an id is left out.
    void insert(const QString &id, const Shared<T> &record)
    {
        if (const qsizetype index = ids_.indexOf(id); index >= 0) {
            records_[index] = record;
        } else if (!id.isEmpty()) {
            ids_.append(id);
            records_.append(record);
        }
    }

    void remove(const QString &id)
    {
        if (const qsizetype index = ids_.indexOf(id); index >= 0) {
            ids_.removeAt(index);
            records_.removeAt(index);
        }
    }

private:
    QStringList ids_;
    Records<T> records_;
};
