/*
 * Draws an EAN-13 barcode with the ISBN beneath it. modulesOf turns the digits into a string of
 * dark and light modules, and drawBarcode places a box for each dark one and has artwork render
 * the layers.
 */
#include "sampleshop/catalogue/barcode.h"

#include "artwork/artwork.h"

namespace sampleshop {

// 95 modules, "1" for a dark one. The first digit has no bars: it says which of the next six are mirrored.
static QString modulesOf(const QString &digits)
{
    static const QStringList right { "1110010", "1100110", "1101100", "1000010", "1011100", "1001110", "1010000",
        "1000100", "1001000", "1110100" };
    static const QStringList mirrorings { "000000", "001011", "001101", "001110", "010011", "011001", "011100",
        "010101", "010110", "011010" };

    QString modules = "101";
    for (int place = 1; place <= 12; ++place) {
        // The right half uses the code as it stands; the left half reverses or inverts it. For 0,
        // 1110010 becomes 0100111 when mirrored and 0001101 otherwise.
        QString code = right[digits[place].digitValue()];
        if (place <= 6 && mirrorings[digits[0].digitValue()][place - 1] == '1')
            std::ranges::reverse(code);
        else if (place <= 6)
            std::ranges::transform(code, code.begin(), [](QChar each) { return QChar(each == '1' ? '0' : '1'); });
        modules += place == 6 ? code + "01010" : code;
    }
    return modules + "101";
}

QImage drawBarcode(const QString &thirteenDigits)
{
    // The sizes fit together: 25 + 95 * 2 + 25 = 240, the full width, so a change to one needs the
    // others changed too.
    constexpr int ModuleWidth = 2, Margin = 25;
    constexpr QSize Size(240, 140);
    QStringList layers { "box white", QString(R"(text "ISBN %1" black 14 at=120,120)").arg(thirteenDigits) };
    const QString modules = modulesOf(thirteenDigits);
    for (int index = 0; index < modules.size(); ++index) {
        if (modules[index] == '1')
            layers += QString("box black %1,16,%2,88").arg(Margin + index * ModuleWidth).arg(ModuleWidth);
    }
    return artwork::render({ layers.join(" ; "), Size }, 2 * Size);
}

}
