/*
 * Builds the fixed parts once; show() then changes just the text and the highlight, which swaps
 * "select_normal" for "select_select".
 */
#include "features/old_lists/option_cell.h"

#include "kit/view_parts.h"

OptionCell::OptionCell()
{
    setBackground(Palette::page);
    setSelectionColor(Palette::clear);
    content().add(check_).setHighlightedImage("select_select");
    content().add(nameLabel_);
    UIFactory::addLine(content(), StandardHeight);
}

void OptionCell::show(const QString &name, bool isChosen)
{
    nameLabel_->setText(name);
    check_->setHighlighted(isChosen);
}
