/*
 * Works out the keys of a page, with their frames in points of a panel 320 wide. Letter and sign
 * pages have four rows: characters centred in the upper three, side keys at both ends of the
 * third, and a bottom row that depends on whether there is a language key. The pads are a grid of
 * three columns and ignore the language.
 */
#include "ui/entry/parts/key_layout.h"

namespace ui {

static constexpr double PanelWidth = 320;
static constexpr double Edge = 3;
static constexpr double Gap = 6;
static constexpr double KeyHeight = 39;
static constexpr double LetterWidth = 26;
static constexpr double SideKeyWidth = 36;

static QRectF frameInRow(int row, double x, double width)
{
    // Tops at 11, 65, 119 and 173, so the last row ends at 212 of the panel's 216.
    return { x, 11 + 54.0 * row, width, KeyHeight };
}

static void addCentred(QList<Key> &keys, int row, const QString &characters, double width = LetterWidth)
{
    // The last key has no gap behind it. Ten letters take 10 * 32 - 6 = 314 and start at 3; nine
    // take 282 and start at 19.
    double x = (PanelWidth - characters.size() * (width + Gap) + Gap) / 2;
    for (const QChar character : characters) {
        keys.append({ Key::Character, character, frameInRow(row, x, width) });
        x += width + Gap;
    }
}

static void addSideKeys(QList<Key> &keys, Key::Role leftRole, const QString &leftText = {})
{
    keys.append({ leftRole, leftText, frameInRow(2, Edge, SideKeyWidth) });
    keys.append({ Key::Erase, {}, frameInRow(2, PanelWidth - Edge - SideKeyWidth, SideKeyWidth) });
}

static void addBottomRow(QList<Key> &keys, Key::Role pageRole, KeyLanguage language)
{
    // Without the language key the page key takes its room too: 38 + 6 + 38 = 82.
    const bool switchesLanguage = language != KeyLanguage::AsciiOnly;
    keys.append(
        { pageRole, pageRole == Key::ToLetters ? "ABC" : "123", frameInRow(3, Edge, switchesLanguage ? 38 : 82) });
    if (switchesLanguage)
        keys.append({ Key::Language, "中/英", frameInRow(3, 47, 38) });
    keys.append({ Key::Space, language == KeyLanguage::English ? "space" : "空格", frameInRow(3, 91, 148) });
    keys.append({ Key::Return, {}, frameInRow(3, 245, 72) });
}

static QList<Key> letterKeys(KeyPage page, KeyLanguage language)
{
    const QStringList rows { "qwertyuiop", "asdfghjkl", "zxcvbnm" };
    QList<Key> keys;
    for (int row = 0; row < rows.size(); ++row)
        addCentred(keys, row, page == KeyPage::Capitals ? rows[row].toUpper() : rows[row]);
    addSideKeys(keys, Key::Shift);
    addBottomRow(keys, Key::ToNumbers, language);
    return keys;
}

static QList<Key> signKeys(KeyPage page, KeyLanguage language)
{
    const bool isChinese = language == KeyLanguage::Chinese;
    QList<Key> keys;
    if (page == KeyPage::Numbers) {
        addCentred(keys, 0, "1234567890");
        addCentred(keys, 1, isChinese ? "-/：；（）¥@“”" : "-/:;()$&@\"");
        addSideKeys(keys, Key::ToSymbols, "#+=");
    } else {
        addCentred(keys, 0, isChinese ? "【】{}#%^*+=" : "[]{}#%^*+=");
        addCentred(keys, 1, isChinese ? "_—\\|~《》$&·" : "_\\|~<>`");
        addSideKeys(keys, Key::ToNumbers, "123");
    }
    // The side keys leave room from 39 to 281. Six signs of 32 take 222 and five of 39 take 219,
    // so both fill it about equally.
    addCentred(keys, 2, isChinese ? "。，、？！." : ".,?!'", isChinese ? 32 : 39);
    addBottomRow(keys, Key::ToLetters, language);
    return keys;
}

static QList<Key> padKeys(KeyPage page)
{
    // Columns start at 7, 111 and 215, rows at 7, 59, 111 and 163. Cell 9 is the lower left
    // corner, which stays empty on the DigitPad.
    const auto cell = [](int index) { return QRectF(7 + 104 * (index % 3), 7 + 52 * (index / 3), 98, 46); };
    QList<Key> keys;
    for (int digit = 1; digit <= 9; ++digit)
        keys.append({ Key::Character, QString::number(digit), cell(digit - 1) });
    if (page == KeyPage::DecimalPad)
        keys.append({ Key::Character, ".", cell(9) });
    if (page == KeyPage::PhonePad) {
        // Two halves of cell 9, each 46 wide: 7 to 53 and 59 to 105.
        keys.append({ Key::Character, "+", cell(9).adjusted(0, 0, -52, 0) });
        keys.append({ Key::Character, "-", cell(9).adjusted(52, 0, 0, 0) });
    }
    keys.append({ Key::Character, "0", cell(10) });
    keys.append({ Key::Erase, {}, cell(11) });
    return keys;
}

QList<Key> keysOf(KeyPage page, KeyLanguage language)
{
    switch (page) {
    case KeyPage::Letters:
    case KeyPage::Capitals:
        return letterKeys(page, language);
    case KeyPage::Numbers:
    case KeyPage::Symbols:
        return signKeys(page, language);
    case KeyPage::DigitPad:
    case KeyPage::DecimalPad:
    case KeyPage::PhonePad:
        break;
    }
    return padKeys(page);
}

}
