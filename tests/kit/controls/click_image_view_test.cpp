/*
 * Checks that a clickable image without an address keeps its placeholder, and that its click
 * handler can read the address of the large picture and then remove the view.
 */
#include "kit/controls/click_image_view.h"

#include "base/clock.h"
#include "support/customer.h"
#include "ui/views/window.h"

#include <gtest/gtest.h>

TEST(ClickImageView, keepsItsPlaceholderWithoutAnAddressAndMayBeRemovedByItsOwnClick)
{
    Clock::hold();
    const auto placeholder = ui::Image::solid(Qt::gray);
    auto &tile = ui::window().add(VLClickImageView::imageWithFrame({ 0, 100, 50, 50 }, "", placeholder, "big.jpg"));
    QString opened;
    // The address is read first, and the view is not touched after its removal.
    const auto open = [&](VLClickImageView &view) {
        opened = view.img();
        view.removeFromSuperview();
    };
    tile.addTarget({ &ui::window(), open });
    Clock::advance(1);
    EXPECT_EQ(tile.image(), placeholder);

    ui::Customer::tap(tile);
    EXPECT_EQ(opened, "big.jpg");
}
