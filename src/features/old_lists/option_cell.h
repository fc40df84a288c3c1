/*
 * A table row with a check image at the left and a name beside it.
 */
#pragma once

#include "kit/palette.h"
#include "ui/tables/table_cell.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

// One of several values, of which one is chosen.
class OptionCell : public ui::TableCell {
public:
    OptionCell();

    // Sets both name and mark, so a reused cell keeps neither from its former row.
    void show(const QString &name, bool isChosen);

private:
    const Ref<ui::ImageView> check_ = make<ui::ImageView>(QRectF(30, 13, 18, 18), "select_normal");
    const Ref<ui::Label> nameLabel_ = make<ui::Label>(QRectF(63, 0, 230, StandardHeight), "", 14, Palette::mid);
};
