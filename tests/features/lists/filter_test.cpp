/*
 * Drives the filter panel as a customer would, then checks filterSections and OptionLayout
 * directly, without a screen. In the panel tests a List is both the source of the filter and the
 * delegate that receives it back, so reopening the panel starts from what the last confirm
 * delivered. Choices made in the panel stay there until 确定 is tapped. The FilterSections tests
 * build replies by hand and need no server.
 */
#include "features/lists/filter/filter_sections.h"
#include "features/lists/filter/filter_views.h"
#include "kit/panels/slide_layer.h"
#include "services/search/filter_service.h"
#include "support/shop_test.h"
#include "ui/tables/table_view.h"
#include "ui/views/window.h"

namespace {

using Kind = FilterSection::Kind;

// Records which callback came, in order, and keeps the filter that came with it. Both matter: the
// names show how often the list was told, and the filter is what the next reopen() shows.
struct List : Object, VLProductListFilterDelegate {
    void didFinishingSaveFilter(const VLProductFilter &saved) override { hear("saved", saved); }
    void didCleanFilter(const VLProductFilter &saved) override { hear("cleaned", saved); }
    void hear(const QString &what, const VLProductFilter &saved)
    {
        heard += what;
        filter = saved;
    }

    QStringList heard;
    VLProductFilter filter;
};

template <class Shop>
class Panel : public Shop {
protected:
    void openPanel(FilteredList kind, const QString &keyword, const QString &categoryId)
    {
        list->filter.keyWord = keyword;
        list->filter.categoryId = list->filter.originalCategoryId = categoryId;
        reopen(kind);
    }
    void reopen(FilteredList kind)
    {
        // The sliding layer is shared, so the panel before this one must have left it completely
        // before another is opened.
        ASSERT_TRUE(eventually([] { return !VLSlideLayer::sharedLayer().slipPage(); }));
        showProductListFilter(list->filter, kind, list);
        Shop::waitForReplies();
    }
    static void tapHighPrice()
    {
        Shop::scrollTo("元");
        Shop::tap(*Shop::template findView<ui::TextField>());
    }
    static bool isChosen(const QString &title)
    {
        // The cast to a reference throws if the text does not belong to a control, so a label of
        // the same name cannot pass for an option that is not chosen.
        return dynamic_cast<ui::Control &>(*ui::Customer::viewReading(title)).isSelected();
    }

    const Ref<List> list = make<List>();
};
using FilterPanel = Panel<ShopTest>;
using ShortFilterPanel = Panel<ShortShopTest>;

TEST_F(FilterPanel, choicesReachTheListOnlyWhenConfirmed)
{
    openPanel(FilteredList::Category, {}, "1100");
    tap("素白");
    // Brands exclude each other: this choice takes the place of the one before it.
    tap("言几");
    EXPECT_TRUE(isChosen("言几"));
    EXPECT_FALSE(isChosen("素白"));
    savePicture("filter");
    tapHighPrice();
    type("500");
    savePicture("filter-price");
    // Ends the typing before the next options are scrolled to and tapped, so the price field no
    // longer has the keyboard.
    findView<ui::TableView>()->endEditing();
    // 促销 is tapped twice, which switches it on and off again.
    for (const char *choice : { "羊毛", "北京", "有货", "促销", "促销" }) {
        scrollTo(choice);
        tap(choice);
    }
    savePicture("filter-end");
    EXPECT_TRUE(list->heard.isEmpty());
    tap("确定");

    const VLProductFilter saved = list->filter;
    // Heard once, for the confirm. The filter that comes with didCleanFilter is full of choices
    // here, so "cleaned" must not be read as an empty filter.
    EXPECT_EQ(list->heard, QStringList { "cleaned" });
    EXPECT_EQ(saved.brand.value().name, "言几");
    EXPECT_EQ(saved.attributeDict.first().attValueName, "羊毛");
    EXPECT_FALSE(saved.cityId.isEmpty());
    // Both flags are strings, so this joins them: "1" for stock and "0" for the promotion that was
    // switched off again.
    EXPECT_EQ(saved.isStock + saved.isPromo, "10");
    EXPECT_THAT(formBody(saved.categoryParams()).toStdString(), testing::HasSubstr("highp=500"));

    reopen(FilteredList::Category);
    EXPECT_TRUE(isChosen("言几") && reads("500"));
    tap("言几");
    EXPECT_FALSE(isChosen("言几"));
    // Leaves without confirming. Brand 言几 was just switched off in the panel, yet the list hears
    // nothing and the count stays at 1.
    tapPicture("nav_back");
    EXPECT_TRUE(ceasesToRead("清空筛选条件"));
    EXPECT_EQ(list->heard.size(), 1);
}

TEST_F(FilterPanel, aHeaderShowsAllThenTheChoiceAlone)
{
    // A brand the test shop's reply does not list, so its name can only come from the filter. The
    // header goes from some options to all of them, then to the choice alone, then back to
    // options.
    list->filter.brand = { "0", "某牌" };
    openPanel(FilteredList::Search, "女", {});
    tap("品牌");
    EXPECT_TRUE(reads("收起"));
    tap("品牌");
    EXPECT_TRUE(reads("某牌"));
    EXPECT_FALSE(reads("言几"));
    tap("品牌");
    EXPECT_TRUE(comesToRead("言几"));
}

TEST_F(FilterPanel, anotherCategoryDropsAllChoicesAndClearingLeadsBack)
{
    list->filter.brand = { "1", "言几" };
    // The provinces fail to load, but the panel must stay usable: their section can still be
    // scrolled to and the category confirmed.
    shop.on("get_province").error(7);
    openPanel(FilteredList::Search, "大衣", {});
    tap("品质男装（2）");
    EXPECT_TRUE(comesToRead("- 外套（2）"));
    scrollTo("收货地");
    tap("确定");
    EXPECT_EQ(list->filter.categoryId, "1200");
    // Brands belong to the category they were offered in, so 言几 may not survive the move to 1200.
    EXPECT_FALSE(list->filter.brand);

    reopen(FilteredList::Search);
    shop.on("list_search_filter").error(7, "系统繁忙");
    tap("清空筛选条件");
    EXPECT_TRUE(comesToRead("系统繁忙"));
    tap("确定");
    EXPECT_EQ(list->heard, (QStringList { "saved", "cleaned" }));
    // Clearing counts even though the request for fresh options failed: the category goes back to
    // "0", while the keyword, which is the search itself, stays.
    EXPECT_EQ(list->filter.categoryId, "0");
    EXPECT_EQ(list->filter.keyWord, "大衣");
}

TEST_F(ShortFilterPanel, aFailureCanBeRetriedAndThePriceStaysAboveTheKeyboard)
{
    shop.on("list_filter").drop();
    openPanel(FilteredList::Category, {}, "1100");
    savePicture("filter-failed");
    EXPECT_FALSE(reads("品牌"));
    tap("加载失败，请点击屏幕重试");
    ASSERT_TRUE(comesToRead("品牌"));
    tapHighPrice();
    type("123456789012");
    // Twelve digits were typed and ten remain.
    EXPECT_TRUE(reads("1234567890"));
    const auto &price = *findView<FilterPriceView>();
    // The keyboard takes up the lowest 216 points. On the short screen the price row has to move
    // up to end above it.
    EXPECT_LE(price.convert(price.bounds()).bottom(), ui::window().height() - 216);
}

TEST(FilterSections, thePathBeginsAtTheListsOwnCategory)
{
    const auto category = [](const char *name) {
        return recordFrom<CommonCategory>(Value::dictionary({ { "Name", name } }));
    };
    VLFilter reply;
    reply.categoryPath = { category("a"), category("b"), category("c") };
    reply.categories = { category("d") };
    // Names and levels are joined: "b1c2d3" is b at level 1, c at 2 and d at 3. The path a, b, c
    // is cut to begin at the list's own category. With no such name it is kept whole, and with a
    // name that is not on it just the subcategories remain.
    const std::pair<QString, QString> cases[] = { { "", "a1b2c3d4" }, { "b", "b1c2d3" }, { "x", "d1" } };
    for (const auto &[own, rows] : cases) {
        VLProductFilter filter;
        filter.categories.oricurrent = recordFrom<VLCategoryPathModel>(Value::dictionary({ { "Name", own } }));
        const auto sections = filterSections(reply, {}, filter);
        QString shown;
        for (const FilterOption &option : sections.first().options)
            shown += option.name + QString::number(option.level);
        EXPECT_EQ(shown, rows);
    }
}

TEST(FilterSections, groupsOfOneNameKeepTheirOwnValuesAndChoices)
{
    VLFilter reply;
    // Two groups with the same name, and in each a value with the same ID 7; only the group's ID
    // differs. A choice stored by group name or by value ID alone would show up in both groups.
    for (const auto &[id, name] : { std::pair { "1", "S" }, { "2", "38" } }) {
        reply.att += recordFrom<CommonAtt>(Value::dictionary({ { "ID", id }, { "Name", "尺码" } }));
        reply.att.last().edit().values
            += recordFrom<VLFilterValue>(Value::dictionary({ { "ID", 7 }, { "Name", name } }));
    }
    VLProductFilter filter;
    const auto sections = filterSections(reply, {}, filter);
    sections.at(0).toggle(0, filter);
    EXPECT_EQ(sections.at(0).choiceText(filter), "S");
    EXPECT_EQ(sections.at(1).chosenIndex(filter), -1);
    // A second toggle takes the choice back, and the header text returns to 全部.
    sections.at(0).toggle(0, filter);
    EXPECT_EQ(sections.at(0).choiceText(filter), "全部");
}

TEST(FilterSections, twoLinesOfButtonsShowAtFirst)
{
    // Partly shown means two lines at most. Brand and attribute heights are 5 plus 35 a line: 11
    // brands at three a line need four lines, 145, of which two lines with 6 brands show at 75.
    // The long attribute name leaves room for two a line, so 4 show and 5 need three lines, 110.
    // Provinces have 10 in place of 5, giving 80 and 115.
    const struct {
        Kind kind;
        int options;
        QString name;
        int partCount;
        double partHeight, fullHeight;
    } cases[] = {
        { Kind::Brand, 11, "言几", 6, 75, 145 },
        { Kind::Brand, 3, "言几", 3, 40, 40 },
        { Kind::Attribute, 5, "七个字的属性值", 4, 75, 110 },
        { Kind::Attribute, 0, "", 0, 0, 0 },
        { Kind::Province, 7, "新疆维吾尔自治区", 6, 80, 115 },
    };
    for (const auto &each : cases) {
        const FilterSection section { each.kind, "", QList<FilterOption>(each.options, { "1", each.name }) };
        EXPECT_EQ(OptionLayout::of(section, Extent::Partly).frames.size(), each.partCount);
        EXPECT_EQ(OptionLayout::of(section, Extent::Partly).height, each.partHeight);
        EXPECT_EQ(OptionLayout::of(section, Extent::Fully).height, each.fullHeight);
    }
}

}
