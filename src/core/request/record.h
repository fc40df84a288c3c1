#pragma once

#include "base/value.h"

#include <functional>

// Declares text fields, each named as its key in a reply. They are null until a reply fills them.
#define TEXT_FIELDS(...)                                                                                               \
    QString __VA_ARGS__;                                                                                               \
    void listTexts(auto &&takeTexts_)                                                                                  \
    {                                                                                                                  \
        takeTexts_(#__VA_ARGS__, std::initializer_list<std::reference_wrapper<QString>> { __VA_ARGS__ });              \
    }

// A further key of a field. A record lists them as `static constexpr Alias aliases[]`.
struct Alias {
    const char *key;
    const char *field;
};

// A record that all its holders see alike, or none. Reading none gives a blank record.
template <class T>
class Shared {
public:
    const T *operator->() const;
    const T &operator*() const;
    static Shared create();
    T &edit() const; // All holders see the change. On none, it goes to a scratch record that nobody reads.
    explicit operator bool() const;
    bool operator==(const Shared &other) const; // The same record, not an equal one.
};

template <class T>
using Records = QList<Shared<T>>;

namespace Utilities {

// Fills the text fields, also those of the record that `T::Base` names.
template <class T>
void setValueForModel(T &record, const Value &dictionary);

}

template <class T>
Shared<T> recordFrom(const Value &dictionary); // None for any other value.

template <class T>
Records<T> recordsFrom(
    const Value &list, Shared<T> (*build)(const Value &) = recordFrom<T>); // Skips those that give none.

// A blank element, and a line in the guard log, for an index outside the list.
template <class T>
T elementAt(const QList<T> &list, qsizetype index);
