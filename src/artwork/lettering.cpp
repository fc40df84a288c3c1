#include "artwork/lettering.h"

#include "artwork/layer.h"
#include "artwork/table.h"

#include <QFontDatabase>
#include <QFontMetricsF>
#include <QTransform>

namespace artwork {

namespace {

constexpr int OutlinePixels = 512; // All outlines are taken at this size, and scaled.

// From the middle down to the baseline, as a share of the size.
constexpr double TextDrop = 0.36;
constexpr double IconDrop = 0.375;

// A family that must be installed: another one in its place would spoil the pictures unnoticed.
QString required(const QString &family)
{
    if (!QFontDatabase::hasFamily(family))
        throw Mistake { QString("the font \"%1\" isn't installed").arg(family) };
    return family;
}

QFont outlineFont(const QStringList &families)
{
    QFont font(families);
    font.setPixelSize(OutlinePixels);
    font.setHintingPreference(QFont::PreferNoHinting);
    return font;
}

Lettering letter(const QString &text, const QFont &font, double size, double drop)
{
    QPainterPath outline;
    outline.setFillRule(Qt::WindingFill);
    outline.addText(0, drop * OutlinePixels, font, text);
    const double scale = size / OutlinePixels;
    return { QTransform::fromScale(scale, scale).map(outline), QFontMetricsF(font).horizontalAdvance(text) * scale };
}

}

Lettering textLettering(const QString &words, double size, bool isBold)
{
    static const QStringList families { required("Liberation Sans"), required("Noto Sans CJK SC") };
    QFont font = outlineFont(families);
    font.setBold(isBold);
    return letter(words, font, size, TextDrop);
}

Lettering iconLettering(const QString &glyph, double size)
{
    static const QStringList families { required("Material Design Icons") };
    QFont font = outlineFont(families);
    font.setStyleStrategy(QFont::NoFontMerging);
    const char32_t code = glyphNamed(glyph);
    if (code == 0 || !QFontMetricsF(font).inFontUcs4(code))
        throw Mistake { QString("there is no glyph \"%1\"").arg(glyph) };
    return letter(QString::fromUcs4(&code, 1), font, size, IconDrop);
}

}
