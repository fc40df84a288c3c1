/*
 * Finds out what a finger could do in the window at this moment, for tests that know none of its
 * screens. The lists of texts, controls and spinners come from one walk over the views in sight,
 * which keeps a view only if a hit test at its middle lands on it, inside it or around it. Nothing
 * is cached, so a result describes the moment of the call and goes stale once the window changes.
 */
#include "app/monkey/sight.h"

#include "shell/tab_bar_controller.h"
#include "support/customer.h"
#include "ui/controls/control.h"
#include "ui/controls/spinner.h"
#include "ui/entry/focus.h"
#include "ui/entry/text_field.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/parts/stage.h"
#include "ui/views/window.h"

#include <cxxabi.h>

namespace Sight {

namespace {

using Visit = std::function<void(ui::View &view, QPointF middle)>;

QString pathOf(const ui::View *view)
{
    // Four names at most, innermost first, as in "A in B in C in D". A null view gives an empty
    // string.
    constexpr int Depth = 4;
    QStringList names;
    for (; view && names.size() < Depth; view = view->superview())
        names.append(className(*view));
    return names.join(" in ");
}

// A label takes no touches itself, so a touch that lands on a view around it counts.
bool isInReach(const ui::View &view, QPointF point)
{
    const ui::View *const hit = ui::stage().hitTest(point);
    return hit && (view.isInside(*hit) || hit->isInside(view));
}

void visitInReach(const Visit &visit)
{
    for (const auto &[view, place] : ui::Customer::viewsInSight()) {
        if (isInReach(*view, place.center()))
            visit(*view, place.center());
    }
}

}

QList<Spot> texts()
{
    QList<Spot> spots;
    visitInReach([&](ui::View &view, QPointF middle) {
        if (const QString text = view.readableTexts().value(0); !text.isEmpty())
            spots.append({ text, middle });
    });
    return spots;
}

QList<Spot> controls()
{
    QList<Spot> spots;
    visitInReach([&](ui::View &view, QPointF middle) {
        // A control without a readable text is still listed, under its class, so that it can be
        // reported.
        if (dynamic_cast<ui::Control *>(&view) || dynamic_cast<ui::TextField *>(&view))
            spots.append({ view.readableTexts().value(0, className(view)), middle });
    });
    return spots;
}

QStringList spinners()
{
    QStringList names;
    visitInReach([&](ui::View &view, QPointF) {
        if (const auto *const spinner = dynamic_cast<ui::Spinner *>(&view); spinner && spinner->isSpinning())
            names.append(pathOf(spinner));
    });
    return names;
}

ui::ViewController &screen()
{
    // What is presented covers the tabs, so it goes before the selected one. Of a navigation stack
    // only the top is in front.
    ui::ViewController *screen = VLTabBarController::current()->presented();
    if (!screen)
        screen = VLUIUtils::selectedTab();
    if (const auto *const stack = dynamic_cast<const ui::NavigationController *>(screen))
        screen = stack->top();
    return *screen;
}

bool isAtTabs()
{
    const ui::View &bar = VLTabBarController::current()->tabBar();
    // The stack and the focus don't tell whether something lies over the tabs; a touch on the
    // middle of the bar does.
    const ui::View *const hit = ui::window().hitTest(bar.convert(bar.bounds().center()));
    return VLUIUtils::selectedTab()->screens().size() == 1 && !ui::Focus::view() && hit && hit->isInside(bar);
}

QString className(const Object &object)
{
    // The demangled name is allocated with malloc, hence std::free. Only the part after the last
    // "::" is kept.
    const std::unique_ptr<char, void (*)(void *)> name(
        abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, nullptr), std::free);
    return QString(name.get()).section("::", -1);
}

QString nameAt(QPointF point)
{
    return pathOf(ui::stage().hitTest(point));
}

}
