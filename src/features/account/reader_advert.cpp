/*
 * Builds a dark strip with an icon, two texts and a cross, and puts it on the window if the
 * channel, a switch and the customer's earlier choice allow it. A tap on the strip opens the
 * reader's link. The cross stores a flag in the user defaults before it removes the view, and
 * showIfWanted() reads that flag, so later calls leave the strip away.
 */
#include "features/account/reader_advert.h"

#include "base/configuration.h"
#include "base/user_defaults.h"
#include "core/session/user_info.h"
#include "kit/palette.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"
#include "ui/views/window.h"

static constexpr auto PhoneChannel = "537-50";
static constexpr double TabBarHeight = 49;

ReaderAdvert::ReaderAdvert()
    : View({ 0, 0, 320, 75 })
{
    setBackground(Palette::grey(0, 190));
    auto &strip = add(make<ui::Control>(bounds()));
    strip.on(ui::Tapped, { this, [] { VLUIUtils::actionForLinkURL("vlreader://"); } });

    auto &icon = strip.add(make<ui::ImageView>(QRectF(15, 15, 45, 45)));
    icon.setImage(ui::Image("icon_veloraread").resized({ 30, 30 }));
    icon.setFit(ui::ImageView::Center);
    icon.setBackground(Palette::white);
    icon.setRadius(10);
    strip.add(make<ui::Label>(QRectF(72, 18, 200, 20), "Velora读书", ui::bold(15), Palette::white));
    strip.add(make<ui::Label>(QRectF(72, 41, 200, 16), "把书架装进口袋，随时接着读", 12, Palette::line));

    // Added to the view after the strip and not inside it, so it lies on top and a tap on it
    // doesn't open the reader.
    auto &cross = add(make<ui::Button>(QRectF(276, 0, 44, 44)));
    cross.setImage(ui::Image("icon_shake_close").tinted(Palette::white));
    ui::Keys::setRole(cross, ui::Keys::Role::Cancel);
    cross.on(ui::Tapped, { this, &ReaderAdvert::close });
}

void ReaderAdvert::showIfWanted()
{
    if (Configuration::value("application.union").text() != PhoneChannel
        || VLUserInfo::sharedUserInfo().umtraceSwitch != "1" || UserDefaults::value(HidesAdvertKey).flag())
        return;
    // In a window 568 high this gives 568 - 49 - 75 = 444, so the strip ends where the tab bar
    // begins.
    setY(ui::window().height() - TabBarHeight - height());
    ui::window().hover(Ref<View>(this));
}

void ReaderAdvert::close()
{
    UserDefaults::set(HidesAdvertKey, 1);
    removeFromSuperview();
}
