/*
 * Gives the navigation stack its look: short bold titles, a back picture, a white ground, and a
 * tab bar that fades when a pushed screen is about to hide it.
 */
#include "shell/navigation_controller.h"

#include "kit/palette.h"
#include "kit/tab_bar_flag.h"
#include "shell/tab_bar_controller.h"
#include "ui/views/label.h"

static constexpr double TabBarFadeSeconds = 0.35;

static Ref<ui::View> makeTitle(const QString &title)
{
    constexpr qsizetype Longest = 12;
    const ui::Font font = ui::bold(16);
    // Twelve characters fit whole; of thirteen, the first eleven stay and the ellipsis makes the
    // twelfth.
    const QString shown = title.size() > Longest ? title.first(Longest - 1) + "…" : title;
    const auto label
        = make<ui::Label>(QRectF(0, 0, std::ceil(textSize(shown, font).width()), 44), shown, font, Palette::ink);
    label->setAlignment(Qt::AlignCenter);
    return label;
}

void VLNavigationController::styleTitles()
{
    ui::NavigationItem::setTitleMaker(makeTitle);
}

VLNavigationController::VLNavigationController(const Ref<ui::ViewController> &root)
    : NavigationController(root)
{
    setBackImage("nav_back");
}

void VLNavigationController::viewDidLoad()
{
    view().setBackground(Palette::white);
}

void VLNavigationController::push(const Ref<ui::ViewController> &screen, ui::Animated animated)
{
    auto *const tabs = dynamic_cast<VLTabBarController *>(parent());
    // Decided before the base class pushes, while top() is still the screen being covered. A stack
    // whose parent is no tab bar controller skips the fade.
    if (tabs && screen && top() && animated == ui::Animated::Yes && !hidesTabBarWhenViewWillAppear(*top())
        && hidesTabBarWhenViewWillAppear(*screen))
        tabs->fadeTabBarAway(TabBarFadeSeconds);
    NavigationController::push(screen, animated);
}
