/*
 * Turns a filter reply into the sections of the panel, and reads or changes the choice each one
 * stands for. filterSections() gathers the options; after that a section compares them with the
 * VLProductFilter passed in and stores no choice itself, so the same sections can serve a changed
 * filter. Both choiceText() and toggle() build on chosenIndex(). FilterSwitch ties a key to the
 * filter field it sets, and clearedFilter() starts a new filter from a few kept fields.
 */
#include "features/lists/filter/filter_sections.h"

#include "services/search/filter_service.h"

using Kind = FilterSection::Kind;

static qsizetype indexWhere(const QList<FilterOption> &options, QString FilterOption::*field, const QString &text)
{
    const auto found = std::ranges::find(options, text, field);
    // Blank text means nothing is chosen, even if an option has a blank id. Of equal options the
    // first one counts.
    return text.isEmpty() || found == options.end() ? -1 : found - options.begin();
}

qsizetype FilterSection::chosenIndex(const VLProductFilter &filter) const
{
    const auto withId = [this](const QString &id) { return indexWhere(options, &FilterOption::id, id); };
    switch (kind) {
    case Kind::Category:
        // A link may name a category by its path, which is no option's id.
        if (const qsizetype index = withId(filter.categoryId); index >= 0)
            return index;
        return indexWhere(options, &FilterOption::name, filter.categoryName);
    case Kind::Brand:
        return filter.brand ? withId(filter.brand->brandId) : -1;
    case Kind::Attribute:
        // An attribute without a choice yields a default entry, whose blank id leads to -1.
        return withId(filter.attributeDict.value(attId).attValueId);
    case Kind::Province:
        return withId(filter.cityId);
    // A price is a range, not one of several options.
    case Kind::Price:
        break;
    }
    return -1;
}

QString FilterSection::choiceText(const VLProductFilter &filter) const
{
    // At -1 this gives a blank option, not an error. The filter's own names then step in for a
    // category, brand or attribute that is not among the options; a province has no such name and
    // ends as "全部".
    QString name = options.value(chosenIndex(filter)).name;
    if (kind == Kind::Category && name.isEmpty())
        name = filter.categories.oricurrent->name;
    else if (kind == Kind::Brand && filter.brand)
        name = filter.brand->name;
    else if (kind == Kind::Attribute)
        name = filter.attributeDict.value(attId).attValueName;
    return name.isEmpty() ? "全部" : name;
}

void FilterSection::toggle(qsizetype index, VLProductFilter &filter) const
{
    const FilterOption &option = options[index];
    // Tapping the chosen option takes it back: with option 1 chosen, 1 clears the choice and 0
    // replaces it. The index must lie within the options.
    const bool chooses = index != chosenIndex(filter);
    if (kind == Kind::Brand)
        filter.brand = chooses ? std::optional<VLProductFilter::Brand>({ option.id, option.name }) : std::nullopt;
    else if (kind == Kind::Province)
        filter.cityId = chooses ? option.id : QString();
    else if (kind == Kind::Attribute && chooses)
        filter.attributeDict[attId] = { attId, option.id, title, option.name };
    else if (kind == Kind::Attribute)
        filter.attributeDict.remove(attId);
}

FilterSwitch FilterSwitch::named(const QString &key)
{
    static const QHash<QString, FilterSwitch> switches {
        { "is_promo", { "促销", &VLProductFilter::isPromo } },
        { "is_outlets", { "Sorvane", &VLProductFilter::isOutlets } },
        { "is_velorasale", { "Velora自营", &VLProductFilter::isVeloraSale } },
        { "is_stock", { "有货", &VLProductFilter::isStock } },
        { "is_presale", { "预售", &VLProductFilter::preSale } },
    };
    // An unknown key gives a null field, which must be tested before use.
    return switches.value(key);
}

QList<FilterOption> provinceOptions(const Value &provinces)
{
    QList<FilterOption> options;
    for (const Value &province : provinces.elements())
        options.append({ province["id"].text(), province["name"].text() });
    return options;
}

static QList<FilterOption> optionsOf(const Records<VLFilterValue> &values)
{
    QList<FilterOption> options;
    for (const auto &value : values)
        options.append({ value->vl_id, value->Name });
    return options;
}

// The path from the list's own category down, each a step further in, and then what lies below its end.
static QList<FilterOption> categoryOptions(const VLFilter &reply, const QString &ownCategory)
{
    QList<FilterOption> options;
    // Path steps count from 1. With the path A, B, C and B as own category, B gets 1, C gets 2 and
    // the categories below get 3. Without a path they get 0.
    int level = reply.categoryPath.isEmpty() ? 0 : 1;
    for (const auto &step : reply.categoryPath) {
        // Skips what lies above the own category; once one step is in the list, the rest follow.
        if (ownCategory.isEmpty() || step->Name == ownCategory || !options.isEmpty())
            options.append({ step->vl_id, step->Name, step->Count, level++ });
    }
    for (const auto &category : reply.categories)
        options.append({ category->vl_id, category->Name, category->Count, level });
    return options;
}

QList<FilterSection> filterSections(
    const VLFilter &reply, const QList<FilterOption> &provinces, const VLProductFilter &filter)
{
    QList<FilterSection> sections;
    if (!reply.categoryPath.isEmpty() || !reply.categories.isEmpty())
        sections.append({ Kind::Category, "分类", categoryOptions(reply, filter.categories.oricurrent->name) });
    if (!reply.brands.isEmpty())
        sections.append({ Kind::Brand, "品牌", optionsOf(reply.brands) });
    if (!reply.priceint.isEmpty())
        sections.append({ Kind::Price, "价格" });
    for (const auto &group : reply.att)
        sections.append({ Kind::Attribute, group->Name, optionsOf(group->values), group->vl_id });
    if (!provinces.isEmpty())
        sections.append({ Kind::Province, "收货地", provinces });
    return sections;
}

VLProductFilter clearedFilter(const VLProductFilter &filter, FilteredList list)
{
    const bool isSearch = list == FilteredList::Search;
    // Brand, prices, attributes, province and switches fall away by not being copied, and so would
    // a new field.
    VLProductFilter cleared;
    cleared.keyWord = filter.keyWord;
    cleared.sortType = filter.sortType;
    cleared.categories = filter.categories;
    cleared.categoryId = filter.originalCategoryId;
    cleared.categoryName = filter.originalCategoryName;
    // The search still returns to its original category this time, but the result carries "0"
    // without a name as its starting category.
    cleared.originalCategoryId = isSearch ? "0" : filter.originalCategoryId;
    cleared.originalCategoryName = isSearch ? QString() : filter.originalCategoryName;
    return cleared;
}
