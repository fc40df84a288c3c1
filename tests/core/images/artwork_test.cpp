/*
 * Checks that a named picture is found once installArtwork has run, that another title gives other
 * pixels, and that stretching a button leaves its top left corner of 12 by 12 pixels unchanged.
 */
#include "core/images/artwork.h"

#include <gtest/gtest.h>

using graphics::Image;

TEST(InstalledArtwork, namesGiveTheirPictures)
{
    EXPECT_FALSE(Image("nav_back"));
    installArtwork();
    EXPECT_EQ(Image("nav_back.png").size(), QSizeF(13, 21));
    EXPECT_FALSE(Image("nav_forward"));
    EXPECT_NE(artworkWithTitle("Promo_N", "满减").pixels(), artworkWithTitle("Promo_N", "限购").pixels());
}

TEST(InstalledArtwork, aStretchedButtonKeepsItsCorners)
{
    installArtwork();
    const Image button("btn_orange");
    const QRect corner(0, 0, 12, 12);
    EXPECT_EQ(button.resized({ 300, 44 }).pixels().copy(corner), button.pixels().copy(corner));
}
