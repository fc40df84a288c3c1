/*
 * Turns the colour words of a recipe into Qt colours and brushes. fillFrom cuts a gradient word
 * into its two ends and gives each to colorFrom, which splits off the opacity and leaves the rest
 * to opaqueColor: a hex colour, a shade of the variant's family or a fixed name. A word that fits
 * none of them throws a Mistake, so no caller gets an invalid colour back.
 */
#include "artwork/colors.h"

#include "artwork/artwork.h"
#include "artwork/layer.h"

namespace artwork {

namespace {

// The values carry no alpha byte. QColor ignores it when made from a QRgb, so they all come out
// opaque.
constexpr struct {
    const char *name;
    QRgb rgb;
} NamedColors[] = {
    { "red", 0xff463c },
    { "wine", 0xd92f2a },
    { "orange", 0xff9600 },
    { "amber", 0xffc24d },
    { "teal", 0x32dcd2 },
    { "green", 0x3fb97c },
    { "blue", 0x4aa3e6 },
    { "violet", 0x8d72d8 },
    { "pink", 0xff7fa0 },
    { "gold", 0xd9a441 },
    { "slate", 0x4d525d },
    { "black", 0x000000 },
    { "ink", 0x323232 },
    { "dark", 0x646464 },
    { "mid", 0x969696 },
    { "soft", 0xc8c8c8 },
    { "line", 0xdcdcdc },
    { "pale", 0xf0f0f0 },
    { "page", 0xfafafa },
    { "white", 0xffffff },
};

// A word's position here is its index into the shades of each family, so both must keep the same
// order.
constexpr const char *Shades[] = { "$p", "$q", "$a", "$b", "$c" };

constexpr struct {
    const char *name;
    QRgb shades[std::size(Shades)];
} Families[] = {
    { "coral", { 0xfff6f4, 0xffe3de, 0xff6b5e, 0xd6453b, 0xffb9b0 } },
    { "amber", { 0xfffaf0, 0xffedcc, 0xffad3d, 0xdc8316, 0xffdb9e } },
    { "mint", { 0xf2fcf9, 0xd6f3ec, 0x3fc7b3, 0x1f9484, 0xa5e9de } },
    { "sky", { 0xf3f9fe, 0xd8eafa, 0x4d9fe0, 0x2869a8, 0xadd5f5 } },
    { "violet", { 0xf8f5fd, 0xe6dff8, 0x8f76d6, 0x6146ae, 0xcbbdf0 } },
    { "rose", { 0xfff6f8, 0xfde2e9, 0xf0799a, 0xc24a6d, 0xfbc0d0 } },
    { "leaf", { 0xf6fbf2, 0xe2f2d6, 0x7dbb52, 0x4f8a2c, 0xc3e3a9 } },
    { "stone", { 0xfafafb, 0xe9ebef, 0x6b7280, 0x3b414c, 0xc3c8d1 } },
};

// The index isn't checked: it must be below the size of Shades, as the loop in opaqueColor
// ensures.
QColor shadeOf(const QString &family, int shade)
{
    for (const auto &[name, shades] : Families) {
        if (family == QLatin1String(name))
            return shades[shade];
    }
    throw Mistake { QString("there is no family \"%1\"").arg(family) };
}

QColor opaqueColor(const QString &word, const QString &family)
{
    // The test for '#' keeps Qt's own colour names out: "red" has to be the one of NamedColors. A
    // malformed hex word falls through to the Mistake at the end.
    if (word.startsWith('#') && QColor::isValidColorName(word))
        return QColor::fromString(word);
    for (int shade = 0; shade < std::ssize(Shades); ++shade) {
        if (word == QLatin1String(Shades[shade]))
            return shadeOf(family, shade);
    }
    for (const auto &[name, rgb] : NamedColors) {
        if (word == QLatin1String(name))
            return rgb;
    }
    throw Mistake { QString("there is no colour \"%1\"").arg(word) };
}

}

QStringList families()
{
    QStringList names;
    for (const auto &family : Families)
        names.append(family.name);
    return names;
}

QColor colorFrom(const QString &word, const QString &family)
{
    QColor color = opaqueColor(word.section('/', 0, 0), family);
    // "ink/40" gets an alpha of 0.4, and "ink/250" is held at 1. Whatever follows the first slash
    // must be one number, so "ink/" and "ink/40/2" are mistakes.
    if (word.contains('/'))
        color.setAlphaF(std::clamp(numbersIn(word.section('/', 1), 1).first() / 100, 0.0, 1.0));
    return color;
}

QBrush fillFrom(const QString &word, const QString &family, QRectF shape)
{
    if (word == "-")
        return Qt::NoBrush;
    // With both signs in a word '>' wins, and the '~' left in one end then fails as a colour.
    const QChar direction = word.contains('>') ? '>' : '~';
    if (!word.contains(direction))
        return colorFrom(word, family);
    // '>' runs from top to bottom and '~' from left to right. The ends lie on the given shape, so
    // it has to be in the coordinates that are painted in.
    QLinearGradient gradient(shape.topLeft(), direction == '>' ? shape.bottomLeft() : shape.topRight());
    gradient.setColorAt(0, colorFrom(word.section(direction, 0, 0), family));
    gradient.setColorAt(1, colorFrom(word.section(direction, 1), family));
    return gradient;
}

}
