#pragma once

#include "base/value.h"

#include <QHash>

#include <functional>
#include <span>

// Declares text fields, each named as its key in a reply. They are null until a reply fills them.
// Once in a record. A derived record with text fields of its own says `using Base = Parent;`.
#define TEXT_FIELDS(...)                                                                                               \
    QString __VA_ARGS__;                                                                                               \
    void listTexts(auto &table_)                                                                                       \
    {                                                                                                                  \
        table_.addFields(#__VA_ARGS__, { __VA_ARGS__ });                                                               \
    }

// The base of a record whose texts are all people's words. The filler leaves them as they were sent: "NO" doesn't
// become "0". In other records that holds only for names, titles and the like.
struct TextsAsSent {};

// A further key of a field. A record lists them as `static constexpr Alias aliases[]`.
struct Alias {
    const char *key;
    const char *field;
};

// Where the text fields of one kind of record lie, by key. Learned from a blank record, so that the filler is
// compiled once and not for each kind.
class FieldTable {
public:
    template <class T>
    static FieldTable of()
    {
        T blank;
        FieldTable table(&blank);
        table.keepsTexts_ = std::derived_from<T, TextsAsSent>;
        table.addRecord(blank);
        return table;
    }

    void addFields(const char *names, std::initializer_list<std::reference_wrapper<QString>> fields);
    void fill(void *record, const Value &dictionary) const;

private:
    struct Step {
        qsizetype index; // Among the dictionary's values.
        quintptr offset;
        bool keepsText; // It is no flag, whatever it says.
    };

    explicit FieldTable(const void *blank);
    const QList<Step> &stepsFor(const QList<QByteArray> &keys) const;
    void addAliases(std::span<const Alias> aliases);

    template <class T>
    void addRecord(T &blank)
    {
        if constexpr (requires { typename T::Base; })
            addRecord<typename T::Base>(blank);
        if constexpr (requires { blank.listTexts(*this); })
            blank.listTexts(*this);
        if constexpr (requires { T::aliases; })
            addAliases(T::aliases);
    }

    quintptr blankAddress_;
    bool keepsTexts_ = false;
    QHash<QByteArray, quintptr> offsets_;
};

// A record that all its holders see alike, or none. Reading none gives a blank record.
template <class T>
class Shared {
public:
    Shared() = default;
    template <class Derived>
        requires std::convertible_to<Derived *, T *>
    Shared(const Shared<Derived> &other)
        : record_(other.record_)
    {
    }

    template <class... Args>
    static Shared create(Args &&...args) // A blank record, or a copy of the one given.
    {
        Shared shared;
        shared.record_ = std::make_shared<T>(std::forward<Args>(args)...);
        return shared;
    }

    const T *operator->() const { return &**this; }
    const T &operator*() const { return record_ ? *record_ : blank(); }

    // All holders see the change. On none, it goes to a scratch record that nobody reads.
    T &edit() const
    {
        if (record_)
            return *record_;
        static thread_local T scratch;
        return scratch = blank();
    }

    template <std::derived_from<T> Derived>
    Shared<Derived> as() const // None if it is of another kind.
    {
        Shared<Derived> derived;
        derived.record_ = std::dynamic_pointer_cast<Derived>(record_);
        return derived;
    }

    explicit operator bool() const { return bool(record_); }
    bool operator==(const Shared &other) const { return record_ == other.record_; } // The same, not an equal one.

private:
    template <class>
    friend class Shared;

    static const T &blank()
    {
        static const T record {};
        return record;
    }

    std::shared_ptr<T> record_;
};

template <class T>
using Records = QList<Shared<T>>;

namespace Utilities {

// A text or number as text, the flags "YES" and "NO" as "1" and "0". The empty text for all else, never null.
QString checkString(const Value &dictionary, QByteArrayView key);
bool checkStr(const Value &dictionary, QByteArrayView key); // There, and neither list nor dictionary. Null counts.

// Fills the text fields, also those of the record that `T::Base` names. Fields without a value keep what they have.
// A record that derives one field from others does that in `void didFill()`.
template <class T>
void setValueForModel(T &record, const Value &dictionary)
{
    static const FieldTable table = FieldTable::of<T>();
    table.fill(&record, dictionary);
    if constexpr (requires { record.didFill(); })
        record.didFill();
}

}

// None for any other value than a dictionary.
template <class T>
Shared<T> recordFrom(const Value &dictionary)
{
    if (!dictionary.isDictionary())
        return {};
    const auto record = Shared<T>::create();
    Utilities::setValueForModel(record.edit(), dictionary);
    return record;
}

// Skips the elements that give none.
template <class T>
Records<T> recordsFrom(const Value &list, Shared<T> (*build)(const Value &) = recordFrom<T>)
{
    Records<T> records;
    for (const Value &element : list.elements()) {
        if (auto record = build(element))
            records.append(std::move(record));
    }
    return records;
}

// As the texts of records, so that one finds the other. Elements that are neither text nor number are skipped.
QStringList textsFrom(const Value &list);
QHash<QString, QStringList> listsFrom(const Value &dictionary);
Value dictionaryFrom(const Value &value); // For a part that is kept as it was sent. Absent if it is of another kind.

void logIndexOutOfRange();

// A blank element, and a line in the guard log, for an index outside the list.
template <class T>
T elementAt(const QList<T> &list, qsizetype index)
{
    if (index >= 0 && index < list.size())
        return list[index];
    logIndexOutOfRange();
    return {};
}
