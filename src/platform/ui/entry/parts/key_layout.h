#pragma once

#include <QList>
#include <QRectF>
#include <QString>

namespace ui {

struct Key {
    enum Role { Character, Space, Erase, Return, Shift, Language, ToLetters, ToNumbers, ToSymbols };

    Role role;
    QString text; // What it shows; for a Character also what it types.
    QRectF frame;
};

enum class KeyPage { Letters, Capitals, Numbers, Symbols, DigitPad, DecimalPad, PhonePad };
enum class KeyLanguage { AsciiOnly, English, Chinese }; // The last two have a key that leads to the other.

// In a panel of 320×216. The return key has no text yet.
QList<Key> keysOf(KeyPage page, KeyLanguage language);

}
