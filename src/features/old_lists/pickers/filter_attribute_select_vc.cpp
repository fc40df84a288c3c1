/*
 * Three kinds of choice are turned into one list of rows, where a row has a name, a mark and a
 * closure that reports it to the delegate. The table code works from that list alone and needn't
 * know which constructor filled it. A tap moves the mark at once; after a short pause the picker
 * closes and runs the closure of the tapped row.
 */
#include "features/old_lists/pickers/filter_attribute_select_vc.h"

#include "features/old_lists/list_query.h"
#include "features/old_lists/option_cell.h"

VLFilterAttributeSelectVC::VLFilterAttributeSelectVC(
    const CommonAtt &attribute, const Shared<VLFilterValue> &selected, Delegate delegate)
{
    setTitle("选择" + attribute.Name);
    options_.append(
        { "全部" + attribute.Name, !selected, [=] { delegate->didFinishedSelectAttribute(attribute, {}); } });
    for (const auto &value : attribute.values) {
        const VLProductFilter::Attribute choice { attribute.vl_id, value->vl_id, attribute.Name, value->Name };
        options_.append(
            { value->Name, value == selected, [=] { delegate->didFinishedSelectAttribute(attribute, choice); } });
    }
}

VLFilterAttributeSelectVC::VLFilterAttributeSelectVC(
    const Records<CommonBrand> &brands, const std::optional<VLProductFilter::Brand> &selected, Delegate delegate)
{
    setTitle("选择品牌");
    options_.append({ "全部品牌", !selected, [=] { delegate->didFinishedSelectBrand({}); } });
    for (const auto &brand : brands) {
        const VLProductFilter::Brand choice { brand->vl_id, brand->Name };
        // The selection is a separate record, not an entry of the list, so the ids decide whether
        // they are the same brand.
        const bool isChosen = selected && selected->brandId == choice.brandId;
        options_.append({ choice.name, isChosen, [=] { delegate->didFinishedSelectBrand(choice); } });
    }
}

VLFilterAttributeSelectVC::VLFilterAttributeSelectVC(
    const QList<Value> &shopTypes, const QString &selected, Delegate delegate)
{
    setTitle("选择商品类型");
    // No row for "all" is added here, unlike the other two lists: the rows are just the codes
    // given.
    for (const Value &code : shopTypes) {
        options_.append({ shopTypeName(ShopType(code.integer())), code.integer() == integerOf(selected),
            [=] { delegate->didFinishedSelectShopType(code.text()); } });
    }
}

Ref<ui::TableCell> VLFilterAttributeSelectVC::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const auto cell = table().reuse<OptionCell>("cell");
    cell->show(options_[path.row].name, options_[path.row].isChosen);
    return cell;
}

void VLFilterAttributeSelectVC::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    for (int row = 0; row < options_.size(); ++row)
        options_[row].isChosen = row == path.row;
    table().reload();
    // close() is false if "取消" came during the pause, and then the choice isn't reported.
    const auto done = [this, path] {
        if (close())
            options_[path.row].confirm();
    };
    confirmation_.once(0.25, { this, done });
}
