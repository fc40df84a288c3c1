/*
 * Turns a filter into the rows of a panel, and the state of the rows back into choices for a
 * query. Value rows come in the order brand, attributes, shop type, and the switches follow the
 * filter's checkbox keys. In a value row ids and values grow side by side after their first entry,
 * so that one index, chosen, serves for both.
 */
#include "features/old_lists/panel/filter_form.h"

#include "services/search/filter_service.h"

using ValueRow = FilterForm::ValueRow;

static ValueRow withValues(ValueRow row, const Records<VLFilterValue> &values)
{
    for (const auto &value : values) {
        row.ids.append(value->vl_id);
        row.values.append(value->Name);
    }
    return row;
}

static ValueRow shopTypeRow(const QList<Value> &codes)
{
    ValueRow row { ValueRow::Shop, "Velora自营和入驻商家", "选择商家" };
    for (const Value &code : codes) {
        // Other codes get no entry. If none fits, the row still appears, with nothing but "全部" to
        // choose.
        if (const auto type = ShopType(code.integer()); type == ShopType::Own || type == ShopType::Merchants) {
            row.ids.append(code.text());
            row.values.append(shopTypeName(type));
        }
    }
    return row;
}

FilterForm FilterForm::of(const VLFilter &filter)
{
    static const QHash<QString, SwitchRow> switches {
        { "is_promo", { "只显示促销商品", &FilterChoices::is_promo } },
        { "is_stock", { "只显示有货商品", &FilterChoices::is_stock } },
        { "is_bestsell", { "只显示畅销商品", &FilterChoices::is_bestsell } },
        { "is_new", { "只显示新品", &FilterChoices::is_new } },
        { "is_outlets", { "Sorvane", &FilterChoices::is_out } },
    };

    FilterForm form;
    // The lower bounds alone become price points: bands that start at 0, 100 and 300 give three
    // points.
    for (const auto &band : filter.priceint)
        form.pricePoints.append(band->Min);
    if (!form.pricePoints.isEmpty())
        form.lowPrice = form.highPrice = "0";

    if (!filter.brands.isEmpty())
        form.valueRows.append(withValues({ ValueRow::Brand, "品牌", "选择品牌" }, filter.brands));
    for (const auto &att : filter.att)
        form.valueRows.append(
            withValues({ ValueRow::Attribute, att->Name, "选择" + att->Name, att->vl_id }, att->values));
    if (!filter.shop_type.isEmpty())
        form.valueRows.append(shopTypeRow(filter.shop_type));

    for (const QString &key : filter.checkbox) {
        // A key that the table doesn't know gets no row.
        if (switches.contains(key))
            form.switchRows.append(switches[key]);
    }
    return form;
}

FilterChoices FilterForm::choices() const
{
    FilterChoices choices { .brandid = "0", .lowp = lowPrice, .highp = highPrice };
    for (const ValueRow &row : valueRows) {
        // Index 0 gives "0", which goes on as the brand id or as ShopType::All. An attribute at
        // index 0 is left out instead, so aryAttIDObj holds real choices alone.
        const QString &id = row.ids[row.chosen];
        if (row.kind == ValueRow::Brand)
            choices.brandid = id;
        else if (row.kind == ValueRow::Shop)
            choices.shop_type = ShopType(integerOf(id));
        else if (row.chosen > 0)
            choices.aryAttIDObj.append({ row.attributeId, id });
    }
    for (const SwitchRow &row : switchRows)
        choices.*row.field |= row.isOn;
    return choices;
}
