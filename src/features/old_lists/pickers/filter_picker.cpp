/*
 * Gives a picker its cancel button and its table, and sees to it that the screen is dismissed
 * once.
 */
#include "features/old_lists/pickers/filter_picker.h"

#include "kit/palette.h"
#include "kit/tables/plain_table.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"

void FilterPicker::viewDidLoad()
{
    navigationItem().setLeft({ ui::barButton("取消", { this, [this] { close(); } }) });
    fillWithTable(*this, table_, this);
    table_->setBackground(Palette::page);
    table_->setSeparatorColor(Palette::clear);
}

bool FilterPicker::close()
{
    // Sets the flag and tests its former value in one step.
    if (std::exchange(isClosing_, true))
        return false;
    dismiss();
    return true;
}
