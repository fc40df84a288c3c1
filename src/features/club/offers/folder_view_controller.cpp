/*
 * Lays out a button for each category in two scrolling columns below a header, and reports the one
 * tapped. The handler locks the panel and marks the button before it calls `chosen`, so a second
 * tap cannot report another choice.
 */
#include "features/club/offers/folder_view_controller.h"

#include "features/club/club_parts.h"
#include "kit/view_parts.h"

static void markCategory(ui::Button &button, bool isChosen)
{
    button.setTitleColor(isChosen ? Palette::teal : Palette::dark);
    button.setBorder(1, isChosen ? Palette::teal : Palette::grey(230));
}

FolderViewController::FolderViewController(
    const Records<LQProductInfo> &categories, Action<const LQProductInfo &> chosen)
    : View({ 0, 0, Club::PanelWidth, UIFactory::screenHeight() })
{
    setBackground(Palette::white);
    Club::addPanelHeader(*this, "分类", 10);
    ui::ScrollView &choices = add(make<ui::ScrollView>(bounds().adjusted(0, 44, 0, 0)));

    for (int index = 0; index < categories.size(); ++index) {
        // Index 3 lands in the second column of the second row, at 137 and 50.
        const QRectF frame(15 + 122 * (index % 2), 15 + 35 * (index / 2), 117, 30);
        ui::Button &button = choices.add(make<ui::Button>(frame, categories[index]->cate_name, 14));
        markCategory(button, false);
        // The category is copied into the action, because the tap comes after the constructor's
        // arguments may be gone.
        const auto choose = [this, &button, chosen, category = *categories[index]] {
            setInteractive(false); // It is closing.
            markCategory(button, true);
            chosen(category);
        };
        button.on(ui::Tapped, { this, choose });
        choices.setContentSize({ width(), frame.bottom() + 15 });
    }
}
