/*
 * Compile-time colour constants for the interface: greys come from one helper that repeats a
 * single level, the rest are given by channel, and a function outside the namespace unpacks a hex
 * number into the same type.
 */
#pragma once

#include <QColor>

// The shop's colours. docs/look.md says what each is for.
namespace Palette {

// `level` and `alpha` must lie in 0 to 255, or QColor yields an invalid colour.
constexpr QColor grey(int level, int alpha = 255)
{
    return { level, level, level, alpha };
}

inline constexpr QColor red { 255, 70, 60 };
inline constexpr QColor wine { 217, 47, 42 };
inline constexpr QColor orange { 255, 150, 0 };
inline constexpr QColor amber { 255, 194, 77 };
inline constexpr QColor teal { 50, 220, 210 };
inline constexpr QColor green { 63, 185, 124 };
inline constexpr QColor blue { 74, 163, 230 };
inline constexpr QColor violet { 141, 114, 216 };
inline constexpr QColor pink { 255, 127, 160 };
inline constexpr QColor gold { 217, 164, 65 };
inline constexpr QColor slate { 77, 82, 93 };

inline constexpr QColor black = grey(0);
inline constexpr QColor ink = grey(50);
inline constexpr QColor dark = grey(100);
inline constexpr QColor systemGrey = grey(128);
inline constexpr QColor mid = grey(150);
inline constexpr QColor soft = grey(200);
inline constexpr QColor pressed = grey(217);
inline constexpr QColor line = grey(220);
inline constexpr QColor rowLine = grey(232);
inline constexpr QColor pale = grey(240);
inline constexpr QColor gridGround = grey(242);
inline constexpr QColor page = grey(250);
inline constexpr QColor mist { 235, 240, 243 }; // The ground of failure pages and sheets.
inline constexpr QColor white = grey(255);
// Black in its channels, but with alpha 0 nothing of it shows.
inline constexpr QColor clear = grey(0, 0);

}

// From 0xRRGGBB; higher bits don't count.
constexpr QColor colorWithHex(unsigned hex, double alpha = 1)
{
    // Alpha is scaled to 0 to 255 and rounded: 0xFFFFFF with 0.4 gives white at 102. It has to
    // stay within 0 to 1.
    return { qRed(hex), qGreen(hex), qBlue(hex), qRound(alpha * 255) };
}
