/*
 * Lays out the header above an older product list and the panel of brands that drops over it. Both
 * use addWordButtons, a grid of three columns whose buttons report the index of a word and not its
 * text. The header keeps no state to update, so a new shop type or mode needs a new header.
 */
#include "features/old_lists/list/old_list_views.h"

#include "features/old_lists/list/segment_controller.h"
#include "kit/controls/color_button.h"
#include "kit/view_parts.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/touch/gesture.h"
#include "ui/touch/keys.h"

static constexpr int WordsInRow = 3;

static void addWordButtons(ui::View &host, const QStringList &words, double top, double rowStep, Action<int> tapped)
{
    for (int index = 0; index < words.size(); ++index) {
        auto &button = host.add(buttonWithColor(Palette::white, Palette::pressed));
        // Columns start at 15, 112 and 210. The division of the ints comes first and gives the
        // row: index 4 is in column 1 of row 1, so with a top of 40 and a step of 33 it lies at y
        // 73.
        button.setFrame({ std::trunc(index % WordsInRow * 97.5 + 15), top + index / WordsInRow * rowStep, 95, 30 });
        button.setBorder(1, Palette::grey(230));
        button.setFont(12);
        button.setTitle(words[index]);
        button.setTitleColor(Palette::ink);
        button.on(ui::Tapped, { &host, [tapped, index] { tapped(index); } });
    }
}

OldListHeader::OldListHeader(const Words &words, const Bar &bar)
{
    // The words come first, as their height is where the bar begins. The size must be set before
    // addBar, which takes its width from it. Four words give 115 + 46 = 161.
    const double wordsHeight = addWords(words);
    setSize({ 320, wordsHeight + BarHeight });
    setBackground(Palette::page);
    addBar(bar, wordsHeight);
}

double OldListHeader::addWords(const Words &words)
{
    if (words.all.isEmpty())
        return 0;
    addLabel(*this, { 15, 15, 200, 20 }, words.heading, 12);
    addWordButtons(*this, words.all.mid(0, 2 * WordsInRow), 40, 33, words.tapped);
    return words.all.size() > WordsInRow ? 115 : 80;
}

void OldListHeader::addBar(const Bar &bar, double y)
{
    auto &ground = add(make<ui::View>(QRectF(0, y, width(), BarHeight)));
    ground.setBackground(Palette::white);
    UIFactory::addLine(ground, BarHeight);

    for (const ShopType type : { ShopType::All, ShopType::Own, ShopType::Merchants }) {
        auto &tab = ground.add(make<ui::Button>(QRectF(87 * int(type), 0, 86, BarHeight), shopTypeName(type), 12));
        tab.setTitleInset({ 0, -2, 0, 2 });
        tab.setTitleColor(Palette::dark);
        tab.setTitleColor(Palette::ink, ui::Disabled);
        // Without a current type no tab is disabled, and all three can be pressed.
        tab.setEnabled(type != bar.current);
        tab.on(ui::Tapped, { this, [choose = bar.chooseShopType, type] { choose(type); } });
    }

    // The icon's 19 points grow by 12 on each side, which gives a touch area of 43.
    auto &toggle = ground.add(make<ui::Button>(QRectF(278, 12, 19, 19).adjusted(-12, -12, 12, 12)));
    showModeOn(toggle, bar.isImageModel);
    toggle.on(ui::Tapped, { this, [change = bar.changeImageModel] { change(); } });
}

BrandDropDown::BrandDropDown(QRectF frame, const QStringList &brands, Action<int> choose, Action<> close)
    : View(frame)
{
    constexpr double RowStep = 35;
    auto &dimming = add(make<ui::View>(bounds()));
    dimming.setBackground(Palette::grey(0, 128));
    ui::Keys::setRole(dimming, ui::Keys::Role::Cancel);
    ui::addTap(dimming, { this, [close] { close(); } });
    ui::addPan(dimming, { this, [close] { close(); } });

    auto &panel = add(make<ui::ScrollView>(QRectF(0, 0, width(), 85)));
    // Rounds up: 7 brands give (7 + 2) / 3 = 3 rows and a content height of 120, which scrolls
    // within the panel's 85.
    const qsizetype rows = (brands.size() + WordsInRow - 1) / WordsInRow;
    panel.setBackground(Palette::white);
    panel.setContentSize({ width(), rows * RowStep + 15 });
    addWordButtons(panel, brands, 10, RowStep, choose);
}
