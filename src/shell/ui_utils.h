#pragma once

#include <QString>

namespace ui {
class ViewController;
}

// The first screen of the search tab.
struct SearchScreen {
    virtual ~SearchScreen() = default;

    virtual void showSearchResultViewController(const QString &keyword) = 0;
};

namespace VLUIUtils {

void showSearchResultViewController(const QString &keyword); // On the search tab, in place of what that showed.

// For a screen in a tab: the tab bar slides away, or back. Without seconds, at once.
void setVlTabBarHidden(ui::ViewController &screen, bool hidden, double seconds = 0);

bool checkIsFastDevice(); // Fast enough for animations that are only ornament.

// Without leading zeros. Null if the text doesn't fit the format.
enum class DateElement { Year, Month, Day, Hour, Minute, Second };
QString getElement(DateElement element, const QString &text, const QString &format = "yyyy-MM-dd HH:mm:ss");

}
