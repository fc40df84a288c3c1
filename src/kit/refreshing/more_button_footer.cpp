/*
 * Builds a button that runs the given action on a tap and carries a spinner, placed at the
 * caller's x and halfway down.
 */
#include "kit/refreshing/more_button_footer.h"

#include "kit/palette.h"

MoreButtonFooter::MoreButtonFooter(double spinnerX, Action<> tapped)
    : Button({ 0, 0, 320, 96 }, "加载更多", ui::Font(16, ui::Font::Bold))
{
    setTitleColor(Palette::ink);
    setBackgroundImage("cell01");
    setBackgroundImage("cell02", ui::Highlighted);
    on(ui::Tapped, { this, [tapped] { tapped(); } });
    add(spinner_).setPosition({ spinnerX, height() / 2 });
}
