#pragma once

#include "base/value.h"

#include <random>

// Spoils a reply in ways that are the same at every run.
class Mangler {
public:
    explicit Mangler(const QByteArray &seed)
    {
        std::seed_seq seeds(seed.begin(), seed.end());
        chance_.seed(seeds);
    }

    // Small replies often come out unharmed, or harmed alike: asking again would show nothing new.
    QByteArrayList differentManglings(const Value &reply, int tries)
    {
        QByteArrayList bodies { reply.json(), "{}", "[]", "null" };
        for (int count = 0; count < tries; ++count) {
            if (const QByteArray body = mangle(reply); !bodies.contains(body))
                bodies.append(body);
        }
        return bodies.sliced(1);
    }

private:
    QByteArray mangle(const Value &reply)
    {
        // Mostly light damage, or little would be left of the deeper parts.
        oneIn_ = QList { 3, 10, 30, 100 }[below(4)];
        const QByteArray json = withMangledParts(reply).json();
        return below(10) == 0 ? json.left(below(json.size())) : json;
    }

    qsizetype below(qsizetype limit) { return chance_() % limit; }

    // Absent means that it is dropped.
    Value mangled(const Value &value)
    {
        if (below(oneIn_) != 0)
            return withMangledParts(value);
        const QList<Value> others { {}, {}, {}, nullptr, true, 0, -1, 1e308, std::numeric_limits<qint64>::max(), "",
            "%1", Value::list(), Value::list({ value }), Value::list({ nullptr, 7, "x" }), Value::dictionary(),
            Value::dictionary({ { "0", value } }) };
        return others[below(others.size())];
    }

    Value withMangledParts(const Value &value)
    {
        Value result = value.isList() ? Value::list() : value;
        for (const Value &element : value.elements()) {
            if (const Value part = mangled(element); !part.isAbsent())
                result.append(part);
        }
        for (const auto &[key, part] : value.entries()) {
            if (key != "errorCode") // Or nothing would be assembled.
                result.set(key, mangled(part));
        }
        return result;
    }

    std::mt19937 chance_;
    int oneIn_ = 1;
};
