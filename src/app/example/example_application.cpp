/*
 * Shows a small shop of three tabs without a server, and presents pushes and links as plain
 * messages. The home and search screens share one action that puts goods into the cart screen.
 */
#include "app/example/example_application.h"

#include "app/example/goods_screens.h"
#include "core/images/artwork.h"
#include "kit/palette.h"
#include "ui/navigation_controller.h"
#include "ui/notice.h"
#include "ui/tab_bar_controller.h"
#include "ui/tint.h"
#include "ui/window.h"

ExampleApplication::ExampleApplication()
{
    installArtwork();
    ui::setTint(Palette::red);
}

void ExampleApplication::didLaunch()
{
    // Made before the other screens, because the action they receive is bound to this very cart,
    // which then becomes the third tab.
    const auto cart = make<CartScreen>();
    const Action<const Goods &> buy(cart.get(), &CartScreen::add);

    const auto tabs = make<ui::TabBarController>();
    tabs->setScreens({
        make<ui::NavigationController>(make<HomeScreen>(buy)),
        make<ui::NavigationController>(make<SearchScreen>(buy)),
        make<ui::NavigationController>(cart),
    });
    int index = 0;
    // The order follows setScreens(): the search screen at index 1 gets "icon02", and "icon02_s"
    // as its second picture.
    for (const QString picture : { "icon01", "icon02", "icon04" })
        tabs->setTab(index++, picture, QString(picture + "_s"), { 0, 7, 0, -7 });
    ui::window().setRoot(tabs);
}

void ExampleApplication::didReceivePush(const Value &payload)
{
    ui::show(ui::Banner { name(), payload.at("aps.alert").text(), icon() });
}

void ExampleApplication::didReceiveLink(const QString &link, const QString &)
{
    ui::showAlert("收到链接", link, { "好" });
}
